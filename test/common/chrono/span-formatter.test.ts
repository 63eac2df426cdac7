/*
 * Checks a pattern-based formatter for time spans through a minimal subclass and span type defined
 * here. The formatter reads amounts from a Span by unit when it prints, and when it parses it
 * collects amounts by unit and hands them to convert with the sign. Tables cover printing,
 * parsing, texts that do not match, and patterns that are already refused by the constructor.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import type { ChronoUnit } from '#chrono/engine/ChronoUnit.ts';
import type { ValueType } from '#chrono/engine/ValueType.ts';
import { TimeSpanFormatter } from '#chrono/format/TimeSpanFormatter.ts';
import { IllegalArgumentException, NullPointerException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';

const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;
/**
 * Y maps to a calendar unit while Formatter defaults to ClockUnit, so a parsed year is refused
 * with a type mismatch.
 */
const UNITS = new Map<string, ChronoUnit>([
  ['Y', CalendarUnit.YEARS],
  ['h', HOURS],
  ['m', MINUTES],
  ['s', SECONDS],
  ['f', NANOS],
]);

class Span {
  constructor(
    readonly amounts: ReadonlyMap<ChronoUnit, Int64>,
    private readonly negative = false,
  ) {}

  /**
   * A unit without an entry counts as 0, which is why an empty span prints as "00" with the
   * pattern hh.
   */
  getPartialAmount(unit: ChronoUnit): Int64 {
    return this.amounts.get(unit) ?? 0;
  }
  isNegative(): boolean {
    return this.negative;
  }
  /**
   * Lists the amounts in insertion order, joined by commas, so the parsing tests also pin the
   * order in which units were stored.
   */
  toString(): string {
    return `${this.negative ? '-' : ''}${Array.from(this.amounts, ([unit, amount]) => `${amount}${unit}`).join()}`;
  }
}

class Formatter extends TimeSpanFormatter<ChronoUnit, Span> {
  constructor(pattern: string, type: ValueType<ChronoUnit> = ClockUnit) {
    // The base constructor already resolves symbols through getUnit, so getUnit must not rely on
    // instance fields set after this call.
    super(type, pattern);
  }
  getUnit(symbol: string): ChronoUnit {
    // An unknown symbol gives undefined despite the cast, and the constructor then throws "Missing
    // unit."
    return UNITS.get(symbol) as ChronoUnit;
  }
  convert(amounts: ReadonlyMap<ChronoUnit, Int64>, negative: boolean): Span {
    return new Span(amounts, negative);
  }
}

/** Creates a span from hours, minutes, seconds and nanoseconds. */
function span(...amounts: number[]): Span {
  // Arguments are matched to units by position, and omitted ones get no entry: span(12) holds
  // hours alone.
  return new Span(new Map(amounts.map((amount, i) => [[HOURS, MINUTES, SECONDS, NANOS][i] as ChronoUnit, amount])));
}

/**
 * The sign is kept apart from the amount, so minus(5) stores 5 and a negative flag.
 */
const minus = (hours: number) => new Span(new Map([[HOURS, hours]]), true);

describe('a time span pattern', () => {
  // An optional section is printed if anything inside it is nonzero: 12 h 0 min 5 s keeps ":00"
  // because of the nested seconds. Fractions are cut, not rounded, so 999,999,999 ns prints as
  // .999. Of two alternatives the first is used, even for 0. A doubled apostrophe prints one.
  test.each([
    ['hh[:mm[:ss]]', span(12, 0, 5), '12:00:05'],
    ['hh[:mm[:ss]]', span(12), '12'],
    ['hh[:mm[:ss]]', span(), '00'],
    ['s.fff', span(0, 0, 5, 123_456_789), '5.123'],
    ['s.fff', span(0, 0, 5, 999_999_999), '5.999'],
    ['+hh', span(5), '+05'],
    ['+hh', minus(5), '-05'],
    ["h'h'|m'm'", span(0, 5), '0h'],
    ["[h'h'][m'm']", span(), ''],
    ["''h'it''s'{h}", span(5), "'5it's5}"],
  ])('%s formats %s as "%s"', (pattern, value, text) => {
    expect(new Formatter(pattern).format(value)).toBe(text);
  });

  // Adjacent digits are divided by reserving the fixed width of the later fields, so #hmm reads
  // 930 as 9 and 30. A fraction is scaled to nanoseconds, making ",5" 500,000,000. The 18-digit
  // hours must come back exactly, although a plain number would round them.
  test.each([
    ['hh[:mm[:ss[,fffffffff]]]', '12:30', '12HOURS,30MINUTES'],
    ['hh[:mm[:ss[,fffffffff]]]', '12:30:15,5', '12HOURS,30MINUTES,15SECONDS,500000000NANOS'],
    ['hh[:mm[:ss[,fffffffff]]]', '12:30:15.000000001', '12HOURS,30MINUTES,15SECONDS,1NANOS'],
    ['hh[mm[ss[,fffffffff]]]', '123015', '12HOURS,30MINUTES,15SECONDS'],
    ['#hmm', '930', '9HOURS,30MINUTES'],
    ['#hmm', '1230', '12HOURS,30MINUTES'],
    ['##h', '123', '123HOURS'],
    ['-hh', '-05', '-5HOURS'],
    ['-hh', '05', '5HOURS'],
    ["h'h'|m'm'", '5m', '5MINUTES'],
    ["s's'[h'h'|m'm']", '1s5h', '1SECONDS,5HOURS'],
    ["s's'[h'h'|m'm']", '1s5m', '1SECONDS,5MINUTES'],
    ["h':'h", '5:5', '5HOURS'],
    ["[-h'h'][-m'm']", '-1h2m', '1HOURS,2MINUTES'],
    ['hhhhhhhhhhhhhhhhhh', '999999999999999999', '999999999999999999HOURS'],
  ])('%s parses %s', (pattern, text, expected) => {
    const formatter = new Formatter(pattern);
    expect(`${formatter.parse(text)}`).toBe(expected);
    // Parsing from index 2 skips the PT prefix and must give the same result.
    expect(`${formatter.parse(`PT${text}`, 2)}`).toBe(expected);
  });
});

// A literal dot does not match a comma, + demands a sign, and a unit that occurs twice must have
// the same value both times.
test.each([
  ['hh[:mm]', '1230', 'Unparsed trailing characters found: "30" in "1230 (errorIndex: 2)'],
  ['s.fff', '5,5', 'Cannot parse: 5,5 (errorIndex: 0)'],
  ['-hh', '+05', 'Cannot parse: +05 (errorIndex: 0)'],
  ['+hh', '05', 'Cannot parse: 05 (errorIndex: 0)'],
  ["h':'h", '5:6', 'Cannot parse: 5:6 (errorIndex: 2)'],
  ['Y', '5', 'Duration type mismatched: {YEARS=5} (errorIndex: 1)'],
])('the pattern %s rejects %s', (pattern, text, message) => {
  expect(() => new Formatter(pattern).parse(text)).toThrow(message);
});

// The pattern ##h allows three digits, and 1e9 nanoseconds are a whole second, which no fraction
// can show.
test.each([
  ['##h', span(1234), 'Too many digits for: HOURS [1234HOURS'],
  ['f', span(0, 0, 0, 1e9), 'Too many nanoseconds, consider normalization: '],
])('the pattern %s cannot format %s', (pattern, value, message) => {
  expect(() => new Formatter(pattern).format(value)).toThrow(message);
});

test.each([
  ['', 'Missing format pattern.'],
  ['##', 'Missing format pattern.'],
  ['[h', 'Open square bracket without closing one.'],
  ['h]', 'Closing square bracket without open one.'],
  ['[]', 'Optional section is empty.'],
  ['[h|]', 'Optional section must not start or end with an or-operator.'],
  ['|h', 'Pattern must not start or end with an or-operator.'],
  ["#'x'", 'Char # must be followed by unit symbol.'],
  ["'abc", "String literal in pattern not closed: 'abc"],
  ['#f', 'Combination of # and f-symbol not allowed.'],
  ['f'.repeat(10), 'Fraction width out of bounds: 10'],
  ['h'.repeat(19), 'Min width out of bounds: 19'],
  [`${'#'.repeat(18)}h`, 'Max width out of bounds: 19'],
  ['x', 'Missing unit.'],
])('"%s" is an invalid pattern', (pattern, message) => {
  expect(() => new Formatter(pattern)).toThrow(message);
});

test('a formatter requires a unit type and balanced brackets', () => {
  // A default parameter replaces undefined but not null, so null reaches the base class and its
  // check.
  expect(() => new Formatter('h', null as never)).toThrow(new NullPointerException('Missing unit type.'));
  expect(() => new Formatter('[h')).toThrow(IllegalArgumentException);
});
