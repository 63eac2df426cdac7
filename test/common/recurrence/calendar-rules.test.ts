/*
 * Compares non-Gregorian rules with two sources: month lists built from the platform's own
 * calendars, and fixed tables for leap months, short months, intervals and limits. Most cases go
 * through nextDates, which asks the generator for the dates after a start at 09:30 in Auckland.
 * The log is redirected into errors before each test, because a rule that fails returns an empty
 * or shorter list instead of throwing.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { RecurrenceGenerator } from '#recurrence/index.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { at, dateText, dayText } from './dates.ts';

const ZONE = 'Pacific/Auckland';
const DAY_MS = 86_400_000;
let errors: string[];

beforeEach(() => {
  // The task's zone is almost a day ahead of the user's, so reading a date in the wrong zone fails the test.
  installHost({ timeZone: 'Pacific/Honolulu', now: Date.UTC(2024, 0, 31) });
  errors = [];
  Log.logArray = [{ log: (line) => errors.push(line), sendErrorToServer() {} }];
});

const generator = () => RecurrenceGenerator.getInstance();
/**
 * The start itself is not among the results, and limit is the number of dates wanted.
 */
const nextDates = (rule: string, start: string, limit: number) =>
  generator().occurrenceDatesOfRRule1(rule, at(`${start} 09:30`, ZONE), [], '0', null, limit, ZONE);

/**
 * The days are consecutive ISO dates, so index 0 is the first day of the month, 13 its 14th day
 * and -1 its last, whatever its length.
 */
interface Month {
  name: string;
  days: string[];
}

/** The complete months of 2019 to 2026 in one of the platform's calendars. */
function platformMonths(calendar: string): Month[] {
  // UTC matches the midnight steps of the loop below. In another zone a step could be formatted as
  // the day before.
  const format = new Intl.DateTimeFormat('en', { calendar, timeZone: 'UTC', month: 'numeric', day: 'numeric' });
  const months: Month[] = [];
  for (let time = Date.UTC(2019, 0, 1); time < Date.UTC(2027, 0, 1); time += DAY_MS) {
    const parts = Object.fromEntries(format.formatToParts(time).map(({ type, value }) => [type, value]));
    if (parts.day === '1') months.push({ name: String(parts.month), days: [] });
    // Until the first day numbered 1 there is no month to add to, so the tail of the month that
    // was running on 2019-01-01 is left out.
    months.at(-1)?.days.push(new Date(time).toISOString().slice(0, 10));
  }
  // The last month may be cut off at the end of 2026, and its final entry would then not be its
  // last day.
  return months.slice(0, -1);
}

describe.each([
  // Each row's month either has a leap month in some of these years or varies in length.
  ['LUNAR', 'chinese', 2, ['2', '2bis']],
  ['KOREAN', 'dangi', 4, ['4', '4bis']],
  ['HEBCAL', 'hebrew', 6, ['Adar', 'Adar I', 'Adar II']],
  ['HIJRI', 'islamic-civil', 12, ['12']],
  ['KUWAITI', 'islamic-tbla', 12, ['12']],
  ['SAUDI', 'islamic-umalqura', 9, ['9']],
  ['PERSIAN', 'persian', 12, ['12']],
  ['SHAKA', 'indian', 1, ['1']],
])("%s rules agree with the platform's %s calendar", (name, calendar, monthNumber, monthNames) => {
  const months = platformMonths(calendar);
  const yearly = months.filter((month) => monthNames.includes(month.name));

  // Each case gives the months in which the rule is due and the index of the day within them. With
  // INTERVAL=7 these are the months at indexes 0, 7, 14 and so on, leap months included in the
  // count.
  test.each([
    ['FREQ=MONTHLY', months, 13],
    ['FREQ=MONTHLY;BYMONTHDAY=-1', months, -1],
    ['FREQ=MONTHLY;INTERVAL=7;BYMONTHDAY=1', months.filter((_, index) => index % 7 === 0), 0],
    ['FREQ=YEARLY', yearly, 13],
    [`FREQ=YEARLY;BYMONTH=${monthNumber};BYMONTHDAY=-1`, yearly, -1],
  ])('%s', (rule, dueMonths, dayIndex) => {
    // The first due day serves as the start and the others are the expected dates, so the start
    // must itself match the rule.
    const [start = '', ...rest] = dueMonths.map(({ days }) => days.at(dayIndex));
    // Without this, a month name that the platform spells differently could leave almost nothing
    // to compare.
    expect(rest.length).toBeGreaterThan(5);
    const dates = nextDates(`${name}:${rule}`, start, rest.length);
    expect(dates.map(dateText)).toEqual(rest.map((day) => `${day} 09:30`));
    expect(errors).toEqual([]);
  });
});

// The last column also sets how many dates are requested. The calendars treat short months
// differently: from 2024-02-09, a LUNAR rule with BYMONTHDAY=30 gives 03-09, the last day of a
// 29-day month, while one that only starts on day 30 waits until 04-08. PERSIAN does the reverse:
// BYMONTHDAY=30 passes over a 29-day Esfand, and a start on day 30 moves to day 29.
test.each([
  // Tết came a day before the Chinese New Year in 2007 and 2030, and a month before it in 1985.
  ['Tết', 'VIETNAM:FREQ=YEARLY', '2006-01-29', '2007-02-17 2008-02-07'],
  ['Tết', 'VIETNAM:FREQ=YEARLY;INTERVAL=45;BYMONTH=1;BYMONTHDAY=1', '1985-01-21', '2030-02-02'],
  ['a leap month', 'VIETNAM:FREQ=MONTHLY', '2023-02-20', '2023-03-22 2023-04-20'],
  ['a start in a leap month', 'VIETNAM:FREQ=YEARLY', '2023-03-22', '2024-03-10'],
  ['a start in a leap month', 'LUNAR:FREQ=YEARLY', '2023-03-22', '2024-03-10'],
  ['a later day of that leap month', 'LUNAR:FREQ=YEARLY;BYMONTHDAY=10;BYMONTH=2', '2023-03-22', '2023-03-31'],
  ['a later month of the year', 'LUNAR:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15', '2024-04-10', '2024-09-17 2025-10-06'],
  ['an earlier month', 'LUNAR:FREQ=YEARLY;INTERVAL=3;BYMONTH=8;BYMONTHDAY=15', '2024-10-03', '2027-09-15'],
  // These fall twice in one Gregorian year and not at all in another.
  ['Laba', 'LUNAR:FREQ=YEARLY', '2021-01-20', '2022-01-10 2022-12-30 2024-01-18'],
  ['the Islamic New Year', 'HIJRI:FREQ=YEARLY', '2007-01-20', '2008-01-10 2008-12-29 2009-12-18'],
  ['day 30 means the last day', 'LUNAR:FREQ=YEARLY;BYMONTH=12;BYMONTHDAY=30', '2024-02-09', '2025-01-28 2026-02-16'],
  ['day 30 means the last day', 'LUNAR:FREQ=MONTHLY;BYMONTHDAY=30', '2024-02-09', '2024-03-09 2024-04-08'],
  ['day 30 means the last day', 'KOREAN:FREQ=MONTHLY;BYMONTHDAY=30', '2024-02-09', '2024-03-09 2024-04-08'],
  ['day 30 means the last day', 'HEBCAL:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=30', '2023-10-01', '2023-11-13 2024-12-01'],
  ['day 31 means the last day', 'PERSIAN:FREQ=MONTHLY;BYMONTHDAY=31', '2024-02-19', '2024-03-19 2024-04-19'],
  ['a start on day 30 skips short months', 'LUNAR:FREQ=MONTHLY', '2024-02-09', '2024-04-08 2024-07-05'],
  ['a start on day 30 is clamped', 'PERSIAN:FREQ=MONTHLY', '2024-02-19', '2024-03-19'],
  ['day 30 skips Esfand', 'PERSIAN:FREQ=MONTHLY;BYMONTHDAY=30', '2024-02-19', '2024-04-18'],
  ["the start's month is skipped", 'LUNAR:FREQ=MONTHLY;BYMONTHDAY=20', '2024-02-14', '2024-03-29'],
  ["the start's month is included", 'KOREAN:FREQ=MONTHLY;BYMONTHDAY=20', '2024-02-14', '2024-02-29'],
  ['the interval counts from BYMONTH', 'PERSIAN:FREQ=MONTHLY;INTERVAL=3;BYMONTH=2', '2024-06-21', '2024-07-22'],
  ['the interval counts from BYMONTH', 'HIJRI:FREQ=MONTHLY;INTERVAL=2;BYMONTH=3', '2023-12-14', '2024-01-12'],
  ['Elul is month 13', 'HEBCAL:FREQ=YEARLY;BYMONTH=13', '2024-10-03', '2025-08-25'],
  ['an invalid month is ignored', 'LUNAR:FREQ=YEARLY;BYMONTH=13', '2024-02-10', '2025-01-29'],
  ['an invalid month is ignored', 'HEBCAL:FREQ=YEARLY;BYMONTH=-3', '2024-10-03', '2025-09-23'],
  [
    'BY parts with several values are ignored',
    'LUNAR:FREQ=YEARLY;BYMONTH=3,9;BYMONTHDAY=5,20',
    '2024-02-10',
    '2025-01-29',
  ],
  ['weekly counts as yearly', 'SHAKA:FREQ=WEEKLY', '2024-03-21', '2025-03-22'],
  ['the longest interval', 'SHAKA:FREQ=MONTHLY;INTERVAL=12000', '2024-03-21', '3024-03-21'],
])('%s: %s from %s gives %s', (_, rule, start, expected) => {
  expect(nextDates(rule, start, expected.split(' ').length).map(dayText).join(' ')).toBe(expected);
  expect(errors).toEqual([]);
});

// A null message means that the series ends without a log line. That holds for 12001 months, one
// more than the longest interval in the table above, but other rules without a date do log an
// error.
test.each([
  ['LUNAR:FREQ=YEARLY', '2099-06-01', null],
  ['LUNAR:FREQ=MONTHLY', '2100-01-20', null],
  ['SHAKA:FREQ=MONTHLY;INTERVAL=12001', '2024-01-01', null],
  ['HEBCAL:FREQ=YEARLY;INTERVAL=1001', '2024-01-01', null],
  ['LUNAR:FREQ=MONTHLY;BYMONTHDAY=-5', '2024-01-01', '[LunarIterator] getNextLunarDateRepeatMonthly'],
  ['KOREAN:FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=31', '2024-01-01', '[KoreanIterator] 年重复：尝试了 100 个周期'],
  ['VIETNAM:FREQ=MONTHLY;BYMONTHDAY=31', '2024-01-01', 'getNextVietnamDateRepeatMonthly: 达到最大迭代次数'],
  ['KOREAN:FREQ=MONTHLY;INTERVAL=12000', '2040-01-01', 'getNextKoreanDateRepeatMonthly 发生错误'],
  ['SAUDI:FREQ=YEARLY;INTERVAL=60', '2024-01-01', 'getNextHijriDate 发生错误 (islamic-umalqura)'],
])('%s from %s has no date and logs %s', (rule, start, message) => {
  expect(nextDates(rule, start, 1)).toEqual([]);
  expect(errors).toEqual(message ? [expect.stringContaining(message)] : []);
});

test.each([
  [true, '2023-02-20 2023-03-22 2024-03-10'],
  [false, '2023-02-20 2024-03-10'],
])('with isLunarLeapMonthRepeat %s, a yearly lunar rule gives %s', (flag, expected) => {
  // The window begins on the start date, yet 2022-03-03 is not returned. The flag decides on
  // 2023-03-22, which is day 1 of the leap second month.
  const [start, end] = [at('2022-03-03', ZONE), at('2024-12-31', ZONE)];
  const dates = generator().occurrenceDatesOfRRule('LUNAR:FREQ=YEARLY', start, '0', [], start, end, ZONE, flag);
  expect(dates.map(dayText).join(' ')).toBe(expected);
});
