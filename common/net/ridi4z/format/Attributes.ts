/*
 * Holds typed options under the names of their keys. The builder gathers them in a mutable map,
 * adding dependent settings where one option implies others, and `build` copies the map into an
 * attribute set. Values are not checked against the key's type when they are stored, but when
 * `get` reads them.
 */
import { isEqual } from '#core/comparing.ts';
import type { Enumeration } from '#core/Enumeration.ts';
import { ClassCastException, IllegalArgumentException, NoSuchElementException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import type { AttributeKey } from '../engine/AttributeKey.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { StartOfDay } from '../engine/StartOfDay.ts';
import { BOOLEAN, CHARACTER, INTEGER, interfaceType, TEXT, type ValueType } from '../engine/ValueType.ts';
import { TimeScale } from '../scale/TimeScale.ts';
import { Timezone } from '../tz/Timezone.ts';
import type { TransitionStrategy } from '../tz/TransitionStrategy.ts';
import type { TZID } from '../tz/TZID.ts';
import { Leniency } from './Leniency.ts';
import { NumberSystem } from './NumberSystem.ts';
import { OutputContext } from './OutputContext.ts';
import { PredefinedKey } from './PredefinedKey.ts';
import { TextWidth } from './TextWidth.ts';

/** Builds a set of attributes: `new Attributes.Builder().setStdTimezone().build()`. */
class Builder {
  private readonly entries = new Map<string, unknown>();

  /** If a chronology is passed, `CALENDAR_TYPE` is preset to the empty string. */
  constructor(chronology?: object) {
    if (chronology) this.put(Attributes.CALENDAR_TYPE, '');
  }

  /** Throws if a string is not a valid zone id. */
  setTimezone(tzid: TZID | string): this {
    // A string is resolved to a zone first, whereas a `TZID` object is stored as it is.
    return this.put(Attributes.TIMEZONE_ID, typeof tzid === 'string' ? Timezone.of(tzid).iD : tzid);
  }

  setStdTimezone(): this {
    // The system zone is looked up now and its id stored, so a later change of the system zone
    // needs a new call.
    return this.put(Attributes.TIMEZONE_ID, Timezone.ofSystem().iD);
  }

  setCalendarVariant(variant: string): this {
    return this.put(Attributes.CALENDAR_VARIANT, variant);
  }

  /** Setting `LENIENCY` also sets four parsing flags. Setting a decimal `NUMBER_SYSTEM` also sets `ZERO_DIGIT`. */
  set<V extends boolean | number | string | Enumeration>(key: AttributeKey<V>, value: V): this {
    // With a pivot year of 100, two-digit years map to the years 0 to 99. A smaller pivot would
    // reach below year 0, so 99 is rejected and 100 is accepted.
    if ((key as unknown) === Attributes.PIVOT_YEAR && Number(value) < 100) {
      throw new IllegalArgumentException(`Pivot year in far past not supported: ${value}`);
    }
    this.put(key, value);
    // The four flags overwrite values set earlier, so a flag that should differ must be set after
    // `LENIENCY`. A leniency that is neither strict nor lax gives true, false, false and true, in
    // the order below.
    if (value instanceof Leniency && Attributes.LENIENCY.equals(key)) {
      this.put(Attributes.PARSE_CASE_INSENSITIVE, !value.isStrict);
      this.put(Attributes.PARSE_PARTIAL_COMPARE, value.isLax);
      this.put(Attributes.TRAILING_CHARACTERS, value.isLax);
      this.put(Attributes.PARSE_MULTIPLE_CONTEXT, !value.isStrict);
    } else if (value instanceof NumberSystem && value.isDecimal() && Attributes.NUMBER_SYSTEM.equals(key)) {
      // The first character of the digits is taken as the zero. For a number system that isn't
      // decimal, `ZERO_DIGIT` keeps its previous value.
      this.put(Attributes.ZERO_DIGIT, value.getDigits().charAt(0));
    }
    return this;
  }

  setAll(attributes: Attributes): this {
    // Existing values of the same name are replaced. Entries are copied as they are, without
    // deriving dependent attributes again, so flags that were adjusted in the source survive.
    for (const [name, value] of attributes.entries) this.entries.set(name, value);
    return this;
  }

  remove(key: AttributeKey<unknown>): this {
    // Removes just this entry. Flags that were set along with `LENIENCY`, for example, stay in
    // place.
    this.entries.delete(key.name());
    return this;
  }

  build(): Attributes {
    // The copy lets the builder be changed and used again without affecting sets it has already
    // built.
    return new Attributes(new Map(this.entries));
  }

  private put<V>(key: AttributeKey<V>, value: V): this {
    this.entries.set(key.name(), value);
    return this;
  }
}

/** An immutable set of options for creating, parsing and formatting dates and times. Keys are matched by name only. */
export class Attributes implements AttributeQuery {
  static readonly Builder = Builder;

  static readonly CALENDAR_TYPE = PredefinedKey.valueOf('CALENDAR_TYPE', TEXT);
  /**
   * An interface has no class for `instanceof`, so this type recognises a zone id by its
   * `canonical` member. The next key does the same with `resolve`.
   */
  static readonly TIMEZONE_ID = PredefinedKey.valueOf(
    'TIMEZONE_ID',
    interfaceType<TZID>('net.ridi4z.tz.TZID', 'canonical'),
  );
  static readonly TRANSITION_STRATEGY = PredefinedKey.valueOf(
    'TRANSITION_STRATEGY',
    interfaceType<TransitionStrategy>('net.ridi4z.tz.TransitionStrategy', 'resolve'),
  );
  static readonly LENIENCY = Leniency.KEY;
  static readonly TEXT_WIDTH = PredefinedKey.valueOf('TEXT_WIDTH', TextWidth);
  static readonly OUTPUT_CONTEXT = PredefinedKey.valueOf('OUTPUT_CONTEXT', OutputContext);
  static readonly PARSE_CASE_INSENSITIVE = PredefinedKey.valueOf('PARSE_CASE_INSENSITIVE', BOOLEAN);
  static readonly PARSE_PARTIAL_COMPARE = PredefinedKey.valueOf('PARSE_PARTIAL_COMPARE', BOOLEAN);
  static readonly PARSE_MULTIPLE_CONTEXT = PredefinedKey.valueOf('PARSE_MULTIPLE_CONTEXT', BOOLEAN);
  static readonly NUMBER_SYSTEM = PredefinedKey.valueOf('NUMBER_SYSTEM', NumberSystem);
  static readonly ZERO_DIGIT = PredefinedKey.valueOf('ZERO_DIGIT', CHARACTER);
  static readonly NO_GMT_PREFIX = PredefinedKey.valueOf('NO_GMT_PREFIX', BOOLEAN);
  static readonly DECIMAL_SEPARATOR = PredefinedKey.valueOf('DECIMAL_SEPARATOR', CHARACTER);
  static readonly PAD_CHAR = PredefinedKey.valueOf('PAD_CHAR', CHARACTER);
  /** Two-digit years are mapped to the hundred years before this year. */
  static readonly PIVOT_YEAR = PredefinedKey.valueOf('PIVOT_YEAR', INTEGER);
  static readonly TRAILING_CHARACTERS = PredefinedKey.valueOf('TRAILING_CHARACTERS', BOOLEAN);
  static readonly PROTECTED_CHARACTERS = PredefinedKey.valueOf('PROTECTED_CHARACTERS', INTEGER);
  static readonly CALENDAR_VARIANT = PredefinedKey.valueOf('CALENDAR_VARIANT', TEXT);
  static readonly START_OF_DAY = PredefinedKey.valueOf('START_OF_DAY', StartOfDay);
  static readonly FOUR_DIGIT_YEAR = PredefinedKey.valueOf('FOUR_DIGIT_YEAR', BOOLEAN);
  /** The time scale in which parsed instants are expressed. */
  static readonly TIME_SCALE = PredefinedKey.valueOf('TIME_SCALE', TimeScale);
  static readonly FORMAT_PATTERN = PredefinedKey.valueOf('FORMAT_PATTERN', TEXT);

  /**
   * Can be shared by callers because the set offers no method that changes it.
   */
  private static readonly emptyInstance = new Attributes(new Map());

  /** Use `Attributes.Builder` instead, which also sets the attributes that depend on others. */
  constructor(readonly entries: ReadonlyMap<string, unknown>) {}

  static empty(): Attributes {
    return Attributes.emptyInstance;
  }

  static createKey<V>(name: string, type: ValueType<V>): PredefinedKey<V> {
    return PredefinedKey.valueOf(name, type);
  }

  contains(key: AttributeKey<unknown>): boolean {
    return this.entries.has(key.name());
  }

  /**
   * Returns the stored value, or the default if the name is absent. With neither, it throws, and
   * passing undefined as the default counts as passing none.
   */
  get<V>(key: AttributeKey<V>, defaultValue?: V): V {
    const value = this.entries.has(key.name()) ? this.entries.get(key.name()) : defaultValue;
    if (value === undefined) throw new NoSuchElementException(key.name());
    // The default is returned without a type check. A stored value is checked here because keys
    // match by name only, so two keys with one name may differ in type: reading the text "12"
    // through an `INTEGER` key throws.
    if (value !== defaultValue && !(value instanceof key.type())) {
      throw new ClassCastException(`${key.name()} is no ${key.type().typeName}: ${value}`);
    }
    return value as V;
  }

  equals(other: unknown): boolean {
    if (!(other instanceof Attributes) || other.entries.size !== this.entries.size) return false;
    // The sizes are already known to be equal, so checking in one direction is enough.
    return Array.from(this.entries).every(
      ([name, value]) => other.entries.has(name) && isEqual(other.entries.get(name), value),
    );
  }

  /** Independent of the order in which the attributes were set. */
  hashCode(): number {
    // The entry hashes are added, and a sum doesn't depend on the order. `| 0` keeps it within 32
    // bits.
    return Array.from(this.entries).reduce((hash, [name, value]) => (hash + textHash(`${name}=${value}`)) | 0, 0);
  }

  toString(): string {
    return `Attributes[{${Array.from(this.entries, ([name, value]) => `${name}=${value}`).join(', ')}}]`;
  }
}
