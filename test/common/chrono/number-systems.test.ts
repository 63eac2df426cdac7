/*
 * Checks number systems in both directions: writing integers as numerals and reading them back,
 * strictly or not. Fixed samples pin down the notation, a sweep confirms that strict parsing
 * accepts whatever formatting produces, and further tables list the looser input that is also read
 * and the input that is refused.
 */
import { describe, expect, test } from 'vitest';
import { Leniency } from '#chrono/format/Leniency.ts';
import { NumberSystem } from '#chrono/format/NumberSystem.ts';
import { ArithmeticException, IllegalArgumentException, NumberFormatException } from '#core/errors.ts';

const { ARABIC, ARABIC_INDIC, DOZENAL, ETHIOPIC, JAPANESE, ROMAN, THAI } = NumberSystem;

// Dozenal has base 12, so 23 is 1 * 12 + 11 and 20746 is 12 ** 4 + 10. Ethiopic groups by hundreds
// and ten thousands and leaves out a leading one: 12345 is the sign for 10000, then 23, the sign
// for 100, then 45.
test.each([
  [ARABIC_INDIC, 2024, '٢٠٢٤'],
  [DOZENAL, 23, '1\u218b'],
  [DOZENAL, 144, '100'],
  [DOZENAL, 20_746, '1000\u218a'],
  [ETHIOPIC, 11, '፲፩'],
  [ETHIOPIC, 100, '፻'],
  [ETHIOPIC, 101, '፻፩'],
  [ETHIOPIC, 1000, '፲፻'],
  [ETHIOPIC, 10_000, '፼'],
  [ETHIOPIC, 10_001, '፼፩'],
  [ETHIOPIC, 12_345, '፼፳፫፻፵፭'],
  [ETHIOPIC, 1_000_000, '፻፼'],
  [JAPANESE, 11, '十一'],
  [JAPANESE, 101, '百一'],
  [JAPANESE, 2024, '二千二十四'],
  [JAPANESE, 9999, '九千九百九十九'],
  [ROMAN, 1994, 'MCMXCIV'],
  [ROMAN, 3999, 'MMMCMXCIX'],
])('%s formats %i as %s', (system, number, numeral) => {
  expect(system.toNumeral(number)).toBe(numeral);
});

test.each(NumberSystem.values())('%s round-trips, using only its own digits', (system) => {
  const largest = system === JAPANESE ? 9999 : system === ROMAN ? 3999 : 2 ** 31 - 1;
  // The step is 1 up to 40 and then about a fortieth of the number, so small numbers are all
  // covered and even 2 ** 31 - 1 is approached in under a thousand rounds.
  for (let number = 1; number <= largest; number += Math.ceil(number / 40)) {
    const numeral = system.toNumeral(number);
    expect(system.toInteger(numeral, Leniency.STRICT)).toBe(number);
    // Array.from splits by code point, so a digit outside the basic plane would stay whole.
    expect(Array.from(numeral).every((digit) => system.contains(digit))).toBe(true);
  }
});

// Without strictness Roman letters are simply added or subtracted: IIX is 10 - 1 - 1 and DCD is
// 500 + 400. Ethiopic skips unknown characters, so "abc" gives 0.
test.each([
  [ARABIC, '+5', 5],
  [ARABIC, '-0', 0],
  [ARABIC, '١٢', 12],
  [ARABIC, '\u{1d7d9}\u{1d7e3}', 11],
  [DOZENAL, '1B', 23],
  [ETHIOPIC, 'abc', 0],
  [JAPANESE, '二二', 4],
  [ROMAN, 'xiv', 14],
  [ROMAN, 'IIII', 4],
  [ROMAN, 'IM', 999],
  [ROMAN, 'IIX', 8],
  [ROMAN, 'DCD', 900],
])('%s also parses %s', (system, numeral, number) => {
  expect(system.toInteger(numeral)).toBe(number);
});

describe('invalid input', () => {
  test.each([
    [ARABIC, '-5', 'Cannot convert negative number: -5'],
    [ARABIC, '', "Invalid number format: ''"],
    [ARABIC, '12a', "Invalid number format: '12a'"],
    [ARABIC, '2147483648', "Invalid number format: '2147483648'"],
    [THAI, '๑x', "Invalid number format: '1"],
    [DOZENAL, '1c', "Invalid number format: '1c'"],
    [ROMAN, '', 'Empty Roman numeral.'],
    [ROMAN, 'XA', 'Invalid Roman digit: A'],
    [ROMAN, 'MMMM', 'Roman numbers bigger than 3999 not supported.'],
  ])('%s rejects "%s"', (system, numeral, message) => {
    // toThrow checks either the class or the message, hence two calls.
    expect(() => system.toInteger(numeral)).toThrow(NumberFormatException);
    expect(() => system.toInteger(numeral)).toThrow(message);
  });

  // Several of these are read without complaint by the default mode tested above.
  test.each([
    ['IIII', 'Roman numeral contains more than 3 equal letters in sequence: IIII'],
    ['IM', 'Not conform with modern usage: IM'],
    ['VX', 'Not conform with modern usage: VX'],
    ['IIX', 'Not conform with modern usage: IIX'],
    ['DCD', 'Roman number contains invalid sequence DCD.'],
    ['LXL', 'Roman number contains invalid sequence LXL.'],
    ['VIV', 'Roman number contains invalid sequence VIV.'],
  ])('strict Roman parsing rejects %s', (numeral, message) => {
    expect(() => ROMAN.toInteger(numeral, Leniency.STRICT)).toThrow(message);
  });

  test('malformed Japanese and overflowing Ethiopic numerals throw', () => {
    // A unit may not be followed by an equal or larger one.
    for (const numeral of ['十十', '十百', '千千', '二x']) {
      expect(() => JAPANESE.toInteger(numeral)).toThrow(`Invalid Japanese numeral: ${numeral}`);
    }
    // Each further sign multiplies by 10000, and 10000 ** 3 exceeds the 32-bit range.
    expect(() => ETHIOPIC.toInteger('፩፼፼፼')).toThrow(new ArithmeticException('integer overflow'));
  });

  test.each([
    [ARABIC, -1, 'Cannot convert: -1'],
    [THAI, 0.5, 'Cannot convert: 0.5'],
    [ETHIOPIC, 0, 'Can only convert positive numbers: 0'],
    [JAPANESE, 10_000, 'Cannot convert: 10000'],
    [ROMAN, 4000, 'Out of range (1-3999): 4000'],
  ])('%s cannot format %d', (system, number, message) => {
    expect(() => system.toNumeral(number)).toThrow(new IllegalArgumentException(message));
  });
});

test('a numeral can be appended to a buffer', () => {
  let text = 'M';
  // The return value counts only the characters appended, so the "M" already in the buffer is left
  // out.
  expect(ROMAN.toNumeral(14, { append: (numeral) => (text += numeral) })).toBe(3);
  expect(text).toBe('MXIV');
});
