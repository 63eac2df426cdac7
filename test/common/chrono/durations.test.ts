/*
 * Checks arithmetic on durations, their measurement between two points in time, and their
 * normalization. A duration holds one sign and its amounts by unit, so sums that would need two
 * signs are rejected unless the units convert into each other. Metrics built from a list of units
 * measure a distance, and adding the result to the start must lead back to the end. Normalizers
 * then rewrite a duration, either exactly or rounded to a step or its longest unit.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import type { Normalizer } from '#chrono/engine/Normalizer.ts';
import { IsoDuration } from '#chrono/IsoDuration.ts';
import type { IsoUnit } from '#chrono/IsoUnit.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { Weekcycle } from '#chrono/Weekcycle.ts';
import type { Int64 } from '#core/Int64.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';

const { YEARS, QUARTERS, MONTHS, WEEKS, DAYS } = CalendarUnit;
const { HOURS, MINUTES, SECONDS, MILLIS, MICROS, NANOS } = ClockUnit;
const span = IsoDuration.parsePeriod;

describe('a duration', () => {
  test('sorts its amounts by unit and merges fractions of a second', () => {
    // A zero amount is skipped, so years(1) may follow years(0). The three fractions are stored
    // together as 1,000,000 + 2,000 + 3 = 1,002,003 nanoseconds.
    const built = IsoDuration.ofPositive().days(2).hours(3).years(0).years(1).millis(1).micros(2).nanos(3).build();
    expect(String(built)).toBe('P1Y2DT3H0,001002003S');
    // Reads the merged fraction in coarser units by cutting: 1,002,003 ns are 1 ms or 1,002 µs.
    // Whole seconds are a separate amount and stay 0.
    expect([MILLIS, MICROS, NANOS, SECONDS].map((unit) => built.getPartialAmount(unit))).toEqual([
      1, 1002, 1_002_003, 0,
    ]);
    expect([MILLIS, DAYS, WEEKS].map((unit) => built.contains(unit))).toEqual([true, true, false]);
    expect(String(IsoDuration.of(-3, MILLIS))).toBe('-PT0,003000000S');
    expect([IsoDuration.of(0, DAYS), IsoDuration.of(0n, DAYS)]).toEqual([IsoDuration.ZERO, IsoDuration.ZERO]);
    expect(IsoDuration.ofClockUnits(0, 0, 0)).toBe(IsoDuration.ZERO);
    expect(String(IsoDuration.compose(IsoDuration.ofCalendarUnits(1, 2, 3), IsoDuration.ofClockUnits(4, 5, 6)))).toBe(
      'P1Y2M3DT4H5M6S',
    );
  });

  // Order matters for zeros: years(1) then years(0) fails, although the reverse is allowed, while
  // millis() may not be called twice even if the first amount was 0. Months and days cannot offset
  // each other because a month has no fixed number of days. In the last row 2^62 + 2^62 = 2^63 is
  // one more than a 64-bit integer can hold.
  test.each([
    [() => IsoDuration.ofPositive().years(0).build(), 'Not set any amount and unit.'],
    [() => IsoDuration.ofPositive().years(1).years(0), 'Already registered: YEARS'],
    [() => IsoDuration.ofNegative().millis(0).millis(1), 'Called twice for: MILLIS'],
    [() => IsoDuration.ofPositive().nanos(-1), 'Illegal negative amount: -1'],
    [() => IsoDuration.ofCalendarUnits(-1, 0, 0), 'Temporal amount must be positive or zero: -1'],
    [() => IsoDuration.of(1.5, MILLIS), 'Not a whole number: 1.5'],
    [() => IsoDuration.of(1, YEARS).plus(1, Weekcycle.YEARS), 'Mixing different units of same length not allowed.'],
    [() => span('P1M').plus(span('-P1D')), 'Mixed signs in result time span not allowed: P1M PLUS -P1D'],
    [() => IsoDuration.of(2n ** 62n, HOURS).plus(2n ** 62n, HOURS), `Long overflow: (${2n ** 62n},${2n ** 62n})`],
  ])('rejects invalid amounts and units: %s', (make, message) => {
    expect(make).toThrow(message);
  });

  // Units that convert into each other can offset each other: P1DT2H is 26 hours, and 26 - 3 = 23.
  // If the signs do not clash, the other amounts stay as they are, so 90 minutes remain PT90M.
  test.each([
    ['P1DT2H', -1, DAYS, 'PT2H'],
    ['-P1DT2H', 1, DAYS, '-PT2H'],
    ['-P1DT90M', 1, DAYS, '-PT90M'],
    ['P5D', -7, DAYS, '-P2D'],
    ['P1DT2H', -3, HOURS, 'PT23H'],
    ['P1Y', 6, MONTHS, 'P1Y6M'],
    ['PT0S', -2, WEEKS, '-P2W'],
  ])('%s plus %i %s is %s', (text, amount, unit, sum) => {
    expect(String(span(text).plus(amount, unit))).toBe(sum);
  });

  // Adding a whole duration of the opposite sign also normalizes the rest, which turns 90 minutes
  // into 1H30M. Years and months are balanced as months: 12 - 6 = 6, and 8 - 12 = -4.
  test.each([
    ['-P1DT2H', 'P1D', '-PT2H'],
    ['-P1DT90M', 'P1D', '-PT1H30M'],
    ['P1Y2M', '-P2M', 'P1Y'],
    ['P1Y', '-P6M', 'P6M'],
    ['P8M', '-P1Y', '-P4M'],
    ['PT0S', '-P1D', '-P1D'],
    ['P1D', '-P1D', 'PT0S'],
    ['P1YT1S', '-PT0.5S', 'P1YT0,500000000S'],
  ])('%s plus %s is %s', (first, second, sum) => {
    expect(String(span(first).plus(span(second)))).toBe(sum);
  });

  test('supports multiplication, negation, and extracting the date or time part', () => {
    expect([3, -2, 0, 1].map((factor) => String(span('-P2DT1H').multipliedBy(factor)))).toEqual([
      '-P6DT3H',
      'P4DT2H',
      'PT0S',
      '-P2DT1H',
    ]);
    expect(String(span('-P2D').abs())).toBe('P2D');
    // Replaces the whole fraction: 500 ms become 5 ms and are not added to them.
    expect(String(span('PT1.5S').with(5, MILLIS))).toBe('PT1,005000000S');
    expect(String(span('P1DT2H').with(0, HOURS))).toBe('P1D');
    expect(String(span('-P1Y2DT5M').toCalendarPeriod())).toBe('-P1Y2D');
    expect(span('PT5M').toCalendarPeriod()).toBe(IsoDuration.ZERO);
    // The result is 2 × 24 + 3 = 51 hours; the week does not enter into it.
    expect(String(span('P1W2DT3H').toClockPeriodWithDaysAs24Hours())).toBe('PT51H');
    // Durations with different signs cannot be merged into one, so union() returns both of them.
    expect(span('P1D').union(span('-PT1H')).map(String)).toEqual(['P1D', '-PT1H']);
    expect(span('P1D').union(span('PT1H')).map(String)).toEqual(['P1DT1H']);
    expect(span('P1D').equals(span('-P1D'))).toBe(false);
    // Equal durations need equal hash codes, whatever steps they were built in.
    expect(span('P1DT1H').hashCode()).toBe(span('PT1H').plus(1, DAYS).hashCode());
  });

  test('is compared relative to a base date', () => {
    const [days, month] = [span('P30D'), span('P1M')];
    // From 1 February 2024 a month has 29 days and is shorter than 30 days; from 1 March it has 31
    // and is longer.
    expect(IsoDuration.comparator(PlainDate.of(2024, 2, 1))(days, month)).toBe(1);
    expect(IsoDuration.comparator(PlainDate.of(2024, 3, 1))(days, month)).toBe(-1);
    expect(IsoDuration.comparator(PlainDate.of(2024, 3, 1))(days.inverse(), month)).toBe(-1);
  });

  test('adds years and months to a date in one step, then days', () => {
    // One month after 31 January is capped at 29 February, and the extra day then leads to 1
    // March.
    expect(String(PlainDate.of(2024, 1, 31).plus(span('P1M1D')))).toBe('2024-03-01');
    // Thirteen months in one step lead to 2021-03-29, then one day to the 30th. Adding the year
    // first would cap the date at 28 February and end on 2021-03-29.
    expect(String(PlainDate.of(2020, 2, 29).plus(span('P1Y1M1D')))).toBe('2021-03-30');
    // Subtraction runs the other way round, days first: 30 March becomes the 29th, and 13 months
    // back is 2020-02-29. Taking the months first would end on 28 February.
    expect(String(PlainDate.of(2021, 3, 30).minus(span('P1Y1M1D')))).toBe('2020-02-29');
    expect(String(PlainDate.of(2021, 3, 30).plus(span('-P1Y1M1D')))).toBe('2020-02-29');
  });
});

describe('a metric', () => {
  const date = (text: string) => PlainDate.of(...(text.split('-').map(Number) as [number, number, number]));

  // The order in which units are passed does not matter. From 2020-02-29 to 2021-02-28 no full
  // year has passed because day 29 is not reached: 11 months lead to 29 January, and 30 days
  // remain. The last row starts on the first day of week-based year 2020, and two such years later
  // comes 2022-01-03, two days before the end.
  test.each<[string, string, string, IsoUnit[]]>([
    ['2020-01-31', '2021-03-05', 'P1Y1M5D', [YEARS, MONTHS, DAYS]],
    ['2021-03-05', '2020-01-31', '-P1Y1M5D', [DAYS, YEARS, MONTHS]],
    ['2020-02-29', '2021-03-29', 'P1Y1M', [YEARS, MONTHS, DAYS]],
    ['2020-02-29', '2021-02-28', 'P11M30D', [YEARS, MONTHS, DAYS]],
    ['2020-01-31', '2020-12-31', 'P3Q2M', [QUARTERS, MONTHS]],
    ['2020-01-01', '2020-01-20', 'P2W5D', [WEEKS, DAYS]],
    ['2020-01-01', '2020-01-01', 'PT0S', [YEARS]],
    ['2019-12-30', '2022-01-05', 'P2Y2D', [Weekcycle.YEARS, WEEKS, DAYS]],
  ])('measures %s to %s as %s', (start, end, text, units) => {
    expect(String(date(start).until(date(end), IsoDuration.in(...units)))).toBe(text);
  });

  test('returns a duration that, added to the start, gives the end', () => {
    const random = randomNumbers();
    const metric = IsoDuration.in(YEARS, MONTHS, DAYS, HOURS, MINUTES, SECONDS, NANOS);
    // Dates cover 2000 days from 1970. The largest time, about 2^30 × 80,000 = 85.9 trillion
    // nanoseconds, stays below the 86.4 trillion of a day, and the extra 0 or 1 makes the last
    // digit vary.
    const randomTimestamp = () =>
      PlainDate.of(random(2000), EpochDays.UNIX).at(PlainTime.createFromNanos(random(2 ** 30) * 80_000 + random(2)));
    for (let i = 0; i < 20_000; i++) {
      const [start, end] = [randomTimestamp(), randomTimestamp()].sort((a, b) => a.compareTo(b)) as [
        PlainTimestamp,
        PlainTimestamp,
      ];
      const found = start.until(end, metric);
      expect(String(start.plus(found))).toBe(String(end));
      // Measuring backwards must give the same amounts with the opposite sign.
      expect(found.equals(end.until(start, metric).inverse())).toBe(true);
      // Lists the found amounts by unit name. Units with a zero amount may be absent, hence the
      // optional type and the fallback to 0 below.
      const {
        MONTHS: months,
        DAYS: days,
        HOURS: hours,
      } = Object.fromEntries(found.getTotalLength().map(({ amount, unit }) => [String(unit), amount])) as Record<
        string,
        Int64 | undefined
      >;
      // Amounts must carry into the next larger unit, so 12 months, 31 days or 24 hours may not be
      // left over.
      expect([(months ?? 0) < 12, (days ?? 0) < 31, (hours ?? 0) < 24]).toEqual([true, true, true]);
    }
  });

  test('merges fractions of a second into one amount', () => {
    // The fraction is 2 ms, 3 µs and 4 ns. With MICROS as the smallest unit the last 4 ns are
    // dropped, whereas the clock units keep them.
    const end = PlainTime.of(0, 0, 1, 2_003_004);
    expect(String(PlainTime.MIN.until(end, IsoDuration.in(SECONDS, MILLIS, MICROS)))).toBe('PT1,002003000S');
    expect(String(PlainTime.MIN.until(end, IsoDuration.inClockUnits()))).toBe('PT1,002003004S');
  });

  test('with a zone accounts for daylight saving time', () => {
    installHost({ timeZone: 'Europe/Berlin' });
    const berlin = Timezone.of('Europe/Berlin');
    // Berlin moves its clocks from 2:00 to 3:00 in this night, so only 23 hours pass from noon to
    // noon. Without the zone the local times are 24 hours apart.
    const [start, end] = [PlainTimestamp.of(2024, 3, 30, 12, 0), PlainTimestamp.of(2024, 3, 31, 12, 0)];
    expect(String(start.until(end, IsoDuration.in(berlin, HOURS)))).toBe('PT23H');
    expect(String(end.until(start, IsoDuration.in(berlin, HOURS)))).toBe('-PT23H');
    expect(String(start.until(end, IsoDuration.in(HOURS)))).toBe('PT24H');
  });

  test('rejects missing and duplicate units', () => {
    expect(() => IsoDuration.in()).toThrow('Missing units.');
    expect(() => IsoDuration.in(DAYS, YEARS, DAYS)).toThrow('Duplicate unit: DAYS');
  });
});

// Weeks survive only as the sole calendar unit. In P2WT25H the 25 hours yield a day, which forces
// the weeks into days as well: 14 + 1 = 15. With hours kept apart no day arises, so P2W stays.
test.each<[string, string, string]>([
  ['P1Y14M', 'P2Y2M', 'P2Y2M'],
  ['-PT90M', '-PT1H30M', '-PT1H30M'],
  ['PT25H', 'P1DT1H', 'PT25H'],
  ['P2W3D', 'P17D', 'P17D'],
  ['P2W', 'P2W', 'P2W'],
  ['P2WT25H', 'P15DT1H', 'P2WT25H'],
  ['P1M2W', 'P1M14D', 'P1M14D'],
  ['P1E1Q', 'P10Y3M', 'P10Y3M'],
  ['PT59.5S', 'PT59,500000000S', 'PT59,500000000S'],
  ['PT0S', 'PT0S', 'PT0S'],
])('%s normalizes to %s, or to %s if hours are not converted to days', (text, mixed, separate) => {
  expect(String(span(text).with(IsoDuration.STD_PERIOD))).toBe(mixed);
  expect(String(span(text).with(IsoDuration.STD_CLOCK_PERIOD))).toBe(separate);
});

test('normalizing preserves week-based years, and throws if it would add ordinary years', () => {
  const years = IsoDuration.of(2, Weekcycle.YEARS);
  expect(years.plus(5, MONTHS).with(IsoDuration.STD_PERIOD).equals(years.plus(5, MONTHS))).toBe(true);
  // Fourteen months would become one year and two months, and that ordinary year may not stand
  // next to week-based years. Five months yield no year and pass.
  expect(() => years.plus(14, MONTHS).with(IsoDuration.STD_PERIOD)).toThrow('Mixing different units of same length');
});

const { approximateHours, approximateMinutes, approximateSeconds } = IsoDuration;
const [longest, weeks] = [IsoDuration.approximateMaxUnitOnly(), IsoDuration.approximateMaxUnitOrWeeks()];

// Rounding goes to the nearest step, with halves going up: 67.5 minutes are 4.5 steps of 15 and
// become 75, and 45 seconds in steps of 10 become 50. Weeks come into play from seven days on, so
// 6 days stay, 10 days (1.43 weeks) become one week and 11 days (1.57) two. The sign is kept and
// does not affect the rounding of -P10D.
test.each<[string, string, Normalizer]>([
  ['P1Y5M', 'P1Y', longest],
  ['P1Y7M', 'P2Y', longest],
  ['P40D', 'P1M', longest],
  ['P10D', 'P10D', longest],
  ['PT1H40M', 'PT2H', longest],
  ['P1Q', 'P3M', longest],
  ['P1I', 'P1000Y', longest],
  ['PT0.9S', 'PT0S', longest],
  ['P6D', 'P6D', weeks],
  ['-P10D', '-P1W', weeks],
  ['P11D', 'P2W', weeks],
  ['-PT1H40M', '-PT2H', approximateHours(1)],
  ['PT10M', 'PT0S', approximateHours(1)],
  ['P1Y2M3DT4H31M', 'P1Y2M3DT4H', approximateHours(1)],
  ['P1M1DT7H', 'P1M1DT5H', approximateHours(5)],
  ['PT1H7M30S', 'PT1H15M', approximateMinutes(15)],
  ['PT75M', 'PT1H15M', approximateMinutes(25)],
  ['PT45S', 'PT50S', approximateSeconds(10)],
  ['PT44S', 'PT40S', approximateSeconds(10)],
])('%s is approximated as %s', (text, expected, normalizer) => {
  expect(String(span(text).with(normalizer))).toBe(expected);
});

test('an approximation step must be a positive integer', () => {
  // The step is checked when the normalizer is created, not when it is applied, and a fraction
  // such as 1.5 gets the same message as zero.
  for (const steps of [0, 1.5]) expect(() => approximateHours(steps)).toThrow(`Step width is not positive: ${steps}`);
});
