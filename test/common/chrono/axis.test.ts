/*
 * Builds a tiny time axis from scratch and uses it to check the generic behaviour of time points,
 * units and elements without any real calendar. Tick holds a single count, and the rules
 * registered on its axis do the arithmetic: a unit rule moves or measures the count, and the
 * element rule reads or replaces it. Calls such as plus() or with() on a tick look up the matching
 * rule through the axis, which is built on first use. A last table covers arguments that the axis,
 * element and unit code must refuse.
 */
import { expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { BasicElement } from '#chrono/engine/BasicElement.ts';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { chronoMerger } from '#chrono/engine/ChronoMerger.ts';
import type { ChronoUnit } from '#chrono/engine/ChronoUnit.ts';
import { elementRule } from '#chrono/engine/ElementRule.ts';
import { FlagElement } from '#chrono/engine/FlagElement.ts';
import { StdOperator } from '#chrono/engine/StdOperator.ts';
import { TimeAxis } from '#chrono/engine/TimeAxis.ts';
import { TimePoint } from '#chrono/engine/TimePoint.ts';
import type { UnitRule } from '#chrono/engine/UnitRule.ts';
import { INTEGER } from '#chrono/engine/ValueType.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { MIN_INT64 } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { noSettings, Parsed } from './Parsed.ts';

/** A minimal time point that counts from 0 to 10, with the units STEP (1) and LEAP (3). */
class Tick extends TimePoint<Tick> {
  static readonly typeName = 'test.Tick';
  /**
   * Building has to wait for the first call: COUNT, STEP, LEAP, the rules and the builder are
   * constants declared below the class, and reading them while the class is being defined would
   * throw a ReferenceError.
   */
  static readonly axis = once(() =>
    builder()
      .appendElement(COUNT, countRule, STEP)
      .appendUnit(LEAP, unitRule(3), 3, [STEP, LEAP])
      .appendUnit(STEP, unitRule(1), 1)
      .build(),
  );

  /**
   * Enforces the range 0 to 10 for every tick, including those the rules create. When plus()
   * leaves the range, the caller gets the axis's own boundary message and not this one.
   */
  constructor(readonly count: number) {
    super();
    if (count < 0 || count > 10) throw new IllegalArgumentException(`No such tick: ${count}`);
  }

  getChronology(): TimeAxis<Tick> {
    return Tick.axis();
  }

  compareTo(other: Tick): number {
    return this.count - other.count;
  }
}

/**
 * An integer element from 0 to 10. The optional parent lets an element that is not registered
 * borrow the base unit of one that is.
 */
class Count extends BasicElement<number> {
  constructor(
    name: string,
    private readonly parent: ChronoElement<unknown> | null = null,
  ) {
    super(name, INTEGER, 0, 10);
  }

  override getParent(): ChronoElement<unknown> | null {
    return this.parent;
  }
}

const COUNT = new Count('COUNT');
/**
 * UNKNOWN is deliberately not registered on the axis, and its toString() supplies the "UNIT-9"
 * expected in an error message. The cast is needed because map() returns a plain array and not a
 * tuple of three.
 */
const [STEP, LEAP, UNKNOWN] = [1, 3, 9].map((length) => ({
  getLength: () => length,
  isCalendrical: () => false,
  toString: () => `UNIT-${length}`,
})) as [ChronoUnit, ChronoUnit, ChronoUnit];
/**
 * The old tick is ignored in withValue because the count is its whole state.
 */
const countRule = elementRule<Tick, number>({
  getValue: (tick) => tick.count,
  getMinimum: () => 0,
  getMaximum: () => 10,
  withValue: (_tick, value) => new Tick(Number(value)),
});
/**
 * between() cuts towards zero, so from 5 to 0 in steps of 3 gives -1 (from -1.67), where rounding
 * down would give -2. Number() is there because amounts may arrive as bigint.
 */
const unitRule = (size: number): UnitRule<Tick> => ({
  addTo: (tick, amount) => new Tick(tick.count + Number(amount) * size),
  between: (start, end) => Math.trunc((end.count - start.count) / size),
});
/**
 * Returns a fresh builder on each call, so the failing cases at the end cannot disturb one another
 * or the axis of Tick.
 */
const builder = () => TimeAxis.Builder.setUp(Tick, chronoMerger({}), new Tick(0), new Tick(10));

test('a time point adds units within the range of its axis', () => {
  const five = new Tick(5);
  expect([five.plus(1, LEAP).count, five.minus(1, LEAP).count, five.until(new Tick(0), LEAP)]).toEqual([8, 2, -1]);
  // An amount of zero returns the same instance, even for a unit without a rule.
  expect(five.plus(0, UNKNOWN)).toBe(five);
  // 5 + 2 × 3 = 11 is one past the maximum.
  expect(() => five.plus(2, LEAP)).toThrow('Result beyond boundaries of time axis.');
  expect(() => five.plus(1, UNKNOWN)).toThrow('Cannot find any rule for chronological unit "UNIT-9" in: class Tick');
  // minus() negates the amount first. The smallest 64-bit integer has no positive counterpart, so
  // this fails before the missing unit rule is noticed.
  expect(() => five.minus(MIN_INT64, UNKNOWN)).toThrow('Not negatable: -9223372036854775808');
  expect([TimePoint.min(five, new Tick(4)).count, TimePoint.max(five, new Tick(4)).count]).toEqual([4, 5]);
  expect([Tick.axis().stepForward(five)?.count, Tick.axis().stepForward(new Tick(10))]).toEqual([6, null]);
});

test('an axis reports its units, elements and base units', () => {
  const axis = Tick.axis();
  // The comparator puts the longer unit first.
  expect([STEP, LEAP].sort(axis.unitComparator())).toEqual([LEAP, STEP]);
  // LEAP converts to STEP because it was registered with STEP among its convertible units. A unit
  // does not count as convertible to itself, although LEAP is in its own list.
  expect([axis.isConvertible(LEAP, STEP), axis.isConvertible(LEAP, LEAP), axis.isConvertible(STEP, LEAP)]).toEqual([
    true,
    false,
    false,
  ]);
  expect([axis.isSupported(LEAP), axis.isSupported(UNKNOWN), axis.isSupported(COUNT)]).toEqual([true, false, true]);
  // PART is not registered, so its base unit is found through its parent COUNT.
  expect(axis.getBaseUnit(new Count('PART', COUNT))).toBe(STEP);
  expect(() => axis.getBaseUnit(FlagElement.LEAP_SECOND)).toThrow('Base unit not found for: LEAP_SECOND');
  expect(() => axis.getCalendarSystem()).toThrow('Calendar system is not available.');
  expect(new Tick(3).with(StdOperator.incremented(COUNT)).count).toBe(4);
  // The element's type check must refuse the string, since the rule's own Number() would turn '4'
  // into 4.
  expect(() => new Tick(3).with(StdOperator.newValue('4' as never, COUNT))).toThrow('Value cannot be cast to Int');
});

test('an axis has an element for the time point itself', () => {
  const self = Tick.axis().element();
  const [three, four] = [new Tick(3), new Tick(4)];
  expect([self.elementName(), three.get(self), three.with(self, four)]).toEqual(['class Tick-AXIS', three, four]);
  expect(Tick.axis().createFrom(new Parsed([self, four]), noSettings, false, false)).toBe(four);
  expect(() => three.with(self, null)).toThrow('Missing value.');
});

// Each call is wrapped in a function so that it throws inside expect(). The title shows the row
// index because a function prints poorly.
test.each([
  [() => builder().build(), 'No time unit was registered.'],
  [() => builder().appendUnit(STEP, unitRule(1), Number.NaN), 'Not a number: NaN'],
  [() => builder().appendUnit(STEP, unitRule(1), Number.NEGATIVE_INFINITY), 'Infinite: -Infinity'],
  [() => TimeAxis.Builder.setUp(Tick, null as never, new Tick(0), new Tick(1)), 'Missing chronological merger.'],
  [() => new Count(' \t'), 'Element name is empty or contains only white space.'],
  [() => CalendarUnit.valueOf('days'), 'No enum constant net.ridi4z.CalendarUnit.days'],
])('invalid axis, element and unit arguments throw (%#)', (make, message) => {
  expect(make).toThrow(message);
});
