/*
 * Tests calendars with variants through a small day-counting calendar, then a conversion to `Date`
 * and the default pivot year. `DayCount` holds a variant and a number, and its family maps a
 * variant name to the `Count` that turns a UTC day into such a date and back. The last test relies
 * on the pivot year not having been asked for earlier, as the first answer is kept.
 */
import { describe, expect, test } from 'vitest';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import { CalendarFamily } from '#chrono/engine/CalendarFamily.ts';
import { CalendarSystem } from '#chrono/engine/CalendarSystem.ts';
import { CalendarVariant } from '#chrono/engine/CalendarVariant.ts';
import { chronoMerger } from '#chrono/engine/ChronoMerger.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { StdOperator } from '#chrono/engine/StdOperator.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { MIN_INT64 } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';

/** A calendar that numbers its days from 1. In the variant "late", the count starts a hundred days later. */
class DayCount extends CalendarVariant<DayCount> {
  static readonly typeName = 'test.DayCount';
  /**
   * Built on the first call, since `Count` is declared further down and could not be instantiated
   * while this class is being initialized.
   */
  static readonly family = once(() => {
    const calendars = new Map([new Count('early', 0), new Count('late', 100)].map((count) => [count.variant, count]));
    return CalendarFamily.Builder.setUp(DayCount, chronoMerger({}), calendars).build();
  });

  constructor(
    private readonly variant: string,
    readonly number: number,
  ) {
    super();
  }

  getChronology(): CalendarFamily<DayCount> {
    return DayCount.family();
  }

  getVariant(): string {
    return this.variant;
  }
}

/**
 * Ties one variant to UTC days, where `start` is the day that gets number 1. The two conversions
 * must undo each other: with a start of 100, day 150 becomes 150 - 100 + 1 = 51, and 51 becomes
 * 100 + 51 - 1 = 150.
 */
class Count extends CalendarSystem<DayCount> {
  constructor(
    readonly variant: string,
    private readonly start: number,
  ) {
    super();
  }

  toDate(day: number): DayCount {
    if (day < this.start) throw new IllegalArgumentException('Too early');
    return new DayCount(this.variant, day - this.start + 1);
  }

  toUtcDays(date: DayCount): number {
    return this.start + date.number - 1;
  }

  getMinimumSinceUTC(): number {
    return this.start;
  }

  getMaximumSinceUTC(): number {
    return 10_000;
  }
}

describe('a calendar with variants', () => {
  const day = PlainDate.of(150, EpochDays.UTC);

  test('converts by type and variant, building its chronology on first use', () => {
    const late = day.transform(DayCount, 'late');
    // An existing date can be passed in place of the variant name and supplies its own variant.
    expect([late.number, day.transform(DayCount, late).number]).toEqual([51, 51]);
    expect(late.withVariant('early').number).toBe(151);
    expect(late.withVariant('late')).toBe(late);
    expect(late.transform(PlainDate).equals(day)).toBe(true);
    // 1972-01-01 is 730 days after 1970-01-01, so UTC day 150 is Unix day 880.
    expect(late.get(EpochDays.UNIX)).toBe(880);
    expect(late.with(EpochDays.UTC, 100).number).toBe(1);
    expect(late.with(StdOperator.newValue(101, EpochDays.UTC)).number).toBe(2);
  });

  // The cases are functions so that the error arises inside `expect`. The smallest 64-bit integer
  // has no 64-bit negation, hence the overflow in `minus`.
  test.each([
    [() => day.transform(DayCount), 'Cannot determine calendar system without variant.'],
    [() => day.transform(DayCount, 'x'), 'Calendar variant is not available: x'],
    [() => day.transform(PlainDate, 'x'), 'Calendar variant is not available: x'],
    [() => PlainDate.of(99, EpochDays.UTC).transform(DayCount, 'late'), 'Cannot transform <99> to: DayCount'],
    [() => new DayCount('late', 1).minus(CalendarDays.ONE), 'Out of range: 99'],
    [() => day.transform(Month), 'Cannot find any chronology for given target type: Month'],
    [() => day.transform(Map as never), 'Cannot find any chronology for given target type: Map'],
    [() => day.minus(CalendarDays.of(MIN_INT64)), 'long overflow'],
    [() => CalendarDays.of(1.5), 'Not a whole number: 1.5'],
  ])('throws for invalid conversions and out-of-range results (%#)', (convert, message) => {
    expect(convert).toThrow(message);
  });

  test('orders its dates by day, then by variant', () => {
    const [early, late] = [day.transform(DayCount, 'early'), day.transform(DayCount, 'late')];
    expect(early.isSimultaneous(late)).toBe(true);
    // Both are on day 150, so the variant names decide: 'early' sorts before 'late'. One day more
    // outweighs the names.
    expect(early.compareTo(late)).toBe(-1);
    expect(late.plus(CalendarDays.ONE).compareTo(early)).toBe(1);
    expect(CalendarDays.between(early, late.plus(CalendarDays.ONE))).toBe(CalendarDays.ONE);
    const line = DayCount.family().getTimeLine('late');
    expect([line.getMinimum().number, line.stepBackwards(line.getMinimum())]).toEqual([1, null]);
  });
});

test('a date converts to an external type through a converter', () => {
  const platform = PlainDate.axis({
    // `Object.assign` adds `typeName` to the global `Date` itself and returns it, so the property
    // stays there after the test.
    getSourceType: () => Object.assign(Date, { typeName: 'Date' }),
    from: (date) => new Date(date.get(EpochDays.UNIX) * 86_400_000),
    translate: (date) => PlainDate.of(Math.floor(date.getTime() / 86_400_000), EpochDays.UNIX),
  });
  expect(PlainDate.of(2024, 2, 29).transform(platform).toISOString()).toBe('2024-02-29T00:00:00.000Z');
  expect(platform.isSupported(PlainDate.YEAR)).toBe(false);
});

test('the default pivot year is the host’s year at first use plus 20', () => {
  CalendarWrapperUtils.initTime = Date.UTC(2026, 11, 31, 23);
  expect(PlainDate.axis().getDefaultPivotYear()).toBe(2046);
  // The first call has fixed 2026 + 20 = 2046, so a later host time must change nothing.
  CalendarWrapperUtils.initTime = Date.UTC(2030, 0, 1);
  expect(PlainDate.axis().getDefaultPivotYear()).toBe(2046);
});
