/*
 * Defines chronologies whose values lie on an ordered axis with a minimum, a maximum and units for
 * arithmetic. The builder collects elements, units and an optional time line, and `build` turns
 * them into a registered axis. Time points then ask the axis for unit rules when they add or
 * measure, while stepping is delegated to the time line. If no time line was set, the axis steps
 * by its shortest registered unit.
 */
import {
  ChronoException,
  IllegalArgumentException,
  IllegalStateException,
  RuleNotFoundException,
  UnsupportedOperationException,
} from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { AttributeQuery } from './AttributeQuery.ts';
import { BasicElement } from './BasicElement.ts';
import { BasicUnit } from './BasicUnit.ts';
import type { CalendarSystem } from './CalendarSystem.ts';
import type { ChronoElement } from './ChronoElement.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import { Chronology, ChronologyBuilder } from './Chronology.ts';
import type { ChronoMerger } from './ChronoMerger.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import { type ElementRule, given } from './ElementRule.ts';
import { EpochDays } from './EpochDays.ts';
import type { TimeLine } from './TimeLine.ts';
import type { TimePoint } from './TimePoint.ts';
import type { UnitRule } from './UnitRule.ts';
import { typeText, type ValueType } from './ValueType.ts';

/**
 * What the axis knows about one registered unit.
 */
interface UnitEntry<T> {
  readonly rule: UnitRule<T>;
  /** In seconds. */
  readonly length: number;
  /**
   * The units into which amounts of this unit may be converted. `appendUnit` removes the unit
   * itself from the set.
   */
  readonly convertible: ReadonlySet<ChronoUnit>;
}

class Builder<T extends TimePoint<T>> extends ChronologyBuilder<T> {
  readonly units = new Map<ChronoUnit, UnitEntry<T>>();
  /** Keyed by element id. */
  readonly baseUnits = new Map<number, ChronoUnit>();
  /**
   * If this stays null, the axis creates a `DefaultTimeLine`.
   */
  timeLine: TimeLine<T> | null = null;

  private constructor(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    readonly minimum: T,
    readonly maximum: T,
    readonly calendarSystem: CalendarSystem<T> | null,
  ) {
    super(chronoType, merger);
    required(minimum, 'Missing minimum of range.');
    required(maximum, 'Missing maximum of range.');
  }

  /** Starts an axis of dates. The range and the `EpochDays` elements come from the calendar system. */
  static setUp<T extends TimePoint<T>>(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    calendarSystem: CalendarSystem<T>,
  ): Builder<T>;
  static setUp<T extends TimePoint<T>>(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    minimum: T,
    maximum: T,
  ): Builder<T>;
  static setUp<T extends TimePoint<T>>(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    ...range: [CalendarSystem<T>] | [T, T]
  ): Builder<T> {
    // The number of remaining arguments tells the overloads apart: two are an explicit minimum and
    // maximum, one is a calendar system. An axis with an explicit range has no calendar system and
    // gets no `EpochDays` elements here.
    if (range.length === 2) return new Builder(chronoType, merger, ...range, null);
    const [system] = range;
    const minimum = system.toDate(system.getMinimumSinceUTC());
    const maximum = system.toDate(system.getMaximumSinceUTC());
    const builder = new Builder(chronoType, merger, minimum, maximum, system);
    for (const element of EpochDays.values()) builder.appendElement(element, element.derive(system));
    return builder;
  }

  /** `baseUnit` is the unit that increments the element's value by one. */
  override appendElement<V>(element: ChronoElement<V>, rule: ElementRule<T, V>, baseUnit?: ChronoUnit): this {
    // Registering a base unit is optional. Without one, `getBaseUnit` throws for the element
    // unless its parent has a base unit.
    if (baseUnit !== undefined) this.baseUnits.set(element.id, required(baseUnit, 'Missing base unit.'));
    return super.appendElement(element, rule);
  }

  /** When a time span is added, the amounts of convertible units are merged and added in one step. */
  appendUnit(unit: ChronoUnit, rule: UnitRule<T>, length: number, convertibleUnits: Iterable<ChronoUnit> = []): this {
    required(unit, 'Missing time unit.');
    required(rule, 'Missing unit rule.');
    // `isFinite` is false for NaN as well, so this test must come first to give NaN its own
    // message.
    if (Number.isNaN(length)) throw new IllegalArgumentException(`Not a number: ${length}`);
    if (!Number.isFinite(length)) throw new IllegalArgumentException(`Infinite: ${length}`);
    // Copied into a set before the null check, because an iterable such as a generator can be read
    // only once.
    const convertible = new Set(convertibleUnits);
    for (const other of convertible) required(other, 'Found convertible unit which is null.');
    convertible.delete(unit);
    // Registering the same unit again replaces its rule, length and convertible units.
    this.units.set(unit, { rule, length, convertible });
    return this;
  }

  withTimeLine(timeLine: TimeLine<T>): this {
    this.timeLine = required(timeLine, 'Missing time line.');
    return this;
  }

  build(): TimeAxis<T> {
    // `shortestUnit` reduces the list of units without an initial value, which would fail with a
    // bare `TypeError` on an empty list. The check also applies when a custom time line is set.
    if (this.units.size === 0) throw new IllegalStateException('No time unit was registered.');
    return Chronology.register(new TimeAxis(this));
  }
}

/** The chronology of an ordered value type. In addition to the elements it has units and a minimum and maximum. */
export class TimeAxis<T extends TimePoint<T>> extends Chronology<T> implements TimeLine<T> {
  static readonly Builder = Builder;

  private readonly units: ReadonlyMap<ChronoUnit, UnitEntry<T>>;
  private readonly baseUnits: ReadonlyMap<number, ChronoUnit>;
  private readonly range: readonly [minimum: T, maximum: T];
  private readonly calendarSystem: CalendarSystem<T> | null;
  private readonly self: SelfElement<T>;
  private readonly timeLine: TimeLine<T>;

  constructor(parts: Builder<T>) {
    super(parts);
    // The builder's maps are taken over without a copy, so the builder must not be changed after
    // `build`.
    this.units = parts.units;
    this.baseUnits = parts.baseUnits;
    this.range = [parts.minimum, parts.maximum];
    this.calendarSystem = parts.calendarSystem;
    this.self = new SelfElement(this.chronoType, ...this.range);
    // Must come after `units` is assigned, because `shortestUnit` reads the units and their
    // lengths.
    this.timeLine = parts.timeLine ?? new DefaultTimeLine(this.shortestUnit(), ...this.range);
  }

  get registeredUnits(): ReadonlySet<ChronoUnit> {
    return new Set(this.units.keys());
  }

  /**
   * For units this is narrower than `isSupported`: it is true only for units added through
   * `appendUnit`, not for those that derive their own rule.
   */
  override isRegistered(key: ChronoElement<unknown> | ChronoUnit | null): boolean {
    return isUnit(key) ? this.units.has(key) : super.isRegistered(key);
  }

  override isSupported(key: ChronoElement<unknown> | ChronoUnit | null): boolean {
    return isUnit(key) ? this.unitRule(key) !== null : super.isSupported(key);
  }

  override getRule<V>(element: ChronoElement<V>): ElementRule<T, V>;
  override getRule(unit: ChronoUnit): UnitRule<T>;
  /**
   * Elements and units share this method and are told apart at run time by `isUnit`. A unit
   * without a registered or derived rule causes an exception, whereas `isSupported` returns false
   * for it.
   */
  override getRule(key: ChronoElement<unknown> | ChronoUnit): ElementRule<T, unknown> | UnitRule<T> {
    if (!isUnit(key)) return super.getRule(key);
    const rule = this.unitRule(key);
    if (rule) return rule;
    throw new RuleNotFoundException(
      `Cannot find any rule for chronological unit "${key}" in: ${typeText(this.chronoType)}`,
    );
  }

  /** Returns the unit's length in seconds: the registered length if there is one, otherwise the unit's own. */
  getLength(unit: ChronoUnit): number {
    return this.units.get(unit)?.length ?? unit.getLength();
  }

  /**
   * The relation has a direction: only the entry of `unit` is consulted, so a true result says
   * nothing about the reverse. An unregistered unit is not convertible.
   */
  isConvertible(unit: ChronoUnit, into: ChronoUnit): boolean {
    return this.units.get(unit)?.convertible.has(into) ?? false;
  }

  hasBaseUnit(element: ChronoElement<unknown> | null): boolean {
    return element !== null && this.baseUnit(element) !== undefined;
  }

  /** Returns the unit that increments the element's value by one. Throws if there is none. */
  getBaseUnit(element: ChronoElement<unknown>): ChronoUnit {
    const unit = this.baseUnit(required(element, 'Missing element.'));
    if (!unit) throw new ChronoException(`Base unit not found for: ${element.elementName()}`);
    return unit;
  }

  /** Returns a comparator that sorts longer units first. */
  unitComparator(): (first: ChronoUnit, second: ChronoUnit) => number {
    // With lengths of 3600 and 60 seconds, the result is 60 - 3600 = -3540. It is negative, so the
    // longer unit comes first.
    return (first, second) => this.getLength(second) - this.getLength(first);
  }

  compare(first: T, second: T): number {
    return first.compareTo(second);
  }

  getMinimum(): T {
    return this.range[0];
  }

  getMaximum(): T {
    return this.range[1];
  }

  isCalendrical(): boolean {
    return this.calendarSystem !== null;
  }

  override hasCalendarSystem(): boolean {
    return this.isCalendrical();
  }

  override getCalendarSystem(variant?: string): CalendarSystem<T> {
    // A given variant is left to the base class. Without one, the axis's own calendar system is
    // used, and the base class decides if there is none.
    if (variant) return super.getCalendarSystem(variant);
    return this.calendarSystem ?? super.getCalendarSystem();
  }

  override fromEntity(
    entity: ChronoEntity<unknown>,
    attributes: AttributeQuery,
    lenient: boolean,
    preparsing: boolean,
  ): T | null {
    // If the entity already holds the complete time point, it is returned directly and the other
    // elements are not looked at.
    if (entity.contains(this.self)) return entity.get(this.self);
    return super.fromEntity(entity, attributes, lenient, preparsing);
  }

  /** Returns the element whose value is the time point itself. */
  element(): ChronoElement<T> {
    return this.self;
  }

  stepForward(value: T): T | null {
    return this.timeLine.stepForward(value);
  }

  stepBackwards(value: T): T | null {
    return this.timeLine.stepBackwards(value);
  }

  private unitRule(unit: ChronoUnit): UnitRule<T> | null {
    // A registered rule takes precedence. Otherwise a `BasicUnit` may derive a rule for this axis,
    // and null means that the unit is not supported.
    return this.units.get(unit)?.rule ?? (unit instanceof BasicUnit ? unit.derive(this) : null);
  }

  /**
   * Looks up the element's own base unit first, then that of its parent. Only a `BasicElement` can
   * have a parent, and the search goes up one level only.
   */
  private baseUnit(element: ChronoElement<unknown>): ChronoUnit | undefined {
    const parent = element instanceof BasicElement ? element.getParent() : null;
    return this.baseUnits.get(element.id) ?? (parent ? this.baseUnits.get(parent.id) : undefined);
  }

  /**
   * The comparison is strict, so of two equally short units the one registered first is kept.
   * Lengths of 86400, 60 and 1 select the unit with length 1.
   */
  private shortestUnit(): ChronoUnit {
    return [...this.units.keys()].reduce((shortest, unit) =>
      this.getLength(unit) < this.getLength(shortest) ? unit : shortest,
    );
  }
}

/**
 * `ChronoUnit` is imported as a type only, so `instanceof` can't be used and the `getLength`
 * member identifies a unit. An element with a member of that name would be mistaken for one.
 */
function isUnit(key: object | null): key is ChronoUnit {
  return key !== null && 'getLength' in key;
}

/** The element whose value is the time point itself. It is also its own rule. */
class SelfElement<T> extends BasicElement<T> implements ElementRule<T, T> {
  constructor(type: ValueType<T>, minimum: T, maximum: T) {
    super(`${typeText(type)}-AXIS`, type, minimum, maximum);
  }

  override getVeto(): null {
    return null;
  }

  /**
   * The types are compared by identity. The element acts as a rule only for the chronology of its
   * own value type, which is what makes the casts hold.
   */
  override derive<C>(chronology: Chronology<C>): ElementRule<C, T> | null {
    return chronology.chronoType === (this.getType() as unknown) ? (this as unknown as ElementRule<C, T>) : null;
  }

  getValue(context: T): T {
    return context;
  }

  getMinimum(): T {
    return this.getDefaultMinimum();
  }

  getMaximum(): T {
    return this.getDefaultMaximum();
  }

  /**
   * Accepts anything but null. The value is not compared with the range of the axis.
   */
  isValid(_context: T, value: T | null): boolean {
    return value !== null;
  }

  /**
   * The new value replaces the context entirely, since the element stands for the whole time
   * point.
   */
  withValue(_context: T, value: T | null): T {
    return given(value, 'Missing value.');
  }

  /**
   * Throws instead of returning null, so the walk to finer elements in `StdOperator` can't start
   * from this element.
   */
  getChildAtFloor(): never {
    throw new UnsupportedOperationException();
  }

  getChildAtCeiling(): never {
    throw new UnsupportedOperationException();
  }
}

/** Steps by the shortest unit of the axis. */
class DefaultTimeLine<T extends TimePoint<T>> implements TimeLine<T> {
  constructor(
    private readonly step: ChronoUnit,
    private readonly minimum: T,
    private readonly maximum: T,
  ) {}

  compare(first: T, second: T): number {
    return first.compareTo(second);
  }

  stepForward(value: T): T | null {
    // The limit is tested before adding, so the end of the range gives null and not the exception
    // that `plus` throws beyond it. A value already past the maximum also gives null.
    return value.compareTo(this.maximum) >= 0 ? null : value.plus(1, this.step);
  }

  stepBackwards(value: T): T | null {
    return value.compareTo(this.minimum) <= 0 ? null : value.minus(1, this.step);
  }

  getMinimum(): T {
    return this.minimum;
  }

  getMaximum(): T {
    return this.maximum;
  }
}
