/*
 * Checks festival rules in two ways: by asking a rule for its date in a year, and by expanding its
 * recurrence string over one year. The installed host fixes the zone and the current day, which
 * matters because some festivals are searched from today and not from the year argument. Expected
 * dates are yyyymmdd integers that become midnight values for the comparison.
 */
import { beforeEach, expect, test } from 'vitest';
import { HolidayRRule, HolidayRRules } from '#holiday/index.ts';
import { RecurrenceGenerator } from '#recurrence/index.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const festivals = () => [...HolidayRRules.getTraditionalHolidays(), ...HolidayRRules.getModernHolidays()];
const festival = (name: string) => festivals().find(({ key }) => key === `countdown_${name}`) as HolidayRRule;
/**
 * 20240209 splits into year 2024, month 2 - 1 = 1, because months count from zero, and day 9.
 */
const midnightOn = (date: number) =>
  CalendarWrapperUtils.getInstance(Math.trunc(date / 10000), (Math.trunc(date / 100) % 100) - 1, date % 100);
/**
 * Noon UTC falls on the given day in the zones used here, for example 20:00 in Shanghai and 05:00
 * in Los Angeles in May.
 */
const setToday = (date: string, timeZone = 'Asia/Shanghai') =>
  installHost({ timeZone, now: Date.parse(`${date}T12:00Z`) });

beforeEach(() => setToday('2024-01-01'));

// For a lunar festival the argument is the lunar year, so chuxi of 2023 falls in February 2024.
// The year 2200 falls back to the last chuxi that can be computed.
test.each([
  ['chuxi', 2023, 20240209],
  ['chuxi', 2024, 20250128],
  ['chuxi', 2025, 20260216],
  ['chuxi', 2200, 21000208],
  ['zhongqiu', 2024, 20240917],
  ['zhongqiu', 2027, 20270915],
  ['valentine_day', 1999, 19990214],
])('%s of %i is on %i', (name, year, date) => {
  expect(festival(name).getDateByYear(year)).toEqual(midnightOn(date));
});

// Today itself still counts: on 5 April 2026 qingming is that same day, and one day later it is
// the one of 2027.
test.each([
  ['qingming', '2026-04-05', 'Asia/Shanghai', 20260405],
  ['qingming', '2026-04-06', 'Asia/Shanghai', 20270405],
  ['mother_day', '2024-05-12', 'America/Los_Angeles', 20240512],
  ['mother_day', '2024-05-13', 'America/Los_Angeles', 20250511],
  // Santiago has a DST gap at midnight on 8 September 2024. That is today in the first row, and the series' start (two
  // days before today) in the second.
  ['thanksgiving', '2024-09-08', 'America/Santiago', 20241128],
  ['thanksgiving', '2024-09-10', 'America/Santiago', 20241128],
])('the next %s from %s in %s is on %i; the year argument is ignored', (name, today, zone, date) => {
  setToday(today, zone);
  expect(festival(name).getDateByYear(2000)).toEqual(midnightOn(date));
});

test("each festival's rule gives the same date as getDateByYear", () => {
  // The lunar year 2024 begins on 10 February and has no leap month.
  for (const entry of festivals()) {
    // A lunar rule needs the span of the lunar year. The Gregorian year 2024 would catch the chuxi
    // of 9 February, which belongs to lunar 2023.
    const [begin, end] = entry.isLunar ? [20240210, 20250128] : [20240101, 20241231];
    const dates = RecurrenceGenerator.getInstance().occurrenceDatesOfRRule(
      entry.rrule,
      midnightOn(begin),
      midnightOn(end),
    );
    expect(dates, entry.key).toEqual([entry.getDateByYear(2024)]);
  }
  // Counting distinct keys rules out an empty list, with which the loop above would pass
  // unnoticed.
  expect(new Set(festivals().map(({ key }) => key)).size).toBe(27);
});

test('Qingming is listed from 2024 to 2099', () => {
  const onTheFifth = [2026, 2027, 2030, 2031, 2034, 2035, 2038, 2039, 2043, 2047, 2051, 2055, 2059, 2063, 2067, 2071];
  const dates = Array.from({ length: 76 }, (_, i) => `${2024 + i}040${onTheFifth.includes(2024 + i) ? 5 : 4}`);
  expect(festival('qingming').rrule).toBe(`ERULE:NAME=CUSTOM;BYDATE=${dates.join(',')}`);
});

test('a Gregorian day is clamped to its month, and a date that cannot be found throws', () => {
  // 231 stands for month 2, day 31, which becomes 29 February in 2024.
  expect(new HolidayRRule('key', 231, '').getDateByYear(2024).dateInt).toBe(20240229);
  expect(() => festival('chuxi').getDateByYear(1899)).toThrow('计算超出支持的年份范围');
  // The last listed qingming is 4 April 2099, so a search from the day after finds nothing.
  setToday('2099-04-05');
  expect(() => festival('qingming').getDateByYear(2099)).toThrow('no further date');
});
