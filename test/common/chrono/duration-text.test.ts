/*
 * Checks the text forms of durations in both directions. Durations are printed in a default style
 * that keeps their units and in stricter ISO-8601 and XML styles that merge some of them, and
 * texts are parsed back with exact error positions. Random durations tie the two directions
 * together. Restricted parsers and patterns for a chosen set of units come last.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { IsoDuration } from '#chrono/IsoDuration.ts';
import type { IsoUnit } from '#chrono/IsoUnit.ts';
import { Weekcycle } from '#chrono/Weekcycle.ts';
import { randomNumbers } from '../../random.ts';

const { DECADES, YEARS, QUARTERS, MONTHS, WEEKS, DAYS } = CalendarUnit;
const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;
/**
 * The parsers are taken off the class and called bare, so they must work without IsoDuration as
 * their receiver.
 */
const { parsePeriod, parseCalendarPeriod, parseClockPeriod, parseWeekBasedPeriod } = IsoDuration;
/**
 * The false stands for "not negative"; the amounts themselves carry no sign.
 */
const of = (...amounts: [IsoUnit, number][]) => IsoDuration.create(new Map(amounts), false);

// The columns are the default, ISO-8601 and XML texts. ISO keeps weeks only when they stand alone,
// otherwise P2W3D becomes 2 × 7 + 3 = 17 days, and XML turns even P2W into P14D. Decades merge
// into years (10 + 3 = 13) and quarters into months (3 + 2 = 5). Week-based years print as a plain
// Y only next to weeks, and by their full name otherwise. XML differs in its decimal point as
// well.
test.each<[IsoDuration, string, string, string]>([
  [IsoDuration.ZERO, 'PT0S', 'PT0S', 'PT0S'],
  [parsePeriod('P1Y2M3DT4H5M6.5S'), 'P1Y2M3DT4H5M6,500000000S', 'P1Y2M3DT4H5M6,500000000S', 'P1Y2M3DT4H5M6.500000000S'],
  [of([NANOS, 1_500_000_000], [SECONDS, 1]), 'PT2,500000000S', 'PT2,500000000S', 'PT2.500000000S'],
  [of([WEEKS, 2]), 'P2W', 'P2W', 'P14D'],
  [of([WEEKS, 2], [DAYS, 3]), 'P2W3D', 'P17D', 'P17D'],
  [of([WEEKS, 2], [HOURS, 1]), 'P2WT1H', 'P14DT1H', 'P14DT1H'],
  [of([DECADES, 1], [YEARS, 3]), 'P1E3Y', 'P13Y', 'P13Y'],
  [of([QUARTERS, 1], [MONTHS, 2]), 'P1Q2M', 'P5M', 'P5M'],
  [of([Weekcycle.YEARS, 2], [WEEKS, 3], [DAYS, 4]), 'P2Y3W4D', 'P2Y25D', 'P2Y25D'],
  [
    of([Weekcycle.YEARS, 2], [HOURS, 1]),
    'P2{WEEK_BASED_YEARS}T1H',
    'P2{WEEK_BASED_YEARS}T1H',
    'P2{WEEK_BASED_YEARS}T1H',
  ],
])('formats %s in the default, ISO-8601 and XML styles', (span, text, iso, xml) => {
  expect([String(span), span.toStringISO(), span.toStringXML()]).toEqual([text, iso, xml]);
});

test('ISO-8601 formatting rejects negative durations and special units', () => {
  expect(IsoDuration.of(-1, DAYS).toStringXML()).toBe('-P1D');
  expect(() => IsoDuration.of(-1, DAYS).toStringISO()).toThrow('Negative sign not allowed in ISO-8601.');
  // A unit with its own rule for invalid dates has no standard letter, so it prints in braces and
  // ISO output refuses it.
  const special = IsoDuration.of(1, MONTHS.nextValidDate());
  expect(String(special)).toBe('P1{M-NEXT_VALID_DATE}');
  expect(() => special.toStringISO()).toThrow('Special units cannot be output in ISO-mode: P1{M-NEXT_VALID_DATE}');
});

test('random durations round-trip through their strings', () => {
  const random = randomNumbers();
  // MILLIS and MICROS are left out because fractions of a second are merged into nanoseconds.
  const units = [...CalendarUnit.values(), HOURS, MINUTES, SECONDS, NANOS];
  for (let i = 0; i < 20_000; i++) {
    // Each unit joins with a chance of about one in three, and the upper bound varies from 10 to a
    // billion so that short and long numbers both occur.
    const amounts = new Map(units.filter(() => random(3) === 0).map((unit) => [unit, random(10 ** (1 + random(9)))]));
    const nanos = amounts.get(NANOS);
    // Keeps the fraction below one second. Whole seconds held as nanoseconds would be printed as
    // part of the seconds and would not come back as the same amounts.
    if (nanos) amounts.set(NANOS, nanos % 1e9);
    const span = IsoDuration.create(amounts, random(2) === 0);
    expect(parsePeriod(String(span)).equals(span)).toBe(true);
    // XML text has lost units such as weeks and decades, so the result may differ from the
    // original in its units. Both sides are normalized before they are compared.
    const common = parsePeriod(span.toStringXML());
    expect(common.with(IsoDuration.STD_CLOCK_PERIOD).toStringXML()).toBe(
      span.with(IsoDuration.STD_CLOCK_PERIOD).toStringXML(),
    );
  }
});

describe('parsing a duration', () => {
  // Fraction digits after the ninth are cut off, not rounded, and a negative zero loses its sign.
  // In the alternative format, three digits after the year are days: P2012-065 is 2012 years and
  // 65 days.
  test.each([
    ['PT0.1234567891S', 'PT0,123456789S'],
    ['PT1.', 'PT1S'],
    ['-PT0S', 'PT0S'],
    ['P0000000000000000000000000005D', 'P5D'],
    ['P9223372036854775807D', 'P9223372036854775807D'],
    ['P0001-02-15T10:30:15,5', 'P1Y2M15DT10H30M15,500000000S'],
    ['P00010215T103015', 'P1Y2M15DT10H30M15S'],
    ['P2012-065', 'P2012Y65D'],
    ['P2012065', 'P2012Y65D'],
    ['-P1DT12:30', '-P1DT12H30M'],
  ])('parses %s as %s', (text, span) => {
    expect(String(parsePeriod(text))).toBe(span);
  });

  // errorIndex counts from 0. In P1M1M it points at the second M (4), but a number too large for
  // 64 bits is reported at its first digit (1), as is 9223372036854775808, one more than the
  // maximum.
  test.each([
    ['', 'Empty period string. (errorIndex: 0)'],
    ['-', "Format symbol 'P' expected: - (errorIndex: 1)"],
    ['P', 'P (errorIndex: 1)'],
    ['PT', 'PT (errorIndex: 2)'],
    ['PY', 'PY (errorIndex: 1)'],
    ['P1M1M', 'Duplicate unit items: P1M1M (errorIndex: 4)'],
    ['P1D1W', 'Wrong order of unit items: P1D1W (errorIndex: 4)'],
    ['P1YM', "Unexpected char 'M' found: P1YM (errorIndex: 3)"],
    ['P1X', "Symbol 'X' not supported: P1X (errorIndex: 2)"],
    ['P1,5DT2H', 'Decimal separator misplaced: P1,5D (errorIndex: 2)'],
    ['PT1.5H', 'Second symbol expected: PT1.5H (errorIndex: 5)'],
    ['P9223372036854775808D', 'P9223372036854775808D (errorIndex: 1)'],
    ['P1Y2M3', 'Cannot parse: P1Y2M3 (errorIndex: 2)'],
    ['P0000-13-00', 'ISO-8601 prohibits months-part > 12: P0000-13-00 (errorIndex: 6)'],
    ['PT25', 'ISO-8601 prohibits hours-part > 24: PT25 (errorIndex: 2)'],
    ['P0001-02-03T4H', 'P0001-02-03T4H'],
  ])('rejects %j', (text, message) => {
    expect(() => parsePeriod(text)).toThrow(message);
  });

  test('rejects a million digits', () => {
    // Checks just the end of the message, which places the error at the first digit as for other
    // oversized numbers.
    expect(() => parsePeriod(`P${'9'.repeat(1_000_000)}D`)).toThrow('(errorIndex: 1)');
  });

  test.each([
    [parseClockPeriod, 'P1D', "Format symbol 'T' expected: P1D (errorIndex: 1)"],
    [parseClockPeriod, 'P1DT1H', 'Unexpected date component found: P1DT1H (errorIndex: 1)'],
    [parseCalendarPeriod, 'P1DT1H', 'Unexpected time component found: P1DT1H (errorIndex: 3)'],
    [parseWeekBasedPeriod, 'P2Y3', 'Unit symbol expected: P2Y3 (errorIndex: 4)'],
  ])('can be restricted to some units (%#)', (parse, text, message) => {
    expect(() => parse(text)).toThrow(message);
  });

  test('parses week-based years', () => {
    // In this parser Y stands for week-based years, where parsePeriod reads calendar years.
    const span = parseWeekBasedPeriod('P2Y3W4D');
    expect(span.getPartialAmount(Weekcycle.YEARS)).toBe(2);
    expect(String(span)).toBe('P2Y3W4D');
  });
});

test('a pattern formats and parses the units that it contains', () => {
  const clock = IsoDuration.formatter(ClockUnit, 'hh:mm');
  expect(String(clock.parse('10:30'))).toBe('PT10H30M');
  expect(clock.format(parsePeriod('PT10H30M'))).toBe('10:30');
  // The pattern is checked when the formatter is created, before anything is formatted.
  expect(() => IsoDuration.formatter('x')).toThrow('Unsupported pattern symbol: x');
  const joda = IsoDuration.Formatter.ofJodaStyle();
  // Joda style puts the sign on each amount instead of in front of the P, and prints a zero
  // duration as a bare P.
  const texts = ['PT0S', '-P1Y2M', 'PT1.5S', 'P3W4DT5H6M'].map((text) => joda.format(parsePeriod(text)));
  expect(texts).toEqual(['P', 'P-1Y-2M', 'PT1.500000000S', 'P3W4DT5H6M']);
});
