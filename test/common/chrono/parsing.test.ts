/*
 * Checks how element values collected by a parser are merged into a date, a time or a timestamp.
 * Each table row lists elements and values in turn, and the helper feeds them to a chronology once
 * in strict and once in lenient mode. The outcome is reduced to one string: the merged value, the
 * error message left on the parsed object, or undefined if the values were not enough to decide.
 * Some results also leave extra entries on the parsed object, such as a day overflow or a leap
 * second flag, so those are read after the merge.
 */
import { expect, test } from 'vitest';
import type { Chronology } from '#chrono/engine/Chronology.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { FlagElement } from '#chrono/engine/FlagElement.ts';
import { Meridiem } from '#chrono/Meridiem.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Quarter } from '#chrono/Quarter.ts';
import { LongElement } from '#chrono/timeElements.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { Decimal } from '#core/Decimal.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { YEAR, MONTH_AS_NUMBER, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_QUARTER, QUARTER_OF_YEAR } = PlainDate;
const { YEAR_OF_WEEKDATE, DAY_OF_WEEK } = PlainDate;
const WEEK = Weekmodel.ISO.weekOfYear();

test.each([
  [[YEAR, 2024, MONTH_AS_NUMBER, 2, DAY_OF_MONTH, 29], '2024-02-29'],
  [[YEAR, 2024, MONTH_OF_YEAR, Month.MAY, DAY_OF_MONTH, 1], '2024-05-01'],
  [[YEAR, 2023, MONTH_AS_NUMBER, 2, DAY_OF_MONTH, 29], 'DAY_OF_MONTH out of range: 29', '2023-03-01'],
  [[YEAR, 2023, MONTH_AS_NUMBER, 14, DAY_OF_MONTH, 35], 'MONTH_OF_YEAR out of range: 14', '2024-03-06'],
  [[YEAR, 2024, DAY_OF_YEAR, 366], '2024-12-31'],
  [[YEAR, 2024, DAY_OF_YEAR, 367], 'DAY_OF_YEAR out of range: 367', '2025-01-01'],
  [[YEAR, 2024, QUARTER_OF_YEAR, Quarter.Q3, DAY_OF_QUARTER, 1], '2024-07-01'],
  [[YEAR, 2023, QUARTER_OF_YEAR, Quarter.Q1, DAY_OF_QUARTER, 91], 'DAY_OF_QUARTER out of range: 91', '2023-04-01'],
  [[YEAR_OF_WEEKDATE, 2020, WEEK, 53, DAY_OF_WEEK, Weekday.THURSDAY], '2020-12-31'],
  [[YEAR_OF_WEEKDATE, 2021, WEEK, 53, DAY_OF_WEEK, Weekday.MONDAY], 'WEEK_OF_YEAR (ISO) out of range: 53'],
  [[YEAR_OF_WEEKDATE, 2021, WEEK, 5], undefined],
  [[EpochDays.MODIFIED_JULIAN_DATE, 41_317], '1972-01-01'],
  [[YEAR, 2024], undefined],
])('parsed values merge into a date or report an error (%#)', (values, strict, lenient = strict) => {
  // A row without a third entry expects the same outcome in both modes. Lenient mode carries
  // excess forward: month 14 of 2023 becomes February 2024, and day 35 there runs 6 days past its
  // 29, giving 2024-03-06. Week 53 of 2021 stays an error even in lenient mode.
  expect(mergeToString(PlainDate.axis(), values, false)).toBe(strict);
  expect(mergeToString(PlainDate.axis(), values, true)).toBe(lenient);
});

/**
 * Merges alternating elements and values. Returns the result as a string with any day overflow, or the error message.
 */
function mergeToString<T>(axis: Chronology<T>, values: readonly unknown[], lenient: boolean): string | undefined {
  // Even positions hold elements, and the value follows at the next index. The extra brackets are
  // needed because flatMap removes one level of nesting.
  const pairs = values.flatMap((value, i) => (i % 2 ? [] : [[value, values[i + 1]] as never]));
  // Merging writes its message and overflow into this object, so each call builds a new one and
  // the strict run cannot affect the lenient run.
  const parsed = new Parsed(...pairs);
  const value = axis.createFrom(parsed, noSettings, lenient, false);
  // This must come after createFrom, which stores the overflow while merging.
  const days = parsed.contains(LongElement.DAY_OVERFLOW) ? `, ${parsed.get(LongElement.DAY_OVERFLOW)} days` : '';
  return value ? `${value}${days}` : parsed.message;
}

const NO_24 = 'Time 24:00 not allowed, use lax mode or element HOUR_FROM_0_TO_24 instead.';
const { HOUR_FROM_0_TO_24, DIGITAL_HOUR_OF_DAY, CLOCK_HOUR_OF_DAY, AM_PM_OF_DAY, CLOCK_HOUR_OF_AMPM } = PlainTime;
const { DIGITAL_HOUR_OF_AMPM, MINUTE_OF_HOUR, SECOND_OF_MINUTE, MILLI_OF_SECOND, MICRO_OF_SECOND } = PlainTime;
const { NANO_OF_SECOND, NANO_OF_DAY, MICRO_OF_DAY, MILLI_OF_DAY, SECOND_OF_DAY, MINUTE_OF_DAY } = PlainTime;
const { DECIMAL_HOUR, DECIMAL_MINUTE, DECIMAL_SECOND } = PlainTime;

test.each([
  [[HOUR_FROM_0_TO_24, 10, MINUTE_OF_HOUR, 30, SECOND_OF_MINUTE, 5, MILLI_OF_SECOND, 7], 'T10:30:05,007'],
  [[HOUR_FROM_0_TO_24, 24], 'T24', 'T24, 1 days'],
  [[HOUR_FROM_0_TO_24, 10, MINUTE_OF_HOUR, 60], 'Time component out of range.', 'T11'],
  [[DIGITAL_HOUR_OF_DAY, 10, MILLI_OF_SECOND, 5000], 'Time component out of range.', 'T10:00:05'],
  [[HOUR_FROM_0_TO_24, 23, MINUTE_OF_HOUR, 59, SECOND_OF_MINUTE, 60], 'Time component out of range.', 'T24, 1 days'],
  [[HOUR_FROM_0_TO_24, -1], 'Time component out of range.', 'T23, -1 days'],
  [[CLOCK_HOUR_OF_DAY, 24], 'T00'],
  [[AM_PM_OF_DAY, Meridiem.PM, CLOCK_HOUR_OF_AMPM, 12], 'T12'],
  [[AM_PM_OF_DAY, Meridiem.AM, CLOCK_HOUR_OF_AMPM, 12], 'T00'],
  [[AM_PM_OF_DAY, Meridiem.PM, DIGITAL_HOUR_OF_AMPM, 12], NO_24, 'T24, 1 days'],
  [[CLOCK_HOUR_OF_AMPM, 12], undefined],
  [[HOUR_FROM_0_TO_24, 10, DECIMAL_MINUTE, Decimal.parse('30.5')], 'T10:30:30'],
  [[HOUR_FROM_0_TO_24, 10, MINUTE_OF_HOUR, 5, DECIMAL_SECOND, Decimal.parse('0.25')], 'T10:05:00,250'],
  [[DECIMAL_HOUR, Decimal.parse('12.5')], 'T12:30'],
  [[NANO_OF_DAY, 86_400e9], 'T24'],
  [[NANO_OF_DAY, 86_400e9 + 1], 'NANO_OF_DAY out of range: 86400000000001'],
  [[MICRO_OF_DAY, 1, NANO_OF_SECOND, 2], 'T00:00:00,000001002'],
  [[MILLI_OF_DAY, 1000, MICRO_OF_SECOND, 1500], 'T00:00:01,000500'],
  [[MILLI_OF_DAY, 1000, NANO_OF_SECOND, 1500], 'T00:00:01,000001500'],
  [[MILLI_OF_DAY, 1000, MICRO_OF_SECOND, 1_000_000], 'MICRO_OF_SECOND out of range: 1000000'],
  [[MINUTE_OF_DAY, 90, SECOND_OF_MINUTE, 30], 'T01:30:30'],
  [[SECOND_OF_DAY, 86_399, MILLI_OF_SECOND, 1], 'T23:59:59,001'],
])('parsed values merge into a time or report an error (%#)', (values, strict, lenient = strict) => {
  // Lenient mode carries and reports whole days: 23:59:60 gives T24 with 1 day, and hour -1 gives
  // T23 with -1 day. PM with digital hour 12 adds up to 24, which strict mode accepts only from
  // HOUR_FROM_0_TO_24. When a millisecond of the day is combined with a finer element, only the
  // part below a millisecond is taken from the latter: 1500 microseconds add 500.
  expect(mergeToString(PlainTime.axis(), values, false)).toBe(strict);
  expect(mergeToString(PlainTime.axis(), values, true)).toBe(lenient);
});

test('out-of-range values are rejected by default', () => {
  const parsed = new Parsed([YEAR, 2023], [DAY_OF_YEAR, 366]);
  // Without a leap day, 2023 has no day 366, and strict merging returns null instead of throwing.
  expect(PlainDate.axis().createFrom(parsed, noSettings, false)).toBeNull();
});

test.each([
  [[YEAR, 2024, DAY_OF_YEAR, 60, HOUR_FROM_0_TO_24, 10], '2024-02-29T10'],
  [[YEAR, 2024, DAY_OF_YEAR, 60], undefined, '2024-02-29T00'],
  [[YEAR, 2024, DAY_OF_YEAR, 60, HOUR_FROM_0_TO_24, 24], '2024-03-01T00', '2024-03-01T00, 1 days'],
  [[YEAR, 2024, DAY_OF_YEAR, 60, HOUR_FROM_0_TO_24, 49], 'Time component out of range.', '2024-03-02T01, 2 days'],
  [[HOUR_FROM_0_TO_24, 10], undefined],
])('parsed values merge into a timestamp or report an error (%#)', (values, strict, lenient = strict) => {
  // Day 60 of 2024 is 29 February. Hour 49 is two days and one hour, so the date moves to 2 March
  // at 01:00. The overflow entry records days that the timestamp already includes, so adding them
  // again would count them twice. A missing time means midnight in lenient mode only.
  expect(mergeToString(PlainTimestamp.axis(), values, false)).toBe(strict);
  expect(mergeToString(PlainTimestamp.axis(), values, true)).toBe(lenient);
});

test('a chronology creates its value from another date or time', () => {
  const timestamp = PlainTimestamp.of(PlainDate.of(2024, 5, 15), PlainTime.of(10, 30));
  // The source here is a finished timestamp instead of parsed values, and each axis takes the part
  // it needs.
  const created = [PlainDate.axis(), PlainTime.axis()].map((axis) => axis.createFrom(timestamp, noSettings, false));
  expect(created.join(' ')).toBe('2024-05-15 T10:30');
});

test('second 60 is parsed as second 59 with the leap second flag', () => {
  const time = [[HOUR_FROM_0_TO_24, 23] as const, [MINUTE_OF_HOUR, 59] as const, [SECOND_OF_MINUTE, 60] as const];
  const parsed = new Parsed([YEAR, 2016], [DAY_OF_YEAR, 366], ...time);
  // The fourth argument is true only in this test. The resulting time stops at second 59, so the
  // flag on the parsed object is the only trace of the 60 that was read.
  expect(PlainTimestamp.axis().createFrom(parsed, noSettings, false, true)?.toString()).toBe('2016-12-31T23:59:59');
  expect(parsed.contains(FlagElement.LEAP_SECOND)).toBe(true);
});
