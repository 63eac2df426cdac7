/*
 * Checks two static functions: one turns a Gregorian date into the year, month, day and flag of
 * another calendar, the other turns such fields into display text. Conversions are compared with
 * tables of fixed results and, for the Hijri keys, with Intl. Labels are tested apart from
 * conversion, so their rows can hold fields such as a lunar month 13. A string key selects the
 * calendar, and an unknown key yields fallback values instead of an exception.
 */
import { describe, expect, test } from 'vitest';
import { OtherCalendar } from '#chrono/custom/OtherCalendar.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

// The OVCalendar test needs a zone far enough ahead of UTC that noon UTC already falls on the next
// day.
installHost({ timeZone: 'Pacific/Auckland' });

/**
 * Both functions are called without their class in front, so they must not depend on `this`.
 */
const { gregorianToCalendar, formatCalendar } = OtherCalendar;
const KEYS = OtherCalendar.CalendarType.values().map((entry) => entry.type);
const upTo = (last: number) => Array.from({ length: last }, (_, i) => i + 1);

describe('conversion', () => {
  // This file uses no calendar type itself, so the first row of each key is that calendar's first use.
  test.each([
    ['lunar', [2023, 3, 22], [2023, 2, 1, true]],
    ['lunar', [2024, 2, 9], [2023, 12, 30, false]],
    // The three lunisolar calendars put the same new moon on different days, or choose different leap months.
    ['lunar', [2012, 4, 21], [2012, 4, 1, false]],
    ['korean-lunar', [2012, 4, 21], [2012, 3, 1, true]],
    ['lunar', [2007, 2, 17], [2006, 12, 30, false]],
    ['vietnam', [2007, 2, 17], [2007, 1, 1, false]],
    ['japanese-lunar', [1857, 6, 22], [1857, 5, 1, true]],
    ['japanese-lunar', [1855, 1, 15], [1854, 11, 27, false]],
    ['japanese-lunar', [2024, 5, 1], [2024, 5, 1, false]],
    ['hebcal', [2023, 3, 7], [5783, 7, 14, false]],
    ['hebcal', [2023, 4, 6], [5783, 8, 15, false]],
    ['hebcal', [2024, 2, 23], [5784, 6, 14, true]],
    ['hebcal', [2024, 4, 23], [5784, 8, 15, true]],
    ['persian', [2025, 3, 20], [1403, 12, 30, true]],
    ['persian', [2025, 3, 21], [1404, 1, 1, false]],
    ['shaka', [2024, 3, 21], [1946, 1, 1, false]],
  ])('%s of %j', (key, [year, month, day], wanted) => {
    // The last field differs in meaning by key. For the lunar keys it marks a leap month, as in
    // 2023-03-22, the first day of the second month number 2. For hebcal and persian it marks a
    // leap year, so it is true for the ordinary month 8 of 5784.
    expect(gregorianToCalendar(key, year, month, day)).toEqual(wanted);
  });

  test.each([
    ['hijri', 'islamic-civil'],
    ['hijri-kuwaiti', 'islamic-tbla'],
    ['hijri-saudi', 'islamic-umalqura'],
  ])('%s matches the platform’s %s calendar', (key, calendar) => {
    const format = new Intl.DateTimeFormat(`en-u-ca-${calendar}`, { timeZone: 'UTC', dateStyle: 'short' });
    for (const month of upTo(12)) {
      const parts = new Map<string, string>(
        format.formatToParts(Date.UTC(2024, month - 1, 9)).map((part) => [part.type, part.value]),
      );
      // Looking parts up by type makes the order in which the English format prints them
      // irrelevant.
      const fields = ['year', 'month', 'day'].map((name) => Number(parts.get(name)));
      expect(gregorianToCalendar(key, 2024, month, 9)).toEqual([...fields, false]);
    }
  });

  test('an OVCalendar is converted from its fields, with a zero-based month', () => {
    // Auckland is at UTC+13 in December, so this instant is 01:00 on 1 January 2024 there. The
    // field for January is 0, and the result must show 1.
    const earlyMorning = new OVCalendar(Date.UTC(2023, 11, 31, 12));
    expect(OtherCalendar.calendarToOtherCalendar('japanese-lunar', earlyMorning)).toEqual([2024, 1, 1, false]);
  });

  test.each(KEYS)('%s rejects invalid dates and dates out of range', (key) => {
    expect(() => gregorianToCalendar(key, 2024, 2, 30)).toThrow('DAY_OF_MONTH exceeds month length in given year: ');
    expect(() => gregorianToCalendar(key, Number.NaN, 1, 1)).toThrow('YEAR out of range: NaN');
    // The number in angle brackets is a day count, not the year that was passed in.
    expect(() => gregorianToCalendar(key, -5000, 1, 1)).toThrow(/^Cannot transform <-\d+> to: \w+Calendar$/);
  });

  test.each(['LUNAR', 'gregorian', 'constructor', ''])('%j is an unknown key', (key) => {
    // 30 February does not throw here, because an unknown key returns the fixed tuple before any
    // date is validated.
    expect(gregorianToCalendar(key, 2024, 2, 30)).toEqual([1, 1, 1, false]);
    expect(formatCalendar(key, -7, 1, 1, true, 'en')).toEqual(['-7', '', '']);
  });
});

describe('labels', () => {
  test.each([
    ['lunar', 'en', 2, 21, true, '闰二月', '廿一'],
    ['lunar', '', 12, 30, false, '腊月', '三十'],
    ['lunar', '', 13, 31, true, '闰', ''],
    ['korean-lunar', 'en', 3, 30, true, '윤가월', '30일'],
    ['korean-lunar', 'ko', 0, 31, false, '', ''],
    ['vietnam', '', 6, 30, true, '6', '30'],
    ['japanese-lunar', '', 13, 32, true, '13', ''],
    ['shaka', 'fa', 12, 31, false, 'Pha', '31'],
    ['hijri', 'en', 3, 31, false, 'Rab.\u2160', '31'],
    ['hijri-kuwaiti', 'ar', 3, 30, false, '\u0631\u0628\u064A\u0639\u0661', '\u0663\u0660'],
    ['hijri-saudi', 'en-US', 2, 31, false, '\u0635\u0641\u0631', ''],
    ['persian', 'en', 6, 8, true, 'Shah', '8'],
    ['persian', 'fa', 10, 8, false, '\u062F\u06CC', '\u06F8 '],
    ['persian', 'EN', 13, 9, false, '', '\u06F9'],
    ['persian', 'fa', 0, 31, false, '', '\u06F3\u06F1'],
    ['hebcal', 'iw', 12, 31, false, '\u05D0\u05B8\u05D1\u200E', ''],
    ['hebcal', 'iw', 7, 0, true, "\u05D0\u05B2\u05D3\u05B8\u05E8 \u05D1'", ''],
  ])('%s in %j: month %i, day %i', (key, locale, month, day, leap, monthText, dayText) => {
    // The year is passed through as plain digits, even where the day uses Arabic or Persian ones.
    // Months or days that a calendar has no label for become empty strings. The rows with 'en-US'
    // and 'EN' get native script, unlike those with 'en'.
    expect(formatCalendar(key, 1445, month, day, leap, locale)).toEqual(['1445', monthText, dayText]);
  });

  test('Hebrew months keep their numbers in common and leap years', () => {
    const months = (leap: boolean) => upTo(14).map((month) => formatCalendar('hebcal', 1, month, 1, leap, 'en')[1]);
    // Month 6 exists only in leap years, but common years still number Adar as 7, so Nisan is 8 in
    // both. The trailing comma comes from month 14, whose label is empty.
    expect(months(false).join()).toBe('Tis,Hes,Kis,Tev,She,Ada,Ada,Nis,Iya,Siv,Tam,Av,Elu,');
    expect(months(true).join()).toBe('Tis,Hes,Kis,Tev,She,Adar I,Ada \u2161,Nis,Iya,Siv,Tam,Av,Elu,');
  });

  test('the letters of a Hebrew day add up to its number', () => {
    const days = upTo(30).map((day) => formatCalendar('hebcal', 1, 1, day, false, 'iw')[2]);
    // The letters from U+05D0 on count 1 to 10. U+05DA, a final form, is skipped, so 20 and 30 are
    // listed separately. Punctuation is not in the map and adds 0.
    const values = new Map([...upTo(10).map((n) => [0x05cf + n, n] as const), [0x05db, 20], [0x05dc, 30]]);
    const sum = (text: string) =>
      [...text].reduce((total, letter) => total + (values.get(letter.charCodeAt(0)) ?? 0), 0);
    expect(days.map(sum)).toEqual(upTo(30));
    // The sum cannot tell 10+5 from 9+6, so the spelling is checked too: 15 is written 9+6 and 16
    // is written 9+7.
    expect([1, 11, 15, 16, 20].map((day) => days[day - 1])).toEqual([
      '\u05D0\u05F3',
      '\u05D9"\u05D0',
      '\u05D8"\u05D5',
      '\u05D8"\u05D6',
      '\u05DB\u05F3',
    ]);
  });
});
