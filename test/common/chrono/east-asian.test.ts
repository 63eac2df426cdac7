import { describe, expect, test } from 'vitest';
import { ChineseCalendar } from '#chrono/calendar/ChineseCalendar.ts';
import { ChineseEra } from '#chrono/calendar/ChineseEra.ts';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { CyclicYear } from '#chrono/calendar/CyclicYear.ts';
import type { EastAsianCalendar } from '#chrono/calendar/EastAsianCalendar.ts';
import { EastAsianMonth } from '#chrono/calendar/EastAsianMonth.ts';
import { EastAsianYear } from '#chrono/calendar/EastAsianYear.ts';
import { KoreanCalendar } from '#chrono/calendar/KoreanCalendar.ts';
import { KoreanEra } from '#chrono/calendar/KoreanEra.ts';
import { SolarTerm } from '#chrono/calendar/SolarTerm.ts';
import { VietnameseCalendar } from '#chrono/calendar/VietnameseCalendar.ts';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import type { TimeAxis } from '#chrono/engine/TimeAxis.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import { noSettings, Parsed } from './Parsed.ts';

installHost({ timeZone: 'Asia/Shanghai' });

const { CYCLES, YEARS, MONTHS, WEEKS, DAYS } = ChineseCalendar.Unit;
const { ERA, CYCLE, YEAR_OF_ERA, YEAR_OF_CYCLE, SOLAR_TERM } = ChineseCalendar;
const { MONTH_OF_YEAR, MONTH_AS_ORDINAL, DAY_OF_MONTH, DAY_OF_YEAR } = ChineseCalendar;
const { RELATED_GREGORIAN_YEAR } = CommonElements;
const BEYOND_AXIS = 'Result beyond boundaries of time axis.';

type AnyLunisolar = EastAsianCalendar<ChineseCalendar>;
/** The three calendars have the same methods, so tables of cases treat them as one type. */
const [CHINESE, KOREAN, VIETNAMESE] = [ChineseCalendar, KoreanCalendar, VietnameseCalendar] as unknown as [
  typeof ChineseCalendar,
  typeof ChineseCalendar,
  typeof ChineseCalendar,
];

/**
 * Splits at every hyphen, so it cannot read a negative year.
 */
const iso = (text: string) => PlainDate.of(...(text.split('-').map(Number) as [number, number, number]));
const isoText = (date: Pick<AnyLunisolar, 'transform'>) => date.transform(PlainDate).toString();
/**
 * Relies on the month's own string form, which marks a leap month with an asterisk. That is the
 * notation month() reads, so the text can go both ways.
 */
const fields = (date: AnyLunisolar) => `${date.relatedGregorianYear}/${date.month}/${date.dayOfMonth}`;

function month(text: string): EastAsianMonth {
  const ordinary = EastAsianMonth.valueOf(Number(text.replace('*', '')));
  return text.startsWith('*') ? ordinary.withLeap() : ordinary;
}

/** "2023/*2/1" is the first day of the leap month 2 in the year that starts in 2023. */
function lunar(text: string, calendar = CHINESE): ChineseCalendar {
  const [year, monthText, day] = text.split('/') as [string, string, string];
  return calendar.of(EastAsianYear.forGregorian(Number(year)), month(monthText), Number(day));
}

describe('conversion', () => {
  // Each row is checked in both directions. The year in the lunar text is the Gregorian year in
  // which the lunar year began, so 2024-01-20 still belongs to 2023. The 1997 rows show why the
  // offset matters: the same new moon falls on 7 February at +08:00 but on 8 February at +09:00.
  test.each([
    ['China', '2024-02-10', '2024/1/1', CHINESE],
    ['China', '2024-01-20', '2023/12/10', CHINESE],
    ['China', '2023-03-22', '2023/*2/1', CHINESE],
    ['China', '1987-07-26', '1987/*6/1', CHINESE],
    ['China', '1999-01-17', '1998/12/1', CHINESE], // The new moon was at 23:46.
    ['China', '2027-02-06', '2027/1/1', CHINESE],
    ['China', '2030-02-03', '2030/1/1', CHINESE],
    ['China', '2033-12-22', '2033/*11/1', CHINESE],
    ['China', '2034-02-19', '2034/1/1', CHINESE],
    ['China', '1997-02-07', '1997/1/1', CHINESE],
    ['Korea', '1997-02-08', '1997/1/1', KOREAN],
    ['Korea', '2012-04-21', '2012/*3/1', KOREAN],
    ['Korea', '2017-06-24', '2017/*5/1', KOREAN],
    ['Vietnam', '1968-01-29', '1968/1/1', VIETNAMESE],
    ['Vietnam', '1985-01-21', '1985/1/1', VIETNAMESE],
    ['Vietnam', '2007-02-17', '2007/1/1', VIETNAMESE],
  ])('in %s, %s is %s', (_, gregorian, date, calendar) => {
    expect(fields(iso(gregorian).transform(calendar))).toBe(date);
    expect(isoText(lunar(date, calendar))).toBe(gregorian);
  });

  // The platform is a day or a month off in some other years, such as 1987, 1999, 2027 and 2030.
  test.each([
    ['chinese', CHINESE],
    ['dangi', KOREAN],
  ])('agrees with the platform’s %s calendar on every day from 2000 to 2011', (name, calendar) => {
    // The zone must be UTC because the loop passes midnight UTC of each day to the formatter; a
    // zone west of it would show the day before.
    const options = { timeZone: 'UTC', month: 'numeric', day: 'numeric' } as const;
    const format = new Intl.DateTimeFormat(`en-u-ca-${name}`, options);
    const differences: string[] = [];
    for (let day = iso('2000-01-01').get(EpochDays.UNIX); day < iso('2012-01-01').get(EpochDays.UNIX); day++) {
      const date = PlainDate.of(day, EpochDays.UNIX).transform(calendar);
      const numbers = format.format(day * 86_400_000).match(/\d+/g);
      // Only numbers are compared, so an ordinary month and its leap month count as equal here.
      // Output without digits gives null and is recorded as a difference.
      if (numbers?.join() !== `${date.month.number},${date.dayOfMonth}`) differences.push(isoText(date));
    }
    expect(differences).toEqual([]);
  });

  test.each([
    ['Chinese', CHINESE, 1645],
    ['Korean', KOREAN, 1645],
    ['Vietnamese', VIETNAMESE, 1813],
  ])('the %s months follow each other without a gap and match the leap-month table', (_, calendar, firstYear) => {
    const system = calendar.axis().getCalendarSystem();
    const faults: string[] = [];
    // Holds the day on which the next month has to start. It grows by the length of each month, so
    // a gap or an overlap shows up as a mismatch at the following month.
    let day = system.getMinimumSinceUTC();
    for (let year = firstYear; year <= 2999; year++) {
      const newYear = lunar(`${year}/1/1`, calendar);
      // The number of months is read from the date itself, as a leap year has 13 positions and an
      // ordinary year 12.
      for (let position = 1; position <= newYear.getMaximum(calendar.MONTH_AS_ORDINAL); position++) {
        const first = newYear.with(calendar.MONTH_AS_ORDINAL, position);
        const last = first.with(calendar.DAY_OF_MONTH.maximized());
        // A month is sound if its fields give the expected day, that day converts back to the same
        // fields, and its last day is 29 or 30 with year and month unchanged.
        const isSound =
          first.getDaysSinceEpochUTC() === day &&
          fields(system.toDate(day)) === fields(first) &&
          [29, 30].some((length) => fields(last) === `${year}/${first.month}/${length}`);
        if (!isSound) faults.push(fields(first));
        day += last.dayOfMonth;
      }
    }
    expect(faults).toEqual([]);
    // After the last month of 2999 the counter points at the first day of 3000, one past the end
    // of the axis.
    expect(day - 1).toBe(system.getMaximumSinceUTC());
  });

  // The day numbers count from 1972-01-01, which is 730 days after the UNIX epoch: 3000-01-28 is
  // day 376,227 there and 375,497 here. Both ways into a calendar are checked at both ends of its
  // range, from a day number and from lunar fields.
  test.each([
    ['ChineseCalendar', CHINESE, '1645-01-28', -119_407, '1644/1/1', 'cycle:72, yearOfCycle:21'],
    ['KoreanCalendar', KOREAN, '1645-01-28', -119_407, '1644/1/1', 'cycle:72, yearOfCycle:21'],
    ['VietnameseCalendar', VIETNAMESE, '1813-02-01', -58_043, '1812/1/1', 'cycle:75, yearOfCycle:9'],
  ])('%s rejects dates outside its range', (name, calendar, first, dayBefore, yearBefore, cyclic) => {
    expect([calendar.axis().getMinimum(), calendar.axis().getMaximum()].map(isoText)).toEqual([first, '3000-01-27']);
    const before = PlainDate.of(dayBefore, EpochDays.UTC);
    expect(() => before.transform(calendar)).toThrow(`Cannot transform <${dayBefore}> to: ${name}`);
    expect(() => iso('3000-01-28').transform(calendar)).toThrow(`Cannot transform <375497> to: ${name}`);
    expect(() => lunar(yearBefore, calendar)).toThrow(`Invalid date.${cyclic}, month:1, dayOfMonth:1`);
    expect(() => lunar('3000/1/1', calendar)).toThrow('Invalid date.cycle:94, yearOfCycle:57, month:1, dayOfMonth:1');
  });

  test.each([
    ['1929-01-01', '+07:45:40.000000080', '+08:00', CHINESE],
    ['1908-04-01', '+08:27:52.000000080', '+08:30', KOREAN],
    ['1912-01-01', '+08:30', '+09:00', KOREAN],
    ['1954-03-21', '+09:00', '+08:30', KOREAN],
    ['1961-08-10', '+08:30', '+09:00', KOREAN],
    ['1841-01-01', '+07:45:40.000000080', '+07:10:19.999999920', VIETNAMESE],
    ['1954-07-01', '+07:10:19.999999920', '+08:00', VIETNAMESE],
    ['1968-01-01', '+08:00', '+07:00', VIETNAMESE],
  ])('on %s the offset changes from %s to %s', (gregorian, before, after, calendar) => {
    const date = iso(gregorian).transform(calendar);
    // The offset is looked up by day number, so -1 reads the day before the change and 0 the first
    // day with the new offset.
    const offsets = [-1, 0].map((days) => date.getCalendarSystem().getOffset(date.getDaysSinceEpochUTC() + days));
    expect(offsets.map(String)).toEqual([before, after]);
  });

  test('a leap month or a day 30 is only valid where the year has it', () => {
    const isValid = (monthText: string, day: number) =>
      ChineseCalendar.isValid(EastAsianYear.forGregorian(2023), month(monthText), day);
    // In 2023 the ordinary month 2 has 30 days and the leap month 2 has 29. For anything else,
    // including a fraction or a missing month, isValid() returns false where of() would throw.
    expect([isValid('*2', 29), isValid('2', 30)]).toEqual([true, true]);
    expect([isValid('*3', 1), isValid('*2', 30), isValid('2', 31), isValid('2', 0), isValid('2', 1.5)]).not.toContain(
      true,
    );
    expect(ChineseCalendar.isValid(EastAsianYear.forGregorian(2023), null, 1)).toBe(false);
    expect(() => ChineseCalendar.of(78, 61, month('1'), 1)).toThrow('Invalid date.cycle:78, yearOfCycle:61');
    expect(() => lunar('2013/*5/1', KOREAN)).toThrow('Invalid date.cycle:78, yearOfCycle:30, month:5, dayOfMonth:1');
  });

  test('a date has the expected fields, lengths, string and equality', () => {
    const date = ChineseCalendar.of(78, 40, month('*2'), 1);
    expect(date.toString()).toBe('[gui-mao(2023)-*2-01]');
    // Day 60 follows from the two months before it: 29 days in month 1 and 30 in month 2, plus 1.
    expect(date).toMatchObject({ cycle: 78, dayOfYear: 60, leapMonth: 2, isLeapYear: true });
    expect([date.lengthOfMonth(), date.lengthOfYear(), date.dayOfWeek.name]).toEqual([29, 384, 'WEDNESDAY']);
    expect(iso('2024-01-20').transform(ChineseCalendar).get(RELATED_GREGORIAN_YEAR)).toBe(2023);
    expect(date.equals(iso('2023-03-22').transform(ChineseCalendar))).toBe(true);
    // Both dates are the same day, but equality also depends on the calendar.
    expect(date.equals(date.transform(KoreanCalendar))).toBe(false);
    const system = date.getCalendarSystem();
    expect([system.transform(78, 40, month('*2'), 1), system.transform(date)]).toEqual([18_708, 18_708]);
    // The month that starts on this day contains no major solar term, which is the rule that makes
    // it a leap month. Term 2 is the one still in effect from the month before.
    expect([system.getMajorSolarTerm(18_708), system.hasNoMajorSolarTerm(18_708)]).toEqual([2, true]);
  });
});

describe('arithmetic', () => {
  // Month and year steps keep the day if the target month has it and otherwise use that month's
  // last day, so 30 becomes 29. A leap month stays leap only if the target year has the same one:
  // 2042 does, while 2024 and 1963 fall back to the ordinary month 2. Weeks count days: 25 + 7 =
  // 32 is day 2 after a month of 30.
  test.each([
    ['2023/2/30', 1, MONTHS, '2023/*2/29'],
    ['2023/2/1', 2, MONTHS, '2023/3/1'],
    ['2023/3/1', -1, MONTHS, '2023/*2/1'],
    ['2024/1/1', -1, MONTHS, '2023/12/1'],
    ['2023/*2/1', 1, YEARS, '2024/2/1'],
    ['2023/*2/1', 19, YEARS, '2042/*2/1'],
    ['2023/12/30', 1, YEARS, '2024/12/29'],
    ['2023/*2/1', -1, CYCLES, '1963/2/1'],
    ['2023/2/25', 1, WEEKS, '2023/*2/2'],
    ['2999/12/30', 1, DAYS, '3000/1/1'],
  ])('%s plus %d %s is %s', (start, amount, unit, end) => {
    expect(fields(lunar(start).plus(amount, unit))).toBe(end);
  });

  test('steps through the Korean leap month 12 of 1889', () => {
    // Hides the Chinese unit of the same name, because a date does not accept the units of another
    // calendar.
    const { MONTHS } = KoreanCalendar.Unit;
    expect(fields(lunar('1890/1/1', KOREAN).minus(1, MONTHS))).toBe('1889/*12/1');
    expect(fields(lunar('1889/*12/1', KOREAN).plus(1, MONTHS))).toBe('1890/1/1');
  });

  test.each([
    ['2023/*2/1', '2024/2/1', YEARS, 0],
    ['2023/3/1', '2024/3/1', YEARS, 1],
    ['2023/*2/1', '2023/3/1', MONTHS, 1],
    ['2023/2/15', '2023/*2/14', MONTHS, 0],
    ['1964/1/2', '2024/1/1', CYCLES, 0],
    ['1964/1/1', '2024/1/1', CYCLES, 1],
    ['2024/1/1', '2024/1/14', WEEKS, 1],
  ])('from %s to %s, the whole %s are %d', (start, end, unit, count) => {
    expect(unit.between(lunar(start), lunar(end))).toBe(count);
    // Written as a subtraction because -count would be -0 for a count of 0, and toBe tells -0 from
    // 0.
    expect(unit.between(lunar(end), lunar(start))).toBe(0 - count);
  });

  test('adding n months moves by about n mean lunations, and until returns n', () => {
    const random = randomNumbers();
    for (let i = 0; i < 300; i++) {
      // Day 29 exists in every month, so no start is invalid and no step has to shorten the day;
      // otherwise until() might not return the number that was added.
      const start = lunar(`${1800 + random(1000)}/${1 + random(12)}/${1 + random(29)}`);
      // Covers -1200 to 1200, the largest step allowed. That is about 97 years, so results from
      // 1800 to 2799 stay inside the range of 1645 to 2999.
      const months = random(2401) - 1200;
      const end = start.plus(months, MONTHS);
      expect(Math.abs(Number(start.until(end, DAYS)) - months * 29.530589)).toBeLessThan(3);
      expect(start.until(end, MONTHS)).toBe(months);
    }
  });

  test('throws for too many months and for results out of range', () => {
    const date = lunar('2950/1/1');
    // The step is checked against its limit first: 1201 is refused even though the result would be
    // in range. The next line uses an allowed step that ends after 2999.
    expect(() => date.minus(1201, MONTHS)).toThrow('Month arithmetic limited to delta not greater than 1200.');
    expect(() => date.plus(1200, MONTHS)).toThrow(BEYOND_AXIS);
    expect(() => date.plus(50, YEARS)).toThrow(BEYOND_AXIS);
    expect(() => date.plus(2 ** 50, DAYS)).toThrow(BEYOND_AXIS);
    expect(() => date.plus(1, KoreanCalendar.Unit.DAYS)).toThrow('Cannot find any rule');
  });

  test('counts months to a leap month that is before the start of the leap-month table', () => {
    // Setting the day number can reach a day before the minimum 1645-01-28. The date then has
    // readable fields, but they cannot be turned back into a day number, so counting months must
    // not depend on that conversion.
    const outside = lunar('1645/1/1').with(EpochDays.UTC, iso('1642-12-25').get(EpochDays.UTC));
    expect(outside.month.isLeap).toBe(true);
    expect(() => outside.getCalendarSystem().transform(outside)).toThrow('Invalid date.cycle:72');
    // Forty days hold one whole month of 29 or 30 days but never two.
    expect(outside.minus(40, DAYS).until(outside, MONTHS)).toBe(1);
  });

  test('each calendar has its own units', () => {
    expect(VietnameseCalendar.Unit.YEARS.getLength()).toBe(31_556_925.1296);
    // A cycle is exactly 60 times the length of a year: 31,556,925.1296 * 60.
    expect(VietnameseCalendar.Unit.CYCLES.getLength()).toBe(1_893_415_507.776);
    expect(() => KoreanCalendar.Unit.valueOf('HOURS')).toThrow(
      'No enum constant net.ridi4z.calendar.KoreanCalendar.Unit.HOURS',
    );
  });
});

describe('elements', () => {
  // Setting a month or year keeps the day where possible and shortens it otherwise. In 2023 the
  // leap month 2 takes position 3, so month 12 is at position 13. A solar term is searched from
  // the start of the same lunar year, which is why the result can lie before the date it is set
  // on.
  test.each<[string, ChronoElement<unknown>, unknown, string]>([
    ['2023/2/30', MONTH_OF_YEAR, month('*2'), '2023/*2/29'],
    ['2023/2/30', MONTH_AS_ORDINAL, 3, '2023/*2/29'],
    ['2023/2/1', MONTH_AS_ORDINAL, 13, '2023/12/1'],
    ['2023/*2/5', YEAR_OF_CYCLE, CyclicYear.of(41), '2024/2/5'],
    ['2023/*2/5', CYCLE, 77, '1963/2/5'],
    ['2023/*2/5', YEAR_OF_ERA, 4722, '2024/2/5'],
    ['2023/5/5', DAY_OF_YEAR, 384, '2023/12/30'],
    ['2024/9/9', SOLAR_TERM, SolarTerm.MINOR_03_QINGMING_015, '2024/2/26'],
  ])('%s with %s set to %s is %s', (start, element, value, end) => {
    expect(lunar(start).isValid(element, value)).toBe(true);
    const changed = lunar(start).with(element, value);
    expect([fields(changed), changed.get(element)]).toEqual([end, value]);
  });

  // The limits depend on the date: 2024 has 12 months, 29 days in month 1 and 354 days. A cyclic
  // year is combined with the current cycle, so year 21 set in 1650 means 1644 and year 57 set in
  // 2990 means 3000, both out of range. Year 4342 of the era is also 1644.
  test.each<[string, ChronoElement<unknown>, unknown, string]>([
    ['2024/1/1', MONTH_OF_YEAR, month('*2'), 'Invalid month: *2'],
    ['2024/1/1', MONTH_AS_ORDINAL, 13, 'Ordinal month out of range: 13'],
    ['2024/1/1', DAY_OF_MONTH, 30, 'Day of month out of range: 30'],
    ['2024/1/1', DAY_OF_MONTH, null, 'Missing element value.'],
    ['2024/1/1', DAY_OF_YEAR, 355, 'Day of year out of range: 355'],
    ['2024/1/1', CYCLE, 95, 'Sexagesimal cycle out of range: 95'],
    ['1650/1/1', YEAR_OF_CYCLE, CyclicYear.of(21), 'Invalid cyclic year: jia-shen(21)'],
    ['2990/1/1', YEAR_OF_CYCLE, CyclicYear.of(57), 'Invalid cyclic year: geng-shen(57)'],
    ['2024/1/1', SOLAR_TERM, null, 'Missing solar term.'],
    ['2024/1/1', ERA, ChineseEra.QING_KANGXI_1662_1723, 'Chinese era is read-only.'],
    ['2024/1/1', ERA, null, 'Missing Chinese era.'],
    ['2024/1/1', YEAR_OF_ERA, 4342, 'Invalid year of era: 4342'],
    ['2024/1/1', YEAR_OF_ERA, null, 'Missing year of era.'],
  ])('%s rejects %s set to %s', (start, element, value, message) => {
    expect(lunar(start).isValid(element, value)).toBe(false);
    expect(() => lunar(start).with(element, value)).toThrow(message);
  });

  test('in lenient mode, an out-of-range day overflows into the neighbouring month', () => {
    const date = lunar('2024/1/5');
    // The last argument switches on lenient mode. Month 1 of 2024 has 29 days, so day 30 is the
    // first of month 2, and day 0 is the last day of the month before.
    const set = (day: number) => fields(date.getRule(DAY_OF_MONTH).withValue(date, day, true));
    expect([set(30), set(0)]).toEqual(['2024/2/1', '2023/12/30']);
  });

  test('the Vietnamese calendar starts later and has no era', () => {
    const date = VietnameseCalendar.ofTet(1820);
    // The range starts in 1813, which is year 10 of cycle 75, so in that cycle the smallest cyclic
    // year is 10 and not 1.
    expect([date.getMinimum(VietnameseCalendar.CYCLE), date.getMinimum(YEAR_OF_CYCLE).number]).toEqual([75, 10]);
    expect([...date.registeredElements].map((element) => element.elementName())).not.toContain('ERA');
  });

  // Eras usually change at a lunar new year, but the last change comes on 1912-02-12, within the
  // lunar year of 1911. That one year is therefore both Xuantong 3 and 4609 of the Yellow Emperor:
  // 1911 + 2698.
  test.each([
    ['1662-02-17', 'QING_SHUNZHI_1644_1662', 18],
    ['1662-02-18', 'QING_KANGXI_1662_1723', 1],
    ['1909-01-21', 'QING_GUANGXU_1875_1909', 34],
    ['1912-02-11', 'QING_XUANTONG_1909_1912', 3],
    ['1912-02-12', 'YELLOW_EMPEROR', 4609],
    ['2024-02-10', 'YELLOW_EMPEROR', 4722],
  ])('%s is in the Chinese era %s, year %d', (gregorian, era, year) => {
    const date = iso(gregorian).transform(ChineseCalendar);
    expect([date.get(ERA).name, date.get(YEAR_OF_ERA)]).toEqual([era, year]);
  });

  test('the Dangi year can be read and set on Korean and ISO dates', () => {
    const [era, year] = [KoreanEra.DANGI.era(), KoreanEra.DANGI.yearOfEra()];
    const date = KoreanCalendar.ofNewYear(2024);
    // The Dangi year is 2333 ahead, so 2024 is 4357. Year 5333 would be 3000, which is past the
    // end of the Korean calendar.
    expect([date.get(era), date.get(year)]).toEqual([KoreanEra.DANGI, 4357]);
    expect(date.with(year, 4358).equals(KoreanCalendar.ofNewYear(2025))).toBe(true);
    expect(() => date.with(year, 5333)).toThrow('Invalid year of era: 5333');
    expect(() => date.with(era, null)).toThrow('Invalid Korean era: null');
    // On an ISO date the year moves by one as well, and 29 February is shortened to the 28th
    // because 2025 has no such day.
    expect(iso('2024-02-29').atStartOfDay().with(year, 4358).calendarDate.toString()).toBe('2025-02-28');
    expect([iso('2024-06-01').get(era), PlainTime.of(1, 0).contains(year)]).toEqual([KoreanEra.DANGI, false]);
  });
});

describe('solar terms', () => {
  const { MINOR_01_LICHUN_315: LICHUN, MINOR_02_JINGZHE_345: JINGZHE, MAJOR_12_DAHAN_300: DAHAN } = SolarTerm;

  test('each name states the kind, index and longitude of its term', () => {
    for (const term of SolarTerm.values()) {
      // A name such as MINOR_03_QINGMING_015 splits into kind, index, an unused part and
      // longitude; Number() drops the leading zeros.
      const [kind, index, , longitude] = term.name.split('_');
      expect([term.isMajor, term.isMinor]).toEqual([kind === 'MAJOR', kind === 'MINOR']);
      expect([term.index, term.solarLongitude]).toEqual([Number(index), Number(longitude)]);
      expect(term.isMajor ? SolarTerm.ofMajor(term.index) : SolarTerm.ofMinor(term.index)).toBe(term);
    }
    // The 24 terms form a ring from LICHUN to DAHAN, so rolling by -25 is the same as rolling by
    // -1.
    expect([DAHAN.roll(1), LICHUN.roll(-25)]).toEqual([LICHUN, DAHAN]);
    for (const index of [0, 13, 1.5]) expect(() => SolarTerm.ofMajor(index)).toThrow(`Out of range: ${index}`);
  });

  // The region does not stop a language from matching, but the case of the code matters: ZH gets
  // the romanised name with tone marks, and null the plain one.
  test.each([
    ['zh-Hant-HK', '驚蟄', '節氣'],
    ['zh-CN', '惊蛰', '节气'],
    ['ja', '啓蟄', '節気'],
    ['ko', '경칩', '절기'],
    ['vi-VN', 'Kinh trập', 'tiết khí'],
    [null, 'jingzhe', 'jieqi'],
    ['ZH', 'jīngzhé', 'jiéqì'],
  ])('names a term and the element in locale %s', (locale, term, element) => {
    expect([JINGZHE.getDisplayName(locale), SOLAR_TERM.getDisplayName(locale)]).toEqual([term, element]);
  });

  test('finds the published start of spring, 2024-02-04T08:27Z', () => {
    const start = LICHUN.atOrAfter(iso('2023-02-05').atStartOfDay().at(ZonalOffset.UTC)).posixTime;
    // Date.UTC counts months from 0, so 1 is February. The result is divided by 1000 because
    // posixTime is in seconds, and the published time is given to the minute, hence the tolerance
    // of 60.
    expect(Math.abs(start - Date.UTC(2024, 1, 4, 8, 27) / 1000)).toBeLessThan(60);
    const termAt = (seconds: number) => SolarTerm.of(Moment.of(seconds, TimeScale.POSIX));
    expect([termAt(start - 2), termAt(start + 2)]).toEqual([DAHAN, LICHUN]);
  });

  test.each([
    ['China', 2024, CHINESE],
    ['China at local mean time', 1900, CHINESE],
    ['Vietnam at local mean time', 1900, VIETNAMESE],
  ])('in %s, a term is in effect from its first day, and starts again a year later', (_, year, calendar) => {
    for (const term of SolarTerm.values()) {
      // The search includes its starting day, so searching again from the first day must return
      // that day. To find the next occurrence, it has to start one day later.
      const first = term.onOrAfter(lunar(`${year}/1/1`, calendar));
      const [before, after] = [-1, 1].map((days) => first.plus(days, calendar.Unit.DAYS));
      expect([before?.solarTerm, first.solarTerm]).toEqual([term.roll(-1), term]);
      expect(fields(term.onOrAfter(first))).toBe(fields(first));
      expect([365, 366]).toContain(first.until(term.onOrAfter(after as ChineseCalendar), calendar.Unit.DAYS));
    }
  });

  test('the bounds are the terms on the first and last day of the year', () => {
    const date = lunar('2024/6/1');
    // The lunar year 2024 begins on 10 February, when LICHUN is already in effect, and ends in
    // late January, during DAHAN.
    expect([date.getMinimum(SOLAR_TERM), date.getMaximum(SOLAR_TERM)]).toEqual([LICHUN, DAHAN]);
  });
});

describe('building a date', () => {
  type Values = [ChronoElement<unknown>, unknown][];
  const { QING_KANGXI_1662_1723: KANGXI, YELLOW_EMPEROR } = ChineseEra;
  // This element works for all three calendars, while the cycle and the day of the month are taken
  // from the calendar being tested.
  const cyclic = (number: number): Values[0] => [YEAR_OF_CYCLE, CyclicYear.of(number)];
  const era = (value: ChineseEra): Values[0] => [ERA, value];
  const in2024: Values[0] = [RELATED_GREGORIAN_YEAR, 2024];
  const NO_YEAR = 'Cannot determine East Asian year.';

  // Returns the date as text, or else the message left on the parsed values. The result is
  // undefined if there is neither.
  function merge(axis: TimeAxis<ChineseCalendar>, values: Values): string | undefined {
    const parsed = new Parsed(...values);
    const date = axis.createFrom(parsed, noSettings, false);
    return date ? fields(date) : parsed.message;
  }

  // Rows with conflicting values show the precedence. A related Gregorian year beats the cycle
  // fields. A cyclic year in a Qing era beats the year of that era: Kangxi 9 would be 1670, yet
  // the result is 1663. With the Yellow Emperor era a cyclic year blocks the otherwise sufficient
  // year of era, whereas a Dangi year is used despite it.
  test.each<[string, typeof CHINESE, Values, string]>([
    ['the related year first', CHINESE, [in2024, cyclic(1), [CYCLE, 77]], '2024/3/5'],
    ['a cycle and its year', VIETNAMESE, [cyclic(41), [VIETNAMESE.CYCLE, 78]], '2024/3/5'],
    ['a cyclic year in a Qing era', CHINESE, [cyclic(40), era(KANGXI), [YEAR_OF_ERA, 9]], '1663/3/5'],
    ['a year of an era', CHINESE, [era(YELLOW_EMPEROR), [YEAR_OF_ERA, 4722]], '2024/3/5'],
    ['a Dangi year', KOREAN, [cyclic(1), [KOREAN.YEAR_OF_ERA, 4357]], '2024/3/5'],
    ['no cyclic year in the current era', CHINESE, [cyclic(41), era(YELLOW_EMPEROR), [YEAR_OF_ERA, 4722]], NO_YEAR],
    ['no cyclic year alone', VIETNAMESE, [cyclic(41)], NO_YEAR],
  ])('from parsed values uses %s', (_, calendar, year, result) => {
    expect(merge(calendar.axis(), [...year, [MONTH_OF_YEAR, month('3')], [calendar.DAY_OF_MONTH, 5]])).toBe(result);
  });

  test('from parsed values uses the day of the year only if there is no month', () => {
    const onDay = (day: number, ...more: Values) => merge(CHINESE.axis(), [in2024, [DAY_OF_YEAR, day], ...more]);
    // Month 1 of 2024 has 29 days, so day 30 is 2/1. The year has 354 days, so day 355 runs over
    // into the next new year, while day 0 gives neither a date nor a message.
    expect([onDay(30), onDay(355), onDay(0)]).toEqual(['2024/2/1', '2025/1/1', undefined]);
    expect(onDay(30, [MONTH_OF_YEAR, month('3')])).toBeUndefined();
  });

  test('from a clock needs a zone', () => {
    // The instant is 2024-02-09 at 16:00 UTC. That is midnight at +08:00, where the new year has
    // just begun, but 23:00 of the old year's last day at +07:00.
    const clock = { currentTime: () => Moment.of(Date.UTC(2024, 1, 9, 16) / 1000, TimeScale.POSIX) };
    const inZone = (hours: number) => {
      const settings = new Attributes.Builder().setTimezone(ZonalOffset.ofTotalSeconds(hours * 3600)).build();
      return String(CHINESE.axis().createFrom(clock, settings));
    };
    expect([inZone(8), inZone(7)]).toEqual(['[jia-chen(2024)-1-01]', '[gui-mao(2023)-12-30]']);
    // The zone of the installed host is not used as a substitute, so without a zone in the
    // settings there is no date.
    expect(CHINESE.axis().createFrom(clock, noSettings)).toBeNull();
  });
});
