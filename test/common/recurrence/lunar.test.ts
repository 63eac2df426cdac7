/*
 * Checks the Chinese lunar calendar: conversion in both directions, searches for a lunar date,
 * differences, display texts and the solar terms. Gregorian dates enter as yyyymmdd integers and
 * lunar results are reduced to year, month and day, with a leap month written as a negative
 * number. The lunar functions read their dates from calendar values, so the installed host has a
 * distant zone and an uneven time of day that would show in a result if either leaked in.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { Lunar, LunarUtil, SolarTerms } from '#recurrence/lunar/index.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { LunarDateYMD } from '#time/index.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const on = (date: number) => LunarDateYMD.parseDateInt(date).toCalendar();
const lunarOn = (date: number) => new Lunar(on(date));
/**
 * The sign is the same encoding that lunarToSolar and the searches take: the first day of the leap
 * second month of 2023 is [2023, -2, 1].
 */
const signed = ({ year, month, day, isLeap }: Lunar) => [year, isLeap ? -month : month, day] as const;
/**
 * The host clock has nonzero minutes, seconds and milliseconds, so a time taken from the clock and
 * not cleared would differ from the expected zeros.
 */
const timeOf = ({ hour, minute, second, milliSecond }: OVCalendar) => [hour, minute, second, milliSecond];

// A zone far from China and with DST. Neither should affect the results.
beforeEach(() => installHost({ timeZone: 'America/Los_Angeles', now: Date.UTC(2024, 0, 31, 4, 5, 6, 789) }));

describe('conversion', () => {
  test.each([
    [19000131, [1900, 1, 1]],
    [20230321, [2023, 2, 30]],
    [20230322, [2023, -2, 1]],
    [20240101, [2023, 11, 20]],
    [20240209, [2023, 12, 30]],
    [20240210, [2024, 1, 1]],
    [20250725, [2025, -6, 1]],
    [20270915, [2027, 8, 15]],
    [20331222, [2033, -11, 1]],
    [20340120, [2033, 12, 1]],
    [21000208, [2099, 12, 30]],
  ] as const)('%i is the lunar date %j', (date, [year, month, day]) => {
    const lunar = lunarOn(date);
    expect(signed(lunar)).toEqual([year, month, day]);
    // The two ways back take a leap month differently: lunarToSolar as a negative month,
    // lunar2Solar as plain digits with a separate flag.
    for (const back of [
      LunarUtil.lunarToSolar(year, month, day),
      LunarUtil.lunar2Solar(lunar.toyyyyMMdd(), month < 0),
    ]) {
      expect(back.dateInt).toBe(date);
      expect(timeOf(back)).toEqual([0, 0, 0, 0]);
    }
  });

  test('every month begins on the day after the previous one ends', () => {
    // 31 January 1900 is the first day of the lunar year 1900. The count is not reset at the end
    // of a month: it grows through two centuries and relies on the constructor carrying a large
    // day into later months.
    let day = 31;
    for (let year = 1900; year <= 2099; year++) {
      for (const month of LunarUtil.getLunarMonths(year)) {
        const length = LunarUtil.getLunarMonthDays(year, month);
        // Checking the first and the last day of a month exposes a gap or an overlap between
        // neighbours. A leap month arrives from getLunarMonths as a negative number, so it
        // compares directly.
        expect(signed(new Lunar(1900, 0, day))).toEqual([year, month, 1]);
        expect(signed(new Lunar(1900, 0, day + length - 1))).toEqual([year, month, length]);
        day += length;
      }
    }
  });

  test('reads the fields of a value, or its instant when a zone is given', () => {
    // 20:00 on 9 February in Los Angeles is noon on 10 February in Shanghai, the first day of the
    // lunar year 2024. Without a zone the fields count as they stand, which gives the day before.
    const evening = CalendarWrapperUtils.getInstance(2024, 1, 9, 20);
    expect(signed(LunarUtil.solar2Lunar(evening))).toEqual([2023, 12, 30]);
    expect(signed(LunarUtil.solar2Lunar(evening, 'Asia/Shanghai'))).toEqual([2024, 1, 1]);
    // The conversion to another zone must leave its argument unchanged.
    expect(evening.dateInt).toBe(20240209);
  });

  test.each([19000130, 21010129])('%i is outside the table and has no lunar date', (date) => {
    // The constructor does not throw for such a date, but gives zeros and empty texts.
    const lunar = lunarOn(date);
    expect([...signed(lunar), lunar.lunarMonth, lunar.getLunarDay()]).toEqual([0, 0, 0, '', '']);
  });

  test('the lenient conversion ignores a wrong leap flag and lets a day overflow into the next month', () => {
    // Lunar 2024 has no leap second month, so the flag is dropped and the date is the first of the
    // ordinary one. The next line reaches the same 10 March because the first month has 29 days
    // and its day 30 spills over.
    expect(LunarUtil.lunar2Solar('20240201', true).dateInt).toBe(20240310);
    expect(LunarUtil.lunar2Solar('20240130', false).dateInt).toBe(20240310);
  });

  test('knows the lengths of ordinary and leap months', () => {
    // The first number is the length of the ordinary month and the second that of its leap month,
    // with 0 if the year has none.
    const lengths = (date: number) => [false, true].map((leap) => lunarOn(date).getMonthDayCount(leap));
    expect(lengths(20230301)).toEqual([30, 29]);
    expect(lengths(20240210)).toEqual([29, 0]);
    expect([LunarUtil.isLeap(2023, 2), LunarUtil.isLeap(2024, 2)]).toEqual([true, false]);
  });

  // The upper limit for a day depends on the function. lunarToSolar knows the year and allows 29
  // days in the first month of 2024, while a search over many years allows 30. A leap first month
  // is a valid request, but the search runs out of years before it finds one.
  test.each([
    ['年份必须在1900-2099之间', () => LunarUtil.getLunarMonths(2100)],
    ['年份必须在1900-2099之间', () => LunarUtil.computeLunarYearMonthDay(on(20240101), on(21000209))],
    ['月份必须在1-12之间', () => LunarUtil.getLunarMonthDays(2024, 13)],
    ['该年没有闰2月', () => LunarUtil.lunarToSolar(2024, -2, 1)],
    ['农历年份必须在1900-2099之间', () => LunarUtil.lunarToSolar(1899, 1, 1)],
    ['农历月份必须在1-12之间', () => LunarUtil.getNextLunarDate(0, 1, 20240101)],
    ['农历日期必须在1-29之间', () => LunarUtil.lunarToSolar(2024, 1, 30)],
    ['农历日期必须在1-30之间', () => LunarUtil.getPreviousLunarDate(1, 31, 2024)],
    ['计算超出支持的年份范围(1900-2099)', () => LunarUtil.getPreviousLunarDate(1, 1, 1899)],
    ['计算超出支持的年份范围(1900-2099)', () => LunarUtil.getNextLunarDate(-1, 1, 20240101)],
  ])('fails with %s', (message, call) => {
    expect(call).toThrow(expect.objectContaining({ name: 'IllegalArgumentException', message }));
  });
});

describe('searches', () => {
  // The twelfth month of lunar 2024 has 29 days, so the latest day 30 is the one that ends lunar
  // 2023, on 9 February 2024.
  test.each([
    [12, 30, 2024, 20240209],
    [-2, 1, 2030, 20230322],
    [12, 30, 2500, 21000208],
  ])('month %i, day %i in or before the year %i is %i', (month, day, year, date) => {
    expect(LunarUtil.getPreviousLunarDate(month, day, year).dateInt).toBe(date);
  });

  // The start date itself is excluded: from 10 February 2024 the next new year is that of 2025.
  // The third row needs the lunar year before the Gregorian one, since 19 January 2025 still
  // belongs to lunar 2024.
  test.each([
    [1, 1, 20240101, 20240210],
    [1, 1, 20240210, 20250129],
    [12, 20, 20250105, 20250119],
    [-6, 1, 20200101, 20250725],
    [1, 1, 18500101, 19000131],
  ])('month %i, day %i after %i is %i', (month, day, after, date) => {
    expect(LunarUtil.getNextLunarDate(month, day, after).dateInt).toBe(date);
  });
});

// The result is years, months and days, whichever date comes first. A leap month counts as a month
// of its own, so the months can reach 12 without making a year. From day 30 of a month to day 29
// of a leap month with 29 days is a full month, because both are last days.
test.each([
  [20240229, 20240229, [0, 0, 0]],
  [20200125, 20240210, [4, 0, 0]],
  [20240229, 20240413, [0, 1, 15]],
  [20230220, 20230322, [0, 1, 0]],
  [20230322, 20240310, [1, 0, 0]],
  [20230321, 20230419, [0, 1, 0]],
  [20230122, 20240209, [0, 12, 29]],
  [20240917, 20251001, [0, 12, 25]],
])('the lunar difference between %i and %i is %j', (from, to, difference) => {
  expect(LunarUtil.computeLunarYearMonthDay(on(from), on(to))).toEqual(difference);
  expect(LunarUtil.computeLunarYearMonthDay(on(to), on(from))).toEqual(difference);
});

describe('festivals and texts', () => {
  // The two texts are chosen separately. On 1 October 2020 the Gregorian festival is the holiday
  // while the lunar one is the day text. 20 January 2021 is both 腊八 and 大寒, and the term wins. 27
  // June 2009 lies in a leap fifth month, which does not repeat the festival.
  test.each([
    [20240210, '春节', '春节'],
    [20240214, '情人节', '初五'],
    [20201001, '国庆节', '中秋节'],
    [20240404, '清明', '清明'],
    [20240419, null, '谷雨'],
    [20240118, '腊八', '腊八'],
    [20210120, '大寒', '大寒'],
    [20240208, null, '廿九'],
    [20240209, '除夕', '除夕'],
    [20250128, '除夕', '除夕'],
    [20090528, '端午节', '端午节'],
    [20090627, null, '初五'],
    [20230405, '清明', '清明'],
    [20240512, '母亲节', '初五'],
    [20240616, '父亲节', '十一'],
    [20241128, '感恩节', '廿八'],
    [19990405, '清明', '清明'],
    [19991222, null, '冬至'],
  ])('%i has the festival %s and the day text %s', (date, festival, text) => {
    const lunar = lunarOn(date);
    // isHoliday stays false until the festival has been looked up. The array below is evaluated
    // from left to right, so its last entry sees the result of that lookup.
    expect(lunar.isHoliday()).toBe(false);
    expect([lunar.holiday, lunar.getLunarDay(), lunar.isHoliday()]).toEqual([festival, text, festival !== null]);
  });

  test('names days, months and years', () => {
    // The methods are handed to map without their class, so they must work without this. Day 31 is
    // out of range and gives an empty text.
    expect([1, 10, 11, 20, 21, 30, 31].map(LunarUtil.getChnDay).join()).toBe('初一,初十,十一,二十,廿一,三十,');
    expect([0, 1, 10, 11, 12, 13].map(LunarUtil.getChnMonth).join()).toBe(',正,十,冬,腊,');
    // The names repeat every 60 years from 1864. For 2024 the distance is 160, which leaves 0 of
    // 10 (甲) and 4 of 12 (辰).
    expect([1864, 1900, 2024].map(LunarUtil.cyclical).join()).toBe('甲子,庚子,甲辰');
    expect(String(lunarOn(20240210))).toBe('2024年正月春节');
    expect(String(lunarOn(20230322))).toBe('2023年闰二月初一');
    expect(lunarOn(20240209).toDisplayMonthDay()).toBe('腊月三十');
    expect(lunarOn(20240209).toStringNoYear()).toBe('腊月最后一天');
    expect(LunarUtil.getLunarMonthDayString(8, 30)).toBe('农历八月三十');
    // With the flag set, day 30 reads as the last day of the month. Day -1 does so without the
    // flag.
    expect(LunarUtil.getLunarMonthDayString(8, 30, true)).toBe('农历八月最后一天');
    expect(LunarUtil.getLunarMonthDayString(8, -1)).toBe('农历八月最后一天');
  });
});

describe('solar terms', () => {
  test.each([
    [2000, '6 21 4 19 5 20 4 20 5 21 5 21 7 22 7 23 7 23 8 23 7 22 7 21'],
    [2024, '6 20 4 19 5 20 4 19 5 20 5 21 6 22 7 22 7 22 8 23 7 22 6 21'],
    [2099, '5 20 3 18 5 20 4 20 5 21 5 21 7 22 7 23 7 23 8 23 7 22 7 21'],
  ])('of %i fall on the days %s', (year, expected) => {
    const days: number[] = [];
    for (let month = 1; month <= 12; month++) {
      // The loop also asks for days that do not exist, such as 31 February, and these must not
      // yield a term.
      for (let day = 1; day <= 31; day++) if (SolarTerms.tryGetSolarTerm(year, month, day)) days.push(day);
    }
    expect(days.join(' ')).toBe(expected);
    // The table stores month and day as four digits, and reading its entries back must give the
    // names in their fixed order.
    const listed = SolarTerms.solarTermData.get(year) ?? [];
    const names = listed.map((date) =>
      SolarTerms.tryGetSolarTerm(year, Number(date.slice(0, 2)), Number(date.slice(2))),
    );
    expect(names).toEqual(SolarTerms.solarTermNames);
  });

  // An empty text means that the year is covered but the day has no term, even for month 13. Null
  // means that the year is outside the table.
  test.each([
    [2024, 12, 6, '大雪'],
    [2024, 4, 5, ''],
    [2024, 13, 6, ''],
    [1999, 4, 5, null],
    [2100, 1, 5, null],
  ])('the term on %i-%i-%i is %j', (year, month, day, term) => {
    expect(SolarTerms.tryGetSolarTerm(year, month, day)).toBe(term);
  });
});

test('LunarDateYMD parses, subtracts days and formats', () => {
  const date = LunarDateYMD.parseDateInt(20240301).minus(1);
  expect([date.toDateInt(), date.toYMString()]).toEqual([20240229, '202402']);
  expect(() => LunarDateYMD.parseDateInt(20241301)).toThrow('IllegalArgumentException');
});
