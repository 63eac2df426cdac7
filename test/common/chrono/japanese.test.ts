/*
 * Checks JapaneseCalendar, whose dates combine an era with a lunisolar year up to 1872 and with
 * Gregorian months from 1873 on. The fixed dates lie at era changes, leap months, the switch to
 * 1873 and in the time of two courts, and random days add a round trip. Dates come either from a
 * Gregorian date that is converted, or from the factory, which takes the era fields and applies a
 * leniency. In the expected texts a star marks a leap month, and months get a leading zero only
 * from 1873 on.
 */
import { describe, expect, test } from 'vitest';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { EastAsianMonth } from '#chrono/calendar/EastAsianMonth.ts';
import { JapaneseCalendar } from '#chrono/calendar/JapaneseCalendar.ts';
import { Nengo } from '#chrono/calendar/Nengo.ts';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { Leniency } from '#chrono/format/Leniency.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { randomNumbers } from '../../random.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { ERAS, YEARS, MONTHS, WEEKS, DAYS } = JapaneseCalendar.Unit;
const { ERA, YEAR_OF_ERA, MONTH_OF_YEAR, MONTH_AS_ORDINAL, DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_WEEK, KOKI_YEAR } =
  JapaneseCalendar;
const { RELATED_GREGORIAN_YEAR } = CommonElements;
const { of } = JapaneseCalendar;
const { MEIJI, HEISEI } = Nengo;
const { STRICT, SMART, LAX } = Leniency;
/**
 * The year 1860 holds the end of Ansei 7 and, from April, Man’en 1. The lookup returns the era
 * that begins in the year, so 1860 yields Man’en, while 1857, in which none begins, yields Ansei.
 */
const [TAIHO, ANSEI, MANEN] = [701, 1857, 1860].map((year) => Nengo.ofRelatedGregorianYear(year));

const month = (number: number) => EastAsianMonth.valueOf(number);
const leap = (number: number) => month(number).withLeap();
const on = (year: number, monthOfYear: number, day: number) =>
  PlainDate.of(year, monthOfYear, day).transform(JapaneseCalendar);
const northern = on(1340, 3, 1).tryWithNorthernCourt();

describe('conversion', () => {
  test.each([
    [701, 2, 17, 'Taihō-1(701)-1-01'],
    [749, 5, 8, 'Tenpyō-kanpō-1(749)-4-14'],
    [1340, 3, 1, 'Engen-5(1340)-1-24'],
    [1340, 7, 1, 'Kōkoku-1(1340)-5-28'],
    [1857, 3, 1, 'Ansei-4(1857)-2-06'],
    [1857, 6, 22, 'Ansei-4(1857)-*5-01'],
    [1860, 4, 7, 'Ansei-7(1860)-3-17'],
    [1860, 4, 8, 'Man’en-1(1860)-3-18'],
    [1868, 10, 22, 'Keiō-4(1868)-9-07'],
    [1868, 10, 23, '-1(1868)-9-08'],
    [1872, 12, 31, '-5(1872)-12-02'],
    [1873, 1, 1, '-6(1873)-01-01'],
    [1989, 1, 7, '-64(1989)-01-07'],
    [1989, 1, 8, '-1(1989)-01-08'],
    [2024, 5, 1, '-36(2024)-05-01'],
    [999_999_999, 12, 31, '-999998011(999999999)-12-31'],
  ])('%i-%i-%i is %s', (year, monthOfYear, day, text) => {
    expect(`${on(year, monthOfYear, day)}`).toBe(text);
    expect(on(year, monthOfYear, day).transform(PlainDate)).toEqual(PlainDate.of(year, monthOfYear, day));
  });

  test('random days round-trip through their fields and have the era in effect on that day', () => {
    const random = randomNumbers();
    for (let i = 0; i < 3000; i++) {
      // The lowest day is 79 days after the first supported one, and the span runs past the switch
      // of 1873 to about 2070. STRICT makes the factory refuse an era that was not in effect, so
      // the getters must agree with each other for the day to come back. The search from the end
      // of the list relies on its being ordered by start.
      const day = -464_097 + random(500_000);
      const date = PlainDate.of(day, EpochDays.UTC).transform(JapaneseCalendar);
      expect(of(date.era, date.year, date.month, date.dayOfMonth, STRICT).getDaysSinceEpochUTC()).toBe(day);
      expect(date.era).toBe(Nengo.list().findLast((era) => era.startAsDaysSinceEpochUTC <= day));
    }
  });

  test('throws outside its range', () => {
    const system = JapaneseCalendar.CALSYS;
    expect(() => on(701, 2, 16)).toThrow('Cannot transform <-464177> to: JapaneseCalendar');
    expect(() => system.toDate(-464_177)).toThrow('Out of bounds: -464177');
    expect(() => system.toDate(365_241_779_742)).toThrow('Year out of range: 1000000000');
    expect(system.getEras()).toHaveLength(227);
  });

  // 1872 has 327 days because its month 12 ended after two of them, when 1873 began. A leap year
  // means one with a leap month before the switch, such as 384 days in 1775, and one with a 29
  // February after it. The last month can itself be the leap one, as *12 in 1775.
  test.each([
    [701, 354, false, '12'],
    [1775, 384, true, '*12'],
    [1841, 383, true, '12'],
    [1872, 327, false, '12'],
    [1873, 365, false, '12'],
    [1876, 366, true, '12'],
  ])('the year %i has %i days', (year, days, isLeap, lastMonth) => {
    // A day in June lies in the calendar year of the same number, whereas a January day can still
    // belong to the lunisolar year before.
    const date = on(year, 6, 1);
    expect([date.getMaximum(DAY_OF_YEAR), date.isLeapYear, `${date.getMaximum(MONTH_OF_YEAR)}`]).toEqual([
      days,
      isLeap,
      lastMonth,
    ]);
  });

  test('the same day in two courts gives two unequal dates', () => {
    const official = on(1340, 3, 1);
    expect(`${northern}`).toBe('Ryakuō-3(1340)-1-24');
    // isSimultaneous looks at the day alone, equals also at the era. compareTo gives a nonzero
    // result for such a pair, in keeping with equals. The years 1332 and 1394 below lie outside
    // the time of two courts, and there the call keeps the official era.
    expect([northern.equals(official), northern.isSimultaneous(official)]).toEqual([false, true]);
    expect(northern.compareTo(official)).toBe(-8);
    expect(on(1391, 1, 1).compareTo(on(1391, 1, 1).tryWithNorthernCourt())).toBe(-1);
    expect(`${on(1332, 3, 1).tryWithNorthernCourt().era}`).toBe('Genkō 元弘 1331-1334');
    expect(
      on(1394, 6, 1)
        .tryWithNorthernCourt()
        .equals(on(1394, 6, 1)),
    ).toBe(true);
  });
});

describe('factories', () => {
  test('the leniency determines how a day outside the era is handled', () => {
    // Day 1 of month 1 in 1860 came before Man’en began. SMART replaces the era by the one in
    // effect, Ansei 7, LAX keeps the given one, and STRICT throws. An era of the northern court
    // passes STRICT too.
    expect(`${of(MANEN, 1, month(1), 1, SMART)}`).toBe('Ansei-7(1860)-1-01');
    expect(`${of(MANEN, 1, month(1), 1, LAX)}`).toBe('Man’en-1(1860)-1-01');
    expect(() => of(MANEN, 1, month(1), 1, STRICT)).toThrow(
      'Nengo should be: Ansei 安政 1854-1860, but was: Man’en 万延 1860-1861',
    );
    expect(of(northern.era, 3, month(1), 24, STRICT).equals(northern)).toBe(true);
  });

  test('the days that the reform removed from 1872 are read as January 1873', () => {
    // Month 12 of Meiji 5 had two days, so a day n from 3 to 30 is read as day n - 2 of January: 3
    // gives the 1st and 30 the 28th. STRICT refuses such a day, as the next table shows, and 31 is
    // out of range even here.
    expect(of(MEIJI, 5, month(12), 3).equals(JapaneseCalendar.ofGregorian(MEIJI, 6, 1, 1))).toBe(true);
    expect(of(MEIJI, 5, month(12), 30).equals(on(1873, 1, 28))).toBe(true);
  });

  test.each([
    ['Last month of lunisolar calendar had only 2 days.', () => of(MEIJI, 5, month(12), 3, STRICT)],
    ['Day of month out of range: 31', () => of(MEIJI, 5, month(12), 31)],
    ['Day of month out of range: 30', () => of(ANSEI, 4, leap(5), 30)],
    ['Day of month out of range: 29', () => of(HEISEI, 1, month(2), 29)],
    ['Day of month out of range: 1.5', () => of(HEISEI, 1, month(2), 1.5)],
    ['Day of month smaller than 1: 0', () => of(ANSEI, 4, month(1), 0)],
    ['Year of nengo smaller than 1: 0', () => of(ANSEI, 0, month(1), 1)],
    ['Year of nengo out of range: Ansei 安政 1854-1860/8', () => of(ANSEI, 8, month(1), 1)],
    ['Year of nengo out of range: Heisei 平成 since 1989/NaN', () => of(HEISEI, Number.NaN, month(1), 1)],
    ['Japanese calendar out of supported range.', () => of(HEISEI, 2 ** 31 - 1, month(1), 1)],
    ['Lunisolar leap month not valid in modern times: *5', () => of(MEIJI, 6, leap(5), 1)],
    ['Invalid leap month: *4', () => of(ANSEI, 4, leap(4), 1)],
    [
      'Cannot create modern calendar with lunisolar calendar year.',
      () => JapaneseCalendar.ofGregorian(MEIJI, 5, 12, 1),
    ],
  ])('%s', (message, create) => {
    // An error object makes toThrow compare the complete message, whereas a string would also
    // match a part of it.
    expect(create).toThrow(new IllegalArgumentException(message));
  });
});

describe('arithmetic', () => {
  // A leap month that the target year lacks becomes the ordinary month of that number, and the day
  // is cut to the length of the month. Months are counted by position: one month after day 30 of
  // month 5 in 1857 is day 29 of leap month 5, and two months after it is day 30 of month 6.
  // Adding an era keeps the year of the era as far as possible, so Ansei 4 leads to Man’en 2, its
  // last year.
  test.each([
    [of(ANSEI, 4, leap(5), 1), 1, YEARS, '1858-06-11'],
    [of(ANSEI, 4, month(5), 30), 1, MONTHS, '1857-07-20'],
    [of(ANSEI, 4, month(5), 30), 2, MONTHS, '1857-08-19'],
    [of(MEIJI, 5, month(11), 29), 1, MONTHS, '1872-12-31'],
    [of(MEIJI, 5, month(11), 29), 2, MONTHS, '1873-01-29'],
    [on(1873, 1, 31), -2, MONTHS, '1872-12-29'],
    [on(2000, 1, 31), 24_999, MONTHS, '4083-04-30'],
    [on(1872, 12, 31), 1, WEEKS, '1873-01-07'],
    [of(ANSEI, 4, month(2), 6), 1, ERAS, '1861-03-16'],
    [of(ANSEI, 1, month(12), 1), 1, ERAS, '1861-01-11'],
    [of(HEISEI, 30, month(5), 1), -1, ERAS, '1955-05-01'],
    // From a leap 11th month into a year whose leap month is the 5th.
    [on(1832, 12, 22), 1, ERAS, '1846-12-18'],
  ])('%s plus %i %s', (date, amount, unit, iso) => {
    expect(`${date.plus(amount, unit).transform(PlainDate)}`).toBe(iso);
  });

  // Only complete units count, so this does not undo plus where something was cut: from Ansei 4 to
  // 1861-03-16 there are 0 eras, as Man’en 2 falls short of year 4. For YEARS the position of the
  // month decides: month 6 is the seventh in Ansei 4, after leap month 5, and month 7 is the
  // seventh in Ansei 5.
  test.each([
    [of(ANSEI, 4, month(2), 6), on(1861, 3, 16), ERAS, 0],
    [of(ANSEI, 1, month(12), 1), on(1861, 1, 11), ERAS, 1],
    [of(HEISEI, 30, month(5), 1), on(1955, 5, 2), ERAS, 0],
    [of(ANSEI, 4, month(6), 1), of(ANSEI, 5, month(6), 1), YEARS, 0],
    [of(ANSEI, 4, month(6), 1), of(ANSEI, 5, month(7), 1), YEARS, 1],
    [of(ANSEI, 4, month(5), 30), of(ANSEI, 4, leap(5), 29), MONTHS, 0],
    [on(1873, 1, 1), on(701, 2, 17), MONTHS, -14_495],
    [on(2000, 1, 1), on(4083, 4, 1), MONTHS, 24_999],
    [on(1873, 1, 13), on(1872, 12, 31), WEEKS, -1],
  ])('from %s to %s in %s', (start, end, unit, count) => {
    expect(start.until(end, unit)).toBe(count);
  });

  test('a date keeps its northern-court era, except when eras are added', () => {
    // Ryakuō is an era of the northern court. Adding eras steps along the official sequence
    // instead, which goes on with Kōkoku.
    const moved = [DAYS, WEEKS, MONTHS, YEARS, ERAS].map((unit) => northern.plus(1, unit).era.getDisplayName(''));
    expect(moved).toEqual(['Ryakuō', 'Ryakuō', 'Ryakuō', 'Ryakuō', 'Kōkoku']);
    expect(northern.with(DAY_OF_MONTH, 1).era).toBe(northern.era);
  });

  test('throws for amounts and results beyond the limits', () => {
    const date = on(2000, 1, 15);
    const limit = new ArithmeticException('Month arithmetic limited to delta smaller than 25000.');
    for (const amount of [25_000, -1e15]) expect(() => date.plus(amount, MONTHS)).toThrow(limit);
    // From January 2000, April 4083 is 24,999 months away and still allowed. May makes it 25,000
    // and throws, as plus does for that amount.
    for (const end of [on(4083, 5, 1), on(999_999_999, 1, 1)]) expect(() => date.until(end, MONTHS)).toThrow(limit);
    // The two dates are the first and the last supported day, so one step outward has to fail in
    // each unit, and with the same message.
    for (const unit of JapaneseCalendar.Unit.values()) {
      expect(() => on(701, 2, 17).minus(1, unit)).toThrow('Result beyond boundaries of time axis.');
      expect(() => on(999_999_999, 12, 31).plus(1, unit)).toThrow('Result beyond boundaries of time axis.');
    }
    expect(() => date.plus(2 ** 31 - 1, ERAS)).toThrow('integer overflow');
    expect(() => date.plus(2 ** 31, YEARS)).toThrow('Out of range: 2147483648');
  });
});

describe('elements', () => {
  const date = of(ANSEI, 4, leap(5), 29);

  // The start is the last day of leap month 5, which has 29 days. If the chosen era was not in
  // effect on the resulting day, the result names the one that was: Man’en 2 becomes Bunkyū 1, and
  // year 1 of Ansei becomes Kaei 7. KOKI_YEAR is 660 ahead of the Gregorian year, so 2506 is 1846,
  // where leap month 5 exists and is kept. Position 7 is month 6, because the leap month takes
  // position 6.
  test.each<[ChronoElement<unknown>, unknown, string]>([
    [ERA, HEISEI, '-4(1992)-05-29'],
    [ERA, MANEN, 'Bunkyū-1(1861)-5-29'],
    [YEAR_OF_ERA, 1, 'Kaei-7(1854)-5-29'],
    [KOKI_YEAR, 2506, 'Kōka-3(1846)-*5-29'],
    [MONTH_OF_YEAR, month(5), 'Ansei-4(1857)-5-29'],
    [MONTH_AS_ORDINAL, 7, 'Ansei-4(1857)-6-29'],
    [MONTH_AS_ORDINAL, 13, 'Ansei-4(1857)-12-29'],
    [DAY_OF_YEAR, 384, 'Ansei-4(1857)-12-30'],
    [DAY_OF_WEEK, Weekday.SUNDAY, 'Ansei-4(1857)-6-06'],
    [RELATED_GREGORIAN_YEAR, 1857, 'Ansei-4(1857)-*5-29'],
  ])('setting %s to %s', (element, value, text) => {
    expect(date.isValid(element, value)).toBe(true);
    expect(`${date.with(element, value)}`).toBe(text);
  });

  // isValid must answer false where setting the value throws. KOKI_YEAR 1360 stands for 700, the
  // year before the range starts, and position 14 fails because Ansei 4 has 13 months.
  test.each<[ChronoElement<unknown>, unknown, string]>([
    [ERA, null, 'Year of nengo smaller than 1: 4'],
    [YEAR_OF_ERA, 8, 'Out of range: 8'],
    [YEAR_OF_ERA, null, 'Not nullable.'],
    [KOKI_YEAR, 1360, 'Out of range: 1360'],
    [MONTH_OF_YEAR, leap(4), 'Invalid month: *4'],
    [MONTH_AS_ORDINAL, 14, 'Out of range: 14'],
    [DAY_OF_MONTH, 30, 'Out of range: 30'],
    [RELATED_GREGORIAN_YEAR, 1858, 'The related gregorian year is read-only.'],
  ])('%s rejects %s', (element, value, message) => {
    expect(date.isValid(element, value)).toBe(false);
    expect(() => date.with(element, value)).toThrow(new IllegalArgumentException(message));
  });

  test('setting the era turns a leap month into an ordinary one in a year with another leap month', () => {
    expect(`${on(1832, 12, 22).with(ERA, Nengo.ofKanji('弘化'))}`).toBe('Kōka-3(1846)-11-01');
  });

  test('setting the day of the year keeps the era', () => {
    // Day 1 of 1860 fell in Ansei 7, yet Man’en stays. Setting YEAR_OF_ERA, by contrast, switches
    // to the era in effect.
    expect(`${on(1860, 4, 8).with(DAY_OF_YEAR, 1)}`).toBe('Man’en-1(1860)-1-01');
  });

  test('ranges', () => {
    expect([date.getMinimum(RELATED_GREGORIAN_YEAR), date.getMaximum(RELATED_GREGORIAN_YEAR)]).toEqual([
      701, 999_999_999,
    ]);
    // Heisei is the last era and has no end here, so its years run up to 999,999,999 - 1988.
    expect([YEAR_OF_ERA.getDefaultMaximum(), on(2024, 1, 1).getMaximum(YEAR_OF_ERA)]).toEqual([
      999_998_011, 999_998_011,
    ]);
    // The ceiling of Meiji 5 is day 2 of month 12, where that year was cut short.
    expect(`${on(1872, 6, 1).with(YEAR_OF_ERA.atCeiling())}`).toBe('-5(1872)-12-02');
  });

  test.each([
    [[ERA, ANSEI, YEAR_OF_ERA, 4, MONTH_OF_YEAR, leap(5), DAY_OF_MONTH, 1], 'Ansei-4(1857)-*5-01'],
    [[ERA, ANSEI, YEAR_OF_ERA, 4, MONTH_AS_ORDINAL, 6, DAY_OF_MONTH, 1], 'Ansei-4(1857)-*5-01'],
    [[ERA, ANSEI, YEAR_OF_ERA, 4, DAY_OF_YEAR, 35], 'Ansei-4(1857)-2-06'],
    [[ERA, MEIJI, YEAR_OF_ERA, 5, DAY_OF_YEAR, 328], undefined],
    [[ERA, ANSEI, YEAR_OF_ERA, 4, DAY_OF_YEAR, 0], 'Invalid Japanese date.'],
    [[ERA, ANSEI, YEAR_OF_ERA, 8, DAY_OF_YEAR, 1], 'Invalid Japanese date.'],
    [[ERA, TAIHO, YEAR_OF_ERA, 0, DAY_OF_YEAR, 1], 'Invalid Japanese date.'],
    [[ERA, ANSEI, YEAR_OF_ERA, 4, MONTH_OF_YEAR, month(1)], 'Missing Japanese day of month.'],
    [[ERA, ANSEI], 'Missing Japanese year.'],
    [[YEAR_OF_ERA, 4], 'Missing Japanese nengo/era.'],
  ])('builds dates from parsed values (%#)', (values, wanted) => {
    const parsed = new Parsed(...values.flatMap((value, i) => (i % 2 ? [] : [[value, values[i + 1]] as never])));
    expect(JapaneseCalendar.axis().createFrom(parsed, noSettings, false)?.toString() ?? parsed.message).toBe(wanted);
  });

  test('parsed values with a month go through the factory, with its errors and leniency', () => {
    const build = (era: Nengo, year: number, lenient: boolean) => {
      const parsed = new Parsed([ERA, era], [YEAR_OF_ERA, year], [MONTH_AS_ORDINAL, 1], [DAY_OF_MONTH, 1]);
      return JapaneseCalendar.axis().createFrom(parsed, noSettings, lenient, false);
    };
    // Without leniency the era is corrected to the one in effect, as under SMART; with it the
    // given era stays, as under LAX. Year 0 throws below, while in the table above, together with
    // DAY_OF_YEAR, it just leaves a message.
    expect([build(MANEN, 1, false)?.era, build(MANEN, 1, true)?.era]).toEqual([ANSEI, MANEN]);
    expect(() => build(TAIHO, 0, false)).toThrow('Year of nengo smaller than 1: 0');
  });
});
