/*
 * Checks the iCalendar value types and the calendar arithmetic beneath them, from comparing and
 * printing dates to normalizing out-of-range fields and converting between zones. Two small
 * factories build the values, and results are mostly compared in printed form. Dates and
 * date-times also serve as durations, with their fields read as amounts. The host's zone and clock
 * are fixed once before the tests, and toDate and toTimeValue depend on them.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { DTBuilder } from '#ical/util/DTBuilder.ts';
import { Predicates } from '#ical/util/Predicates.ts';
import { TimeUtils } from '#ical/util/TimeUtils.ts';
import { DateTimeValueImpl, type DateValue, DateValueImpl, toTimeValue } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { IcalValueType } from '#ical/values/IcalValueType.ts';
import { PeriodValueImpl } from '#ical/values/PeriodValue.ts';
import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { installHost } from '../../../pages/main/host/index.ts';

type Fields = [number, number, number, number?, number?, number?];
const date = (year: number, month: number, day: number) => new DateValueImpl(year, month, day);
const time = (...[year, month, day, hour = 0, minute = 0, second = 0]: Fields) =>
  new DateTimeValueImpl(year, month, day, hour, minute, second);

// 01:03 UTC is 09:03 in Shanghai, which gives the hour 9 expected from toTimeValue() without an
// argument.
beforeAll(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 0, 5, 1, 3) }));

describe('a date', () => {
  test('sorts before the date-times on its day, and equals none of them', () => {
    // The list is strictly ascending, so the sign of the index difference is the expected
    // comparison. The delicate pair is 5 January as a date and midnight on that day: they must
    // compare as -1, not 0, or sorting would disagree with equals.
    const inOrder = [date(2023, 12, 31), date(2024, 1, 5), time(2024, 1, 5), time(2024, 1, 5, 9, 3), date(2024, 1, 6)];
    for (const [i, a] of inOrder.entries()) {
      for (const [j, b] of inOrder.entries()) {
        expect(a.compareTo(b)).toBe(Math.sign(i - j));
        expect(a.equals(b)).toBe(i === j);
      }
    }
    expect(time(2024, 1, 5, 9).hashCode()).toBe(time(2024, 1, 5, 9).hashCode());
  });

  test('prints without separators, and converts to OVCalendar in the user’s zone (a date-time in UTC)', () => {
    expect(`${date(2024, 1, 5)} ${time(2024, 1, 5, 9, 3)} ${date(999, 1, 1)}`).toBe('20240105 20240105T090300 9990101');
    // An all-day date becomes midnight in the host's zone. The 0 after the year is January,
    // because the printed calendar counts months from 0.
    expect(date(2024, 1, 5).toDate().toString()).toBe('Calendar(2024-0-5 0:0:0, 0, Asia/Shanghai)');
    expect(time(2024, 1, 5, 9, 3).toDate().toString()).toBe('Calendar(2024-0-5 9:3:0, 0, UTC)');
  });
});

test('toTimeValue uses the given calendar, or else the current local time', () => {
  const { hour, minute } = {
    hour: toTimeValue().hour(),
    minute: toTimeValue(time(2024, 1, 5, 7, 30).toDate()).minute(),
  };
  expect([hour, minute]).toEqual([9, 30]);
});

describe('periods', () => {
  const span = (from: number, to: number) => PeriodValueImpl.create(time(2024, 1, 1, from), time(2024, 1, 1, to));

  test('intersect only if they share more than an endpoint', () => {
    // 1–3 and 3–5 share just the instant 3, while 1–4 and 3–5 share an hour. Containment does
    // include the ends, so a period contains itself.
    expect([span(1, 3).intersects(span(3, 5)), span(1, 4).intersects(span(3, 5))]).toEqual([false, true]);
    expect([span(1, 5).contains(span(1, 5)), span(1, 4).contains(span(3, 5))]).toEqual([true, false]);
  });

  test('require ordered ends of the same type', () => {
    expect(() => new PeriodValueImpl(date(2024, 1, 2), date(2024, 1, 1))).toThrow(
      'IllegalArgumentException Start (20240102) must precede end (20240101)',
    );
    expect(() => new PeriodValueImpl(date(2024, 1, 1), time(2024, 1, 1))).toThrow('must both have times or neither');
  });

  test('start at midnight if created from a date and a duration in hours', () => {
    // The duration is a date-time whose fields are amounts, here one hour. Adding hours needs a
    // start with a time, and both ends must have times or neither, so the date is widened to
    // midnight.
    const hour = PeriodValueImpl.createFromDuration(date(2024, 1, 1), time(0, 0, 0, 1));
    expect(hour.toString()).toBe('20240101T000000/20240101T010000');
  });
});

test('weekdays are derived from dates, wrap around, and are numbered as in OVCalendar', () => {
  expect(Weekday.valueOf(date(2024, 1, 1))).toBe(Weekday.MO);
  expect(Weekday.valueOf(date(1969, 12, 28))).toBe(Weekday.SU);
  expect(Weekday.firstDayOfWeekInMonth(2024, 2)).toBe(Weekday.TH);
  expect([Weekday.SA.successor(), Weekday.SU.predecessor()]).toEqual([Weekday.SU, Weekday.SA]);
  // javaDayNum runs from 1 for Sunday to 7 for Saturday. The number that valueOf takes is on
  // another scale: 7 is outside it and gives null, not an exception.
  expect([Weekday.SU.javaDayNum, Weekday.SA.javaDayNum, Weekday.valueOf(7)]).toEqual([1, 7, null]);
  expect(['-1SU', '2MO', 'MO']).toEqual([
    String(new WeekdayNum(-1, Weekday.SU)),
    String(new WeekdayNum(2, Weekday.MO)),
    String(new WeekdayNum(0, Weekday.MO)),
  ]);
  expect(() => new WeekdayNum(54, Weekday.MO)).toThrow('IllegalArgumentException');
});

test('valueOf is case-sensitive, and value types convert to and from their iCalendar names', () => {
  expect(IcalValueType.fromIcal('Date-Time')).toBe(IcalValueType.DATE_TIME);
  expect(IcalValueType.UTC_OFFSET.toIcal()).toBe('UTC-OFFSET');
  expect(() => Frequency.valueOf('daily')).toThrow('No enum constant com.orvane.ical.values.Frequency.daily');
});

describe('day arithmetic', () => {
  test('counts days from year 1, and round-trips seconds', () => {
    expect(TimeUtils.fixedFromGregorian(1, 1, 1)).toBe(1);
    // The step is about 1,014.5 days, so both the date and the time of day vary between samples,
    // over nearly 10,000 years.
    for (let secs = 86_400; secs < 3.15e11; secs += 87_654_321) {
      expect(TimeUtils.secsSinceEpoch(TimeUtils.timeFromSecsSinceEpoch(secs))).toBe(secs);
    }
    expect(() => TimeUtils.timeFromSecsSinceEpoch(-3600)).toThrow('AssertionError Input was: -3600to make hour: -1');
    // The result counts from 0: 1 March follows 31 + 28 days in 2023, and 31 + 29 in the leap year
    // 2024.
    expect([TimeUtils.dayOfYear(2023, 3, 1), TimeUtils.dayOfYear(2024, 3, 1)]).toEqual([59, 60]);
    expect(() => TimeUtils.monthLength(2024, 13)).toThrow('AssertionError month:13');
  });

  // Months are carried first because days can't be carried until the month's length is known:
  // month 15 of 2023 becomes March 2024, whose day 0 is 29 February. Day 400 of 2024 loses that
  // year's 366 days and becomes day 34 of 2025, 3 February. The last row adds 5000 Gregorian
  // cycles of 400 years, so just the year changes, by 2,000,000.
  test.each([
    ['day 0 is the last of the month before', [2024, 3, 0], '2024-2-29 0:0:0'],
    ['month 0 is December', [2024, 0, 30], '2023-12-30 0:0:0'],
    ['months are carried before days', [2023, 15, 0], '2024-2-29 0:0:0'],
    ['days carry into the next year', [2024, 1, 400], '2025-2-3 0:0:0'],
    ['hours carry into the next day', [2024, 1, 1, 25, 0, 0], '2024-1-2 1:0:0'],
    ['a negative second borrows from the previous year', [2024, 1, 1, 0, 0, -1], '2023-12-31 23:59:59'],
    ['millions of years’ worth of days normalize at once', [2024, 1, 1 + 5000 * 146_097], '2002024-1-1 0:0:0'],
  ] as [string, Fields, string][])('%s', (_, fields, normalized) => {
    const builder = new DTBuilder(...fields);
    builder.normalize();
    expect(builder.toString()).toBe(normalized);
  });

  test('adds a month without clamping the day, and adds a time to a date', () => {
    // The second date is an amount of one month. 31 January becomes 31 February, two days past
    // that month's 29, hence 2 March.
    expect(String(TimeUtils.add(date(2024, 1, 31), date(0, 1, 0)))).toBe('20240302');
    expect(String(TimeUtils.add(date(2024, 1, 31), time(0, 0, 0, 1)))).toBe('20240131T010000');
  });
});

// Berlin is one hour ahead of UTC in winter and two in summer, so 01:00 in July falls on the
// previous UTC day. 02:30 on 31 March 2024 doesn't exist there: it is read as 03:30 summer time,
// which is 01:30 UTC.
test.each([
  ['in winter', [2024, 1, 15, 10], 'Europe/Berlin', '20240115T090000'],
  ['in summer', [2024, 7, 15, 1], 'Europe/Berlin', '20240714T230000'],
  ['in a DST gap, which the host moves forward', [2024, 3, 31, 2, 30], 'Europe/Berlin', '20240331T013000'],
  ['in UTC already', [2024, 7, 15, 1], 'Etc/UTC', '20240715T010000'],
  ['without a zone', [2024, 7, 15, 1], null, '20240715T010000'],
] as [string, Fields, string | null, string][])('toUtc converts a time %s', (_, local, zone, utc) => {
  expect(String(TimeUtils.toUtc(time(...local), zone))).toBe(utc);
});

test('fromUtc converts to local time, and all-day dates are never converted', () => {
  expect(String(TimeUtils.fromUtc(time(2024, 7, 14, 20), 'Asia/Shanghai'))).toBe('20240715T040000');
  const day: DateValue = date(2024, 7, 14);
  expect([TimeUtils.toUtc(day, 'Asia/Shanghai'), TimeUtils.fromUtc(day, 'Asia/Shanghai')]).toEqual([day, day]);
});

test('Predicates.and simplifies constant predicates', () => {
  const odd = { apply: (value: number) => value % 2 === 1 };
  const both = Predicates.and([Predicates.alwaysTrue(), odd, { apply: (value: number) => value > 2 }]);
  expect([1, 3, 4].filter((value) => both.apply(value))).toEqual([3]);
  // toBe checks for the shared constants themselves: a true operand is dropped, and one false
  // operand settles the result.
  expect(Predicates.and([Predicates.alwaysTrue()])).toBe(Predicates.ALWAYS_TRUE);
  expect(Predicates.and([odd, Predicates.alwaysFalse()])).toBe(Predicates.ALWAYS_FALSE);
});
