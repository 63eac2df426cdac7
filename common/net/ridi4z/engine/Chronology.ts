/*
 * Keeps one chronology per value type in a module-wide registry and, inside each chronology, one
 * rule per element. A builder collects the elements, rules and extensions, and the constructor
 * copies the elements into lookup tables by id and by name. Entities then call `getRule` for every
 * access: a registered rule comes first, otherwise the element may derive one. Creating values,
 * preformatting and format defaults are handed to the merger.
 */
import { ChronoException, RuleNotFoundException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { TimeSource } from '../base/TimeSource.ts';
import { Leniency } from '../format/Leniency.ts';
import type { AttributeQuery } from './AttributeQuery.ts';
import { BasicElement } from './BasicElement.ts';
import type { CalendarSystem } from './CalendarSystem.ts';
import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ChronoElement } from './ChronoElement.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { ChronoExtension } from './ChronoExtension.ts';
import type { ChronoMerger } from './ChronoMerger.ts';
import type { DisplayStyle } from './DisplayStyle.ts';
import type { ElementRule } from './ElementRule.ts';
import type { StartOfDay } from './StartOfDay.ts';
import { typeText, type ValueType } from './ValueType.ts';

/**
 * Shared by all chronologies and keyed by the identity of the value type. `register` is the only
 * writer, and entries are never removed.
 */
const registry = new Map<ValueType<unknown>, Chronology<unknown>>();

/**
 * The constructor arguments of a chronology. Elements are keyed by id, so a later equal element replaces an earlier
 * one.
 */
interface ChronologyParts<T> {
  readonly chronoType: ValueType<T>;
  readonly merger: ChronoMerger<T>;
  readonly elements: ReadonlyMap<number, { element: ChronoElement<unknown>; rule: ElementRule<T, unknown> }>;
  readonly extensions: readonly ChronoExtension[];
}

/**
 * Collects the parts of a chronology. Each kind of chronology has a subclass that builds it.
 * @internal
 */
export abstract class ChronologyBuilder<T> implements ChronologyParts<T> {
  /**
   * The builder has the same shape as `ChronologyParts`, so a subclass can pass itself to the
   * constructor of its chronology.
   */
  readonly merger: ChronoMerger<T>;
  readonly elements = new Map<number, { element: ChronoElement<unknown>; rule: ElementRule<T, unknown> }>();
  readonly extensions: ChronoExtension[] = [];

  protected constructor(
    readonly chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
  ) {
    this.merger = required(merger, 'Missing chronological merger.');
  }

  /** Creates the chronology and registers it. */
  abstract build(): Chronology<T>;

  appendElement<V>(element: ChronoElement<V>, rule: ElementRule<T, V>): this {
    // The id is the key, so appending an element with an id already present replaces both the
    // element and its rule.
    this.elements.set(element.id, { element, rule });
    return this;
  }

  appendExtension(extension: ChronoExtension): this {
    required(extension, 'Missing chronological extension.');
    // Appending the same extension object twice keeps one entry, at its first position.
    if (!this.extensions.includes(extension)) this.extensions.push(extension);
    return this;
  }
}

/** Describes a value type: its elements, the rule for each element, and the merger that creates its values. */
export class Chronology<T> implements ChronoMerger<T> {
  readonly registeredElements: ReadonlySet<ChronoElement<unknown>>;
  readonly chronoType: ValueType<T>;
  private readonly merger: ChronoMerger<T>;
  /**
   * Indexed by element id and possibly sparse. A gap reads as undefined, which `isRegistered` and
   * `getRule` take to mean that no rule is registered.
   */
  private readonly rules: ElementRule<T, unknown>[] = [];
  private readonly elementsByName = new Map<string, ChronoElement<unknown>>();
  private readonly extensions: readonly ChronoExtension[];

  constructor({ chronoType, merger, elements, extensions }: ChronologyParts<T>) {
    this.chronoType = required(chronoType, 'Missing chronological type.');
    this.merger = merger;
    // The array is kept by reference, unlike the elements, which are copied into new collections.
    // Extensions pushed to it later would also appear in `getExtensions`.
    this.extensions = extensions;
    this.registeredElements = new Set(Array.from(elements.values(), ({ element }) => element));
    for (const [id, { element, rule }] of elements) {
      this.rules[id] = rule;
      // If two elements with different ids share a name, the later one is found by name, while
      // both keep their rules.
      this.elementsByName.set(element.elementName(), element);
    }
  }

  /** Registers a chronology under its value type, so that `lookup` finds it. The first registration wins. */
  static register<C extends Chronology<unknown>>(chronology: C): C {
    if (!registry.has(chronology.chronoType)) registry.set(chronology.chronoType, chronology);
    return chronology;
  }

  /** Returns the chronology of a type, building it on first use, or null if the type has none. */
  static lookup<T>(type: ValueType<T>): Chronology<T> | null {
    const registered = registry.get(type) as Chronology<T> | undefined;
    if (registered) return registered;
    // An unregistered type may offer a static `axis` or `family` method, tried in that order and
    // called with the type as `this`. The result is not stored here, so registering it is up to
    // the method that builds it.
    const { axis, family } = type as { axis?(): Chronology<T>; family?(): Chronology<T> };
    return axis?.call(type) ?? family?.call(type) ?? null;
  }

  /** Returns the registered element with this name, or null. */
  findElement(name: string): ChronoElement<unknown> | null {
    return this.elementsByName.get(name) ?? null;
  }

  isRegistered(element: ChronoElement<unknown> | null): boolean {
    return element !== null && this.rules[element.id] !== undefined;
  }

  isSupported(element: ChronoElement<unknown> | null): boolean {
    // Wider than `isRegistered`: an element without a stored rule also counts if a rule can be
    // derived for it.
    return element !== null && (this.isRegistered(element) || this.derivedRule(element) !== null);
  }

  getRule<V>(element: ChronoElement<V>): ElementRule<T, V> {
    // The array lookup is the fast path. Derivation runs only for an id without a registered rule,
    // and its result is not cached, so it is repeated on each call.
    const rule = this.rules[required(element, 'Missing chronological element.').id] ?? this.deriveOrThrow(element);
    return rule as ElementRule<T, V>;
  }

  /** Creates the current value from a clock. */
  createFrom(source: TimeSource, attributes: AttributeQuery): T | null;
  /** Creates a value from the elements of another entity. */
  createFrom(entity: ChronoEntity<unknown>, attributes: AttributeQuery, preparsing: boolean): T | null;
  createFrom(
    entity: ChronoEntity<unknown>,
    attributes: AttributeQuery,
    lenient: boolean,
    preparsing: boolean,
  ): T | null;
  createFrom(
    from: TimeSource | ChronoEntity<unknown>,
    attributes: AttributeQuery,
    ...flags: [] | [boolean] | [boolean, boolean]
  ): T | null {
    // The number of flags selects the overload. None means a clock. One is `preparsing`, with
    // leniency read from the attributes. Two are `lenient` and `preparsing`, in that order. So a
    // single `true` turns on preparsing, not leniency.
    if (flags.length === 0) return this.fromClock(from as TimeSource, attributes);
    const [lenient, preparsing] = flags.length === 1 ? [Leniency.isLax(attributes), flags[0]] : flags;
    return this.fromEntity(from as ChronoEntity<unknown>, attributes, lenient, preparsing);
  }

  fromClock(source: TimeSource, attributes: AttributeQuery): T | null {
    return this.merger.fromClock(source, attributes);
  }

  fromEntity(
    entity: ChronoEntity<unknown>,
    attributes: AttributeQuery,
    lenient: boolean,
    preparsing: boolean,
  ): T | null {
    return this.merger.fromEntity(entity, attributes, lenient, preparsing);
  }

  preformat(context: T, attributes: AttributeQuery): ChronoDisplay {
    return this.merger.preformat(context, attributes);
  }

  preparser(): Chronology<unknown> | null {
    return this.merger.preparser();
  }

  getFormatPattern(style: DisplayStyle, language: string): string {
    return this.merger.getFormatPattern(style, language);
  }

  getDefaultStartOfDay(): StartOfDay {
    return this.merger.getDefaultStartOfDay();
  }

  getDefaultPivotYear(): number {
    return this.merger.getDefaultPivotYear();
  }

  getExtensions(): readonly ChronoExtension[] {
    return this.extensions;
  }

  hasCalendarSystem(): boolean {
    return false;
  }

  getCalendarSystem(variant?: string): CalendarSystem<T> {
    // There is no calendar system at this level, so the variant only changes the message. A
    // subclass that has one must override this together with `hasCalendarSystem`.
    throw new ChronoException(
      variant === undefined ? 'Calendar system is not available.' : `Calendar variant is not available: ${variant}`,
    );
  }

  /** Some elements, such as the week of the year, supply their own rule and need no registration. */
  protected derivedRule(element: ChronoElement<unknown>): ElementRule<T, unknown> | null {
    // Elements that are not a `BasicElement`, such as enumeration constants, get null here and
    // need a registered rule unless a subclass overrides this method.
    return element instanceof BasicElement ? element.derive(this as unknown as Chronology<never>) : null;
  }

  private deriveOrThrow(element: ChronoElement<unknown>): ElementRule<T, unknown> {
    // A veto is a message that stops derivation and becomes the exception text. Registered rules
    // are found before this point, so a veto does not affect them.
    const veto = element instanceof BasicElement ? element.getVeto(this) : null;
    const rule = veto === null ? this.derivedRule(element) : null;
    if (rule) return rule;
    const name = element.elementName();
    throw new RuleNotFoundException(
      veto ?? `Cannot find any rule for chronological element "${name}" in: ${typeText(this.chronoType)}`,
    );
  }
}
