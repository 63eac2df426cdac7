import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import type { Numerals } from './Numerals.ts';

/** The digits of a script, of which Unicode has all ten in a row. */
export function decimalNumerals(zero: string): Numerals {
  const shift = zero.charCodeAt(0) - 48;
  const shifted = (text: string, by: number) => text.replace(/./gs, (c) => String.fromCharCode(c.charCodeAt(0) + by));
  return {
    digits: shifted('0123456789', shift),
    write: (number) => shifted(written(number, 10), shift),
    read: (numeral) => {
      const text = shifted(numeral, -shift);
      return read(numeral, text, text.replace(/\p{Nd}/gu, valueOf), /^[+-]?[0-9]+$/, 10);
    },
  };
}

/** Base 12, with the signs that Unicode has for ten and eleven. */
export const dozenalNumerals: Numerals = {
  digits: '0123456789\u218a\u218b',
  write: (number) => written(number, 12).replaceAll('a', '\u218a').replaceAll('b', '\u218b'),
  read: (numeral) => {
    const text = numeral.replaceAll('\u218a', 'a').replaceAll('\u218b', 'b');
    return read(numeral, text, text, /^[+-]?[0-9ab]+$/i, 12);
  },
};

function written(number: number, radix: number): string {
  if (!Number.isInteger(number) || number < 0) throw new IllegalArgumentException(`Cannot convert: ${number}`);
  return number.toString(radix);
}

function read(numeral: string, text: string, ascii: string, pattern: RegExp, radix: number): number {
  const value = pattern.test(ascii) ? Number.parseInt(ascii, radix) : Number.NaN;
  if ((value | 0) !== value) throw new NumberFormatException(`Invalid number format: '${text}'`);
  if (value < 0) throw new NumberFormatException(`Cannot convert negative number: ${numeral}`);
  return value + 0;
}

/** The value of any decimal digit: of the ten in a row, the number of those before it. */
function valueOf(digit: string): string {
  const code = digit.codePointAt(0) as number;
  let before = 0;
  while (/\p{Nd}/u.test(String.fromCodePoint(code - before - 1))) before++;
  return String(before % 10);
}
