/*
 * Connects the library's formatter interfaces to four supported types and builds formatters for
 * them. A pattern type hands out the shared engine, the engine checks the requested type, and the
 * result is a formatter that starts with smart leniency and no zone. Formatters are immutable:
 * changing the zone, locale or leniency goes through the constructor again and yields a new
 * object, so one formatter can be shared freely. They carry settings and expose part of them as
 * attributes, but do no printing or parsing here.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { Chronology } from './engine/Chronology.ts';
import { typeText, type ValueType } from './engine/ValueType.ts';
import { Attributes } from './format/Attributes.ts';
import { Leniency } from './format/Leniency.ts';
import type { ChronoPattern, FormatEngine, TemporalFormatter } from './format/TemporalFormatter.ts';
import { Moment } from './Moment.ts';
import { PlainDate } from './PlainDate.ts';
import { PlainTime } from './PlainTime.ts';
import { PlainTimestamp } from './PlainTimestamp.ts';
import type { TZID } from './tz/TZID.ts';

/** The library's built-in pattern type. */
export class Platform extends Enumeration implements ChronoPattern {
  static readonly typeName = 'net.ridi4z.Platform';
  static readonly PATTERN = new Platform('PATTERN', 0);

  getFormatEngine(): FormatEngine {
    return SystemFormatEngine.INSTANCE;
  }
}

/** Creates the formatters of the ISO types. */
export class SystemFormatEngine implements FormatEngine {
  private static readonly instance = once(() => new SystemFormatEngine());
  /**
   * Lookup in this set is by object identity, so a subclass of one of these types does not count
   * as supported.
   */
  private readonly types: ReadonlySet<ValueType<unknown>> = new Set([PlainDate, PlainTime, PlainTimestamp, Moment]);

  private constructor() {}

  static get INSTANCE(): SystemFormatEngine {
    return SystemFormatEngine.instance();
  }

  create(
    chronoType: ValueType<unknown>,
    formatPattern: string,
    patternType: ChronoPattern,
    locale: string,
  ): SystemTemporalFormatter {
    required(patternType, 'Missing pattern type.');
    if (!this.isSupported(chronoType)) throw new IllegalArgumentException(`Not formattable: ${typeText(chronoType)}`);
    return new SystemTemporalFormatter(chronoType, formatPattern, locale, Leniency.SMART, null);
  }

  createRFC1123(): null {
    return null;
  }

  getDefaultPatternType(): Platform {
    return Platform.PATTERN;
  }

  isSupported(chronoType: ValueType<unknown>): boolean {
    return this.types.has(chronoType);
  }
}

/** Holds the pattern, locale, leniency and zone with which the host formats dates and times. */
export class SystemTemporalFormatter implements TemporalFormatter {
  constructor(
    private readonly type: ValueType<unknown>,
    private readonly pattern: string,
    private readonly locale: string,
    private readonly leniency: Leniency,
    private readonly tzid: string | null,
  ) {
    // Copies made by `withTimezone` and `with` pass through this check too, so no formatter can
    // exist with an empty pattern.
    if (pattern === '') throw new IllegalArgumentException('Format pattern is empty.');
  }

  withTimezone(tzid: TZID | string | null): SystemTemporalFormatter {
    // A string is taken as it stands, while a zone object is reduced to its canonical text. The
    // field therefore holds plain text, which `equals` can compare with `===`.
    const name = typeof tzid === 'string' ? tzid : (tzid?.canonical() ?? '');
    return new SystemTemporalFormatter(this.type, this.pattern, this.locale, this.leniency, name);
  }

  with(setting: string | Leniency): SystemTemporalFormatter {
    // The argument's runtime type picks the field: a string replaces the locale and keeps the
    // leniency, and a `Leniency` does the opposite.
    const [locale, leniency] = typeof setting === 'string' ? [setting, this.leniency] : [this.locale, setting];
    return new SystemTemporalFormatter(this.type, this.pattern, locale, leniency, this.tzid);
  }

  getAttributes(): Attributes {
    // A failed lookup is passed on as `undefined`, the same as calling the builder without a
    // chronology.
    const builder = new Attributes.Builder(Chronology.lookup(this.type) ?? undefined);
    builder.set(Attributes.LENIENCY, this.leniency);
    if (this.tzid !== null) builder.setTimezone(this.tzid);
    return builder.build();
  }

  equals(other: unknown): boolean {
    return (
      other instanceof SystemTemporalFormatter &&
      other.type === this.type &&
      other.pattern === this.pattern &&
      other.locale === this.locale &&
      other.leniency === this.leniency &&
      other.tzid === this.tzid
    );
  }

  hashCode(): number {
    const { pattern, locale, tzid } = this;
    // Type and leniency are left out, so formatters that differ only in those share a hash. Equal
    // formatters still hash alike, because every field used here is also compared in `equals`.
    return (17 * textHash(pattern) + 31 * textHash(locale) + 37 * textHash(tzid ?? '')) | 0;
  }
}
