/*
 * Checks a Persian calendar whose dates can also be viewed, parsed and printed under four
 * algorithms that disagree about some leap years. The calendar's own dates follow BORKOWSKI, and
 * each algorithm converts between Persian fields and a day number in both directions. That day
 * number is the shared link: a view under another algorithm keeps the day and changes the year,
 * month and day shown. Parsing goes the other way, reading the fields under the chosen algorithm
 * and returning the calendar's own date for that day.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { CommonElements, PersianAlgorithm, PersianCalendar, PersianMonth } from '#chrono/calendar/index.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import { MISSING } from '#chrono/engine/ChronoDisplay.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { Parsed } from './Parsed.ts';

const { BORKOWSKI, KHAYYAM, BIRASHK, ASTRONOMICAL, STD_OFFSET } = PersianAlgorithm;
const { YEARS, MONTHS, DAYS } = PersianCalendar.Unit;
/**
 * `of` is called below without its class, so it must not depend on `this`.
 */
const { of, YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_WEEK, WEEKDAY_IN_MONTH } = PersianCalendar;
const { FARVARDIN, ESFAND } = PersianMonth;

/**
 * Both ends are included.
 */
const years = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
/**
 * Given a date, transform returns a day number; given a number, it returns a date.
 */
const newYear = (algorithm: PersianAlgorithm, year: number) => algorithm.transform(of(year, 1, 1), STD_OFFSET);

beforeAll(() => {
  // Vitest evaluates the test.each tables while collecting tests, before this hook runs, so table
  // rows must not need the installed host.
  installHost({ timeZone: 'Asia/Tehran' });
});

describe('the Persian calendar', () => {
  test('agrees with the platform on every day from 1900 to 2100', () => {
    const format = new Intl.DateTimeFormat('en-u-ca-persian-nu-latn', {
      timeZone: 'UTC',
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
    });
    const mismatches: string[] = [];
    // The loop stops on reaching 2100, so the last day compared is 2099-12-31.
    for (let date = PlainDate.of(1900, 1, 1); date.getYear() < 2100; date = date.plus(CalendarDays.of(1))) {
      // The day number is turned into midnight UTC and formatted in UTC, so the Tehran host zone
      // cannot shift the date.
      const [month, day, year] = format.format(date.get(EpochDays.UNIX) * 86_400_000).split(/\D+/);
      const persian = date.transform(PersianCalendar);
      if (`${persian}` !== `AP-${year}-${month}-${day}` || !persian.transform(PlainDate).equals(date))
        mismatches.push(`${date}`);
    }
    expect(mismatches).toEqual([]);
  });

  test('covers the years 1 to 3000', () => {
    expect(`${PlainDate.of(622, 3, 22).transform(PersianCalendar)}`).toBe('AP-0001-01-01');
    expect(`${PlainDate.of(3622, 3, 20).transform(PersianCalendar)}`).toBe('AP-3000-12-30');
    expect(() => PlainDate.of(3622, 3, 21).transform(PersianCalendar)).toThrow(
      'Cannot transform <602730> to: PersianCalendar',
    );
    expect(() => of(3000, 12, 30).plus(1, DAYS)).toThrow('Result beyond boundaries of time axis.');
    expect(() => of(1, 1, 1).minus(1e15, MONTHS)).toThrow('Out of range');
    // Persian 1-01-01 is day -492997, so this is the number of the day just before the first
    // supported one.
    expect(() => of(1, 1, 1).minus(CalendarDays.of(1))).toThrow('Out of range: -492998');
  });

  test.each([
    [1402, 12, 30],
    [1403, 7, 31],
    [0, 1, 1],
    [3001, 1, 1],
    [1403, 1.5, 1],
    [Number.NaN, 1, 1],
  ])('rejects %d-%d-%d', (year, month, day) => {
    // 1402 is a common year whose last month has 29 days, and month 7 has 30. The years 0 and 3001
    // lie just outside the range.
    expect(() => of(year, month, day)).toThrow(`Invalid Persian date: year=${year}, month=${month}, day=${day}`);
  });

  test('arithmetic and elements respect the length of each month', () => {
    const changed = [
      of(1403, 12, 30).plus(1, YEARS),
      of(1403, 6, 31).plus(1, MONTHS),
      of(1403, 1, 31).with(MONTH_OF_YEAR, ESFAND),
      of(1404, 1, 31).with(MONTH_OF_YEAR, ESFAND),
      of(1403, 1, 1).with(DAY_OF_YEAR, 366),
    ];
    // A day that the target month lacks is reduced to its last day: 31 becomes 30 in Esfand 1403,
    // a leap year, but 29 in 1404.
    expect(changed).toEqual([of(1404, 12, 29), of(1403, 7, 30), of(1403, 12, 30), of(1404, 12, 29), of(1403, 12, 30)]);
    expect(() => of(1402, 1, 1).with(DAY_OF_YEAR, 366)).toThrow('Out of range: 366');
    // Day 29 comes before day 30, so the twelfth month is not counted as complete, although adding
    // one year to the start gives exactly this end date.
    expect([MONTHS, YEARS].map((unit) => unit.between(of(1403, 12, 30), of(1404, 12, 29)))).toEqual([11, 0]);
    // This day falls in March 2025. The element gives the Gregorian year in which the Persian year
    // began, here 2024.
    expect(of(1403, 12, 30).get(CommonElements.RELATED_GREGORIAN_YEAR)).toBe(2024);
  });

  test('weeks begin on Saturday', () => {
    const wednesday = of(1403, 1, 1);
    expect(wednesday.with(DAY_OF_WEEK, Weekday.SATURDAY)).toEqual(of(1402, 12, 26));
    // Day 3 is a Friday and day 4 a Saturday, so week 1 of 1403 has only three days in the new
    // year.
    expect([3, 4].map((day) => of(1403, 1, day).get(PersianCalendar.WEEK_OF_YEAR))).toEqual([1, 2]);
  });
});

describe('PersianAlgorithm', () => {
  test.each<[PersianAlgorithm, (year: number) => boolean]>([
    [KHAYYAM, (year) => [1, 5, 9, 13, 17, 22, 26, 30].includes(year % 33)],
    [BIRASHK, (year) => ((((year + 2346) % 2820) + 512) * 31) % 128 < 31],
  ])('%s follows its rule for leap years', (algorithm, isLeapYear) => {
    // Worked example for BIRASHK: 1404 gives 930 + 512 = 1442, and 1442 * 31 leaves 30 modulo 128,
    // so it is a leap year. 1403 leaves 127 and is not. Under KHAYYAM 1403 is a leap year, since
    // 1403 % 33 is 17.
    expect(years(1, 3000).filter((year) => algorithm.isLeapYear(year) !== isLeapYear(year))).toEqual([]);
  });

  test('BORKOWSKI matches the equinox, and matches KHAYYAM for 457 years', () => {
    expect(years(1, 21).filter((year) => BORKOWSKI.isLeapYear(year))).toEqual([4, 9, 13, 17, 21]);
    const differences = (other: PersianAlgorithm, from: number, to: number) =>
      years(from, to).filter((year) => newYear(other, year) !== newYear(BORKOWSKI, year));
    // Both ends of the range differ, and the 457 years from 1178 to 1634 between them agree.
    expect(differences(KHAYYAM, 1177, 1635)).toEqual([1177, 1635]);
    // BIRASHK puts the leap day in 1404 instead of 1403, so its 1404 begins one day early and the
    // two agree again from 1405.
    expect(differences(BIRASHK, 1300, 1430)).toEqual([1404]);
    expect(differences(ASTRONOMICAL, 1300, 1460)).toEqual([]);
  });

  test.each(PersianAlgorithm.values())('%s numbers the days around every new year without a gap', (algorithm) => {
    // Starts at year 2 because the day before year 1 cannot be converted. The check ties
    // isLeapYear to the day numbers: the eve must be day 30 of Esfand after a leap year and day 29
    // otherwise.
    const mismatches = years(2, algorithm.getMaxPersianYear()).filter((year) => {
      const first = newYear(algorithm, year);
      const [eve, day] = [algorithm.transform(first - 1), algorithm.transform(first)];
      const length = algorithm.isLeapYear(year - 1) ? 30 : 29;
      return !day.equals(of(year, 1, 1)) || eve.year !== year - 1 || eve.month !== ESFAND || eve.dayOfMonth !== length;
    });
    expect(mismatches).toEqual([]);
  });

  test.each<[string, () => unknown]>([
    ['Persian year out of range 1-3178: 0', () => BORKOWSKI.transform(-492_998)],
    ['Persian year out of range 1-3178: 3178', () => BORKOWSKI.transform(PlainDate.of(3799, 6, 1).get(EpochDays.UTC))],
    ['Invalid Persian date: year=3001, month=1, day=1', () => BORKOWSKI.transform(602_730)],
    ['Out of range: -492998', () => KHAYYAM.transform(-492_998)],
    ['Out of range: 375549', () => ASTRONOMICAL.transform(375_549)],
    ['Out of range: 0', () => BIRASHK.isLeapYear(0)],
    ['Out of range: 2379', () => ASTRONOMICAL.isLeapYear(2379)],
    ['Missing timezone offset.', () => ASTRONOMICAL.transform(0, null as never)],
  ])('throws "%s"', (message, act) => {
    expect(act).toThrow(message);
  });
});

describe('a view under another algorithm', () => {
  test('shows the same day with that algorithm’s year, month and day', () => {
    // An offset selects ASTRONOMICAL for that meridian. The 2025 equinox came at about 09:01 UTC,
    // before noon at Greenwich but after noon at +03:30, so the year starts a day earlier under
    // UTC.
    const views = [...PersianAlgorithm.values(), ZonalOffset.UTC].map((by) => of(1404, 1, 1).getDate(by));
    expect(views.map(String)).toEqual([
      'AP-1404-01-01[BORKOWSKI]',
      'AP-1404-01-01[KHAYYAM]',
      'AP-1404-01-02[BIRASHK]',
      'AP-1404-01-01[ASTRONOMICAL+03:30]',
      'AP-1404-01-02[ASTRONOMICAL+00:00]',
    ]);
    for (const view of views) {
      expect([view.get(DAY_OF_WEEK), view.get(EpochDays.UNIX)]).toEqual([
        Weekday.FRIDAY,
        Date.parse('2025-03-21') / 86_400_000,
      ]);
      // Views that print the same fields are still unequal if their algorithm or offset differs.
      expect(views.filter((other) => other.equals(view))).toEqual([view]);
    }
    expect(of(1404, 1, 1).getDate(STD_OFFSET).equals(views[3])).toBe(true);
    expect(views[3].getTimezone()).toEqual(STD_OFFSET);
    expect(() => views[0].getTimezone()).toThrow('Timezone offset not defined.');
  });

  test('has a leap day that the calendar itself lacks', () => {
    const view = of(1404, 12, 29).getDate(BIRASHK);
    const elements = [DAY_OF_MONTH, DAY_OF_YEAR, WEEKDAY_IN_MONTH];
    // The calendar's last day of 1404 is day 30 under BIRASHK, whose year began one day earlier.
    // It is also the fifth such weekday of the month.
    expect(elements.map((element) => [view.getInt(element), view.getMaximum(element)])).toEqual([
      [30, 30],
      [366, 366],
      [5, 5],
    ]);
    expect([view.get(MONTH_OF_YEAR), view.getInt(CommonElements.RELATED_GREGORIAN_YEAR)]).toEqual([ESFAND, 2025]);
    expect(view.equals(of(1405, 1, 1).getDate(BIRASHK))).toBe(false);
  });

  test('rejects week elements, and leap years beyond the range', () => {
    const view = of(3000, 12, 30).getDate(BIRASHK);
    // For an element that a view does not support, getInt returns MISSING while get throws.
    expect([`${view}`, view.getInt(PersianCalendar.WEEK_OF_YEAR)]).toEqual(['AP-3001-01-01[BIRASHK]', MISSING]);
    expect(() => view.get(PersianCalendar.LOCAL_DAY_OF_WEEK)).toThrow(
      'Persian dates only support registered elements.',
    );
    // The maximum depends on whether 3001 is a leap year, which the algorithm refuses to answer.
    expect(() => view.getMaximum(DAY_OF_YEAR)).toThrow('Out of range: 3001');
  });
});

describe('parsing and printing', () => {
  const settings = (algorithm: PersianAlgorithm, zone?: ZonalOffset | string) => {
    const builder = new Attributes.Builder().set(PersianAlgorithm.attribute(), algorithm);
    return (zone ? builder.setTimezone(zone) : builder).build();
  };
  const ymd = (year: number, month: PersianMonth, day: number) =>
    new Parsed([YEAR_OF_ERA, year], [MONTH_OF_YEAR, month], [DAY_OF_MONTH, day]);
  const ordinal = (year: number, day: number) => new Parsed([YEAR_OF_ERA, year], [DAY_OF_YEAR, day]);
  // A failed merge returns no date, so the message stored on the parsed object is reported
  // instead.
  const parse = (parsed: Parsed, algorithm: PersianAlgorithm, zone?: ZonalOffset | string) =>
    PersianCalendar.axis().createFrom(parsed, settings(algorithm, zone), false)?.toString() ?? parsed.message;

  test.each([
    ['a leap day', ymd(1403, ESFAND, 30), BORKOWSKI, 'AP-1403-12-30'],
    ['a leap day of another algorithm', ymd(1403, ESFAND, 30), BIRASHK, 'Invalid Persian date.'],
    ['a shifted day', ymd(1404, FARVARDIN, 1), BIRASHK, 'AP-1403-12-30'],
    ['day 366', ordinal(1404, 366), BIRASHK, 'AP-1404-12-29'],
    ['day 366 of a common year', ordinal(1404, 366), BORKOWSKI, 'Invalid Persian date.'],
    ['day 0', ordinal(1403, 0), BORKOWSKI, 'Invalid Persian date.'],
    ['no year', new Parsed([DAY_OF_YEAR, 1]), BORKOWSKI, 'Missing Persian year.'],
    ['no day', new Parsed([YEAR_OF_ERA, 1403], [MONTH_OF_YEAR, ESFAND]), BORKOWSKI, undefined],
  ])('%s', (_, parsed, algorithm, expected) => {
    // Fields are validated under the given algorithm, then the day is shown in the calendar's own
    // terms. The BIRASHK date 1404-01-01 is therefore printed as 1403-12-30. A missing year has
    // its own message, but a missing day leaves none.
    expect(parse(parsed, algorithm)).toBe(expected);
  });

  test('errors thrown by the algorithms propagate', () => {
    // These exceptions escape createFrom and never become a message on the parsed object, so
    // callers must catch them.
    expect(() => parse(ymd(1, FARVARDIN, 1), KHAYYAM)).toThrow('Persian year out of range 1-3178: 0');
    expect(() => parse(ordinal(2379, 360), ASTRONOMICAL)).toThrow('Out of range: 2379');
  });

  test('a fixed offset moves the meridian, and a named zone does not', () => {
    const zones = [ZonalOffset.UTC, 'Europe/London'];
    const date = of(1404, 1, 1);
    expect(zones.map((zone) => parse(ymd(1404, FARVARDIN, 1), ASTRONOMICAL, zone))).toEqual([
      'AP-1403-12-30',
      'AP-1404-01-01',
    ]);
    expect(
      zones.map((zone) => PersianCalendar.axis().preformat(date, settings(ASTRONOMICAL, zone)).getTimezone()),
    ).toEqual([ZonalOffset.UTC, STD_OFFSET]);
    expect(`${PersianCalendar.axis().preformat(date, settings(BIRASHK, ZonalOffset.UTC))}`).toBe(
      'AP-1404-01-02[BIRASHK]',
    );
    // No view is created for the calendar's own algorithm: the very same object comes back.
    expect(PersianCalendar.axis().preformat(date, settings(BORKOWSKI))).toBe(date);
  });
});
