/*
 * Checks IndianCalendar from two sides: day by day against the platform's Intl formatter, and with
 * fixed dates for setting elements, adding and measuring units, and building dates from parsed
 * values. Its years run 78 behind the Gregorian ones from the new year in March on. Years such as
 * 1946, which starts in March 2024, have a 31st day in month 1; 1945 does not. The second block
 * uses Indian dates to try CommonElements and the operators of elements. The tables call the
 * factory while tests are being collected, so an error thrown there stops the whole file.
 */
import { describe, expect, test } from 'vitest';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { IndianMonth } from '#chrono/calendar/IndianMonth.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import type { ChronoEntity } from '#chrono/engine/ChronoEntity.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { StdOperator } from '#chrono/engine/StdOperator.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { YEARS, MONTHS, WEEKS, DAYS } = IndianCalendar.Unit;
const { YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_WEEK, WEEKDAY_IN_MONTH } = IndianCalendar;
const { of } = IndianCalendar;

describe('the Indian calendar', () => {
  test('matches Intl on every day of six centuries', () => {
    // UTC is needed because the values formatted below are midnights at UTC, which a zone west of
    // it would show as the day before. The nu-latn part keeps the digits in the form that toString
    // prints.
    const format = new Intl.DateTimeFormat('en-u-ca-indian-nu-latn', {
      timeZone: 'UTC',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
    });
    const first = PlainDate.of(1700, 1, 1).get(EpochDays.UNIX);
    const last = PlainDate.of(2300, 1, 1).get(EpochDays.UNIX);
    for (let day = first; day < last; day++) {
      const parts = Object.fromEntries(format.formatToParts(day * 86_400_000).map(({ type, value }) => [type, value]));
      const expected = `Saka-${parts.year}-${parts.month?.padStart(2, '0')}-${parts.day?.padStart(2, '0')}`;
      const date = PlainDate.of(day, EpochDays.UNIX);
      const indian = date.transform(IndianCalendar);
      // The if skips the matcher for days that agree, since the loop runs about 219,000 times. The
      // second argument of expect adds the Gregorian date to the failure message.
      if (indian.toString() !== expected) expect(indian.toString(), date.toString()).toBe(expected);
      if (!indian.transform(PlainDate).equals(date)) expect(indian.transform(PlainDate)).toEqual(date);
    }
  });

  test('covers the range from its year 1 to PlainDate.MAX', () => {
    expect(PlainDate.of(79, 3, 22).transform(IndianCalendar).toString()).toBe('Saka-0001-01-01');
    expect(PlainDate.MAX.transform(IndianCalendar).toString()).toBe('Saka-999999921-10-10');
    // The loop starts on the first supported day, counted from 1972-01-01; the day before it is
    // refused below. The stride gives 10,001 samples, the last of them 701,064 days short of
    // PlainDate.MAX, so the upper end is covered by the assertion above and not by this loop.
    for (let day = -691_323; day <= 365_241_779_741; day += 36_524_177) {
      const date = PlainDate.of(day, EpochDays.UTC);
      expect(date.transform(IndianCalendar).transform(PlainDate).equals(date)).toBe(true);
    }
    expect(() => PlainDate.of(79, 3, 21).transform(IndianCalendar)).toThrow(
      'Cannot transform <-691324> to: IndianCalendar',
    );
    // PlainDate.MAX is day 10 of month 10, so month 11 would begin in the Gregorian year
    // 1,000,000,000. The last year is cut off there: 30 days of month 1, five months of 31, three
    // of 30 and 10 more days make its maximum of 285.
    expect(() => of(999_999_921, 11, 1)).toThrow('Invalid Indian date: year=999999921, month=11, day=1');
    expect(of(999_999_921, 10, 1).getMaximum(DAY_OF_YEAR)).toBe(285);
    expect(() => of(999_999_921, 1, 1).with(MONTH_OF_YEAR, IndianMonth.MAGHA)).toThrow('Out of bounds');
  });

  // Setting a year or month keeps the day if it exists there and otherwise takes the last one: day
  // 31 becomes 30 in month 1 of 1947 and in month 7. The week starts on Sunday, so from Monday
  // 1944-07-04, Saturday lies five days ahead but Sunday one day back. Setting WEEKDAY_IN_MONTH to
  // 4 keeps the Monday and moves from day 4 to day 25.
  test.each([
    [of(1946, 1, 31), YEAR_OF_ERA, 1947, 'Saka-1947-01-30'],
    [of(1946, 1, 31), MONTH_OF_YEAR, IndianMonth.ASHWIN, 'Saka-1946-07-30'],
    [of(1946, 5, 5), DAY_OF_YEAR, 32, 'Saka-1946-02-01'],
    [of(1944, 7, 4), DAY_OF_WEEK, Weekday.SATURDAY, 'Saka-1944-07-09'],
    [of(1944, 7, 4), DAY_OF_WEEK, Weekday.SUNDAY, 'Saka-1944-07-03'],
    [of(1944, 7, 4), WEEKDAY_IN_MONTH, 4, 'Saka-1944-07-25'],
    [of(1944, 7, 4), EpochDays.UTC, 0, 'Saka-1893-10-11'],
  ])('on %s, sets %s', (date, element, value, expected) => {
    expect(date.with<unknown>(element, value).toString()).toBe(expected);
    expect(date.with<unknown>(element, value).get<unknown>(element)).toBe(value);
  });

  // The day is cut to the length of the target month: 18 months after 1946-01-31 is month 7 of
  // 1947, which has 30 days. In the last row the year times 12 is about 4.8 billion, so a month
  // count kept in 32 bits would overflow.
  test.each([
    [of(1946, 1, 31), 1, YEARS, 'Saka-1947-01-30'],
    [of(1946, 1, 31), 18, MONTHS, 'Saka-1947-07-30'],
    [of(1945, 12, 30), 1, DAYS, 'Saka-1946-01-01'],
    [of(1946, 1, 1), -1, WEEKS, 'Saka-1945-12-24'],
    [of(400_000_000, 12, 1), 1, MONTHS, 'Saka-400000001-01-01'],
  ])('adds to %s: %i %s', (date, amount, unit, expected) => {
    expect(date.plus(amount, unit).toString()).toBe(expected);
  });

  test.each([
    [of(1946, 1, 31), of(1946, 2, 30), MONTHS, 0],
    [of(1946, 1, 31), of(1946, 2, 31), MONTHS, 1],
    [of(1945, 12, 30), of(1946, 12, 29), YEARS, 0],
    [of(1946, 1, 1), of(1945, 1, 1), YEARS, -1],
    [of(1946, 1, 1), of(1946, 1, 14), WEEKS, 1],
  ])('measures from %s to %s in %s', (start, end, unit, amount) => {
    expect(start.until(end, unit)).toBe(amount);
  });

  test('rejects invalid and out-of-range dates', () => {
    expect(() => of(1945, 1, 31)).toThrow('Invalid Indian date: year=1945, month=1, day=31');
    expect(() => of(1945, 7, 1).with(DAY_OF_MONTH, 31)).toThrow('Out of range: 31');
    expect(() => of(1945, 7, 1).with(MONTH_OF_YEAR, null)).toThrow('Missing month.');
    // Both calls leave the range at its lower end, but month arithmetic reports the time axis,
    // while a step in CalendarDays reports the day number, here the one just before the first day.
    expect(() => of(1, 1, 1).minus(1, MONTHS)).toThrow('Result beyond boundaries of time axis.');
    expect(() => of(1, 1, 1).minus(CalendarDays.ONE)).toThrow('Out of range: -691324');
    expect(() => of(1, 1, 1).compareTo(PlainDate.of(2024, 1, 1) as never)).toThrow('use instance of EpochDays');
  });

  test.each([
    [[YEAR_OF_ERA, 1945, MONTH_OF_YEAR, IndianMonth.PHALGUNA, DAY_OF_MONTH, 30], 'Saka-1945-12-30'],
    [[YEAR_OF_ERA, 1945, MONTH_OF_YEAR, IndianMonth.CHAITRA, DAY_OF_MONTH, 31], 'Invalid Indian date.'],
    [[YEAR_OF_ERA, 1946, DAY_OF_YEAR, 366], 'Saka-1946-12-30'],
    [[YEAR_OF_ERA, 1945, DAY_OF_YEAR, 366], 'Invalid Indian date.'],
    [[YEAR_OF_ERA, 1945, DAY_OF_YEAR, 0], 'Invalid Indian date.'],
    [[YEAR_OF_ERA, 0, DAY_OF_YEAR, 1], 'Invalid Indian date.'],
    [[YEAR_OF_ERA, 1945], undefined],
    [[DAY_OF_YEAR, 1], 'Missing Indian year.'],
  ])('builds dates from parsed values (%#)', (values, expected) => {
    // Turns the flat list into pairs: an even position takes the next item along and an odd one
    // yields nothing. The extra brackets are needed because flatMap removes one level of nesting.
    const parsed = new Parsed(...values.flatMap((value, i) => (i % 2 ? [] : [[value, values[i + 1]] as never])));
    const date = IndianCalendar.axis().createFrom(parsed, noSettings, false);
    // Rejected values give no date instead of throwing, and the reason is then read from parsed.
    // An expected undefined means neither a date nor a message.
    expect(date?.toString() ?? parsed.message).toBe(expected);
  });
});

describe('the elements shared by all calendars', () => {
  const wednesday = of(1946, 7, 10); // 2 October 2024, in a 30-day month that starts on a Monday.

  test('return the Gregorian year in which the calendar year starts', () => {
    const date = PlainDate.of(2024, 3, 1).transform(IndianCalendar);
    // 1 March 2024 comes before the new year of 21 March, so the date lies in Saka 1945, and 1945
    // + 78 = 2023. Setting the value it already has returns the same object; another value throws.
    expect(date.get(CommonElements.RELATED_GREGORIAN_YEAR)).toBe(2023);
    expect(date.with(CommonElements.RELATED_GREGORIAN_YEAR, 2023)).toBe(date);
    expect(() => date.with(CommonElements.RELATED_GREGORIAN_YEAR, 2024)).toThrow('read-only');
  });

  test('find the first, second and last occurrence of a weekday', () => {
    expect(wednesday.dayOfWeek).toBe(Weekday.WEDNESDAY);
    // With day 1 on a Monday, Fridays fall on 5, 12, 19 and 26, while Mondays occur a fifth time
    // on 29. Wednesdays end on the 24th, so a fifth one is refused instead of running into the
    // next month.
    expect(wednesday.with(WEEKDAY_IN_MONTH.setToLast(Weekday.FRIDAY)).dayOfMonth).toBe(26);
    expect(wednesday.with(WEEKDAY_IN_MONTH.setToLast(Weekday.MONDAY)).dayOfMonth).toBe(29);
    expect(wednesday.with(WEEKDAY_IN_MONTH.setTo(2, Weekday.FRIDAY)).dayOfMonth).toBe(12);
    expect(wednesday.with(WEEKDAY_IN_MONTH.setToFirst(Weekday.MONDAY)).dayOfMonth).toBe(1);
    expect(of(1946, 7, 30).get(WEEKDAY_IN_MONTH)).toBe(5);
    expect(() => wednesday.with(WEEKDAY_IN_MONTH, 5)).toThrow('Invalid value: 5');
  });

  // The numbers are the day, weekOfMonth and boundedWeekOfMonth. Days 1 to 3 are Friday to Sunday,
  // fewer than the four days an ISO week needs, so day 3 belongs to week 5 of the previous month,
  // or to week 0 when bounded. If weeks start on Sunday and one day suffices, days 1 and 2 form
  // week 1 and day 3 opens week 2.
  test.each([
    [Weekmodel.ISO, 3, 5, 0],
    [Weekmodel.ISO, 4, 1, 1],
    [Weekmodel.ISO, 30, 4, 4],
    [Weekmodel.of(Weekday.SUNDAY, 1), 2, 1, 1],
    [Weekmodel.of(Weekday.SUNDAY, 1), 3, 2, 2],
    [Weekmodel.of(Weekday.SUNDAY, 1), 30, 5, 5],
  ])('number weeks by %s', (model, day, week, bounded) => {
    // A 30-day month that starts on a Friday.
    const date = of(1945, 8, day).with(EpochDays.UTC, startOfFridayMonth() + day - 1);
    expect(date.dayOfMonth).toBe(day);
    expect(date.get(CommonElements.weekOfMonth(IndianCalendar.axis(), model))).toBe(week);
    expect(date.get(CommonElements.boundedWeekOfMonth(IndianCalendar.axis(), model))).toBe(bounded);
  });

  test('support increment, decrement, maximum, floor and ceiling', () => {
    const end = of(1945, 7, 30);
    const changed = [
      DAY_OF_MONTH.incremented(),
      YEAR_OF_ERA.decremented(),
      MONTH_OF_YEAR.maximized(),
      WEEKDAY_IN_MONTH.incremented(),
      YEAR_OF_ERA.atFloor(),
      MONTH_OF_YEAR.atCeiling(),
    ].map((operator) => end.with(operator).toString());
    // From the last day of month 7, incrementing the day runs on into month 8, and incrementing
    // the weekday in month adds seven days. Floor and ceiling also reset the smaller fields, so
    // the floor of the year is its first day.
    expect(changed).toEqual([
      'Saka-1945-08-01',
      'Saka-1944-07-30',
      'Saka-1945-12-30',
      'Saka-1945-08-07',
      'Saka-1945-01-01',
      'Saka-1945-07-30',
    ]);
    expect(() => end.with(StdOperator.newValue(5 as never, MONTH_OF_YEAR))).toThrow('cannot be cast to IndianMonth');
  });

  test('report the calendar type of their names', () => {
    const attributes = { ...noSettings, get: () => 'indian' as never };
    const types = [MONTH_OF_YEAR, DAY_OF_WEEK].map((element) => element.getCalendarType(attributes));
    expect(types).toEqual(['indian', 'iso8601']);
    expect(MONTH_OF_YEAR.getCalendarType(noSettings)).toBe('StdEnumDateElement');
  });

  test('are equal only within a calendar, and unsupported on other types', () => {
    const again = CommonElements.weekOfYear(IndianCalendar.axis(), Weekmodel.ISO);
    expect(again.id).toBe(CommonElements.weekOfYear(IndianCalendar.axis(), Weekmodel.ISO).id);
    expect(DAY_OF_MONTH.equals(PlainDate.DAY_OF_MONTH)).toBe(false);
    const foreign: ChronoEntity<PlainDate> = PlainDate.of(2024, 1, 1);
    expect(foreign.contains(DAY_OF_MONTH)).toBe(false);
    expect(foreign.isValid(DAY_OF_MONTH, 1)).toBe(false);
    expect(foreign.getInt(DAY_OF_MONTH)).toBe(-(2 ** 31));
    expect(() => foreign.get(DAY_OF_MONTH)).toThrow(
      'Cannot find any rule for chronological element "DAY_OF_MONTH" in: class PlainDate',
    );
    expect(() => PlainDate.of(2024, 1, 1).plus(1, YEARS)).toThrow(
      'Cannot find any rule for chronological unit "YEARS" in: class PlainDate',
    );
  });
});

/** Returns the first day of a Kartika (a 30-day month) that starts on a Friday. */
function startOfFridayMonth(): number {
  // Month 8 starts on 23 October in common and leap years alike, so its first weekday moves on by
  // one or two days a year: from Monday in 1945 over Wednesday and Thursday to Friday in 1948,
  // where the loop ends.
  let month = of(1945, 8, 1);
  while (month.dayOfWeek !== Weekday.FRIDAY) month = month.plus(1, YEARS);
  return month.getDaysSinceEpochUTC();
}
