import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import type { Numerals } from './Numerals.ts';

/** Creates the decimal system of a script whose ten digits are consecutive code points, starting at `zero`. */
export function decimalNumerals(zero: string): Numerals {
  const shift = zero.charCodeAt(0) - 48;
  const shifted = (text: string, by: number) => text.replace(/./gs, (c) => String.fromCharCode(c.charCodeAt(0) + by));
  return {
    digits: shifted('0123456789', shift),
    format: (number) => shifted(formatInRadix(number, 10), shift),
    parse: (numeral) => {
      const text = shifted(numeral, -shift);
      return parse(numeral, text, text.replace(/\p{Nd}/gu, toAsciiDigit), /^[+-]?[0-9]+$/, 10);
    },
  };
}

/** Base 12, with the Unicode digits for ten and eleven. */
export const dozenalNumerals: Numerals = {
  digits: '0123456789\u218a\u218b',
  format: (number) => formatInRadix(number, 12).replaceAll('a', '\u218a').replaceAll('b', '\u218b'),
  parse: (numeral) => {
    const text = numeral.replaceAll('\u218a', 'a').replaceAll('\u218b', 'b');
    return parse(numeral, text, text, /^[+-]?[0-9ab]+$/i, 12);
  },
};

function formatInRadix(number: number, radix: number): string {
  if (!Number.isInteger(number) || number < 0) throw new IllegalArgumentException(`Cannot convert: ${number}`);
  return number.toString(radix);
}

function parse(numeral: string, text: string, ascii: string, pattern: RegExp, radix: number): number {
  const value = pattern.test(ascii) ? Number.parseInt(ascii, radix) : Number.NaN;
  if ((value | 0) !== value) throw new NumberFormatException(`Invalid number format: '${text}'`);
  if (value < 0) throw new NumberFormatException(`Cannot convert negative number: ${numeral}`);
  return value + 0; // `+ 0` turns -0 into 0.
}

/** Converts any Unicode decimal digit to ASCII. Digits come in runs of ten, so its position in the run is its value. */
function toAsciiDigit(digit: string): string {
  const code = digit.codePointAt(0) as number;
  let before = 0;
  while (/\p{Nd}/u.test(String.fromCodePoint(code - before - 1))) before++;
  return String(before % 10);
}
