import { IllegalArgumentException } from '#core/errors.ts';
import type { Numerals } from './Numerals.ts';

const DIGITS = '一二三四五六七八九';
/** The characters for 10, 100 and 1000. */
const POWERS = '十百千';

/** Kanji numerals as used in Japanese dates: 2024 is "二千二十四". */
export const japaneseNumerals: Numerals = {
  digits: DIGITS + POWERS,

  format(number) {
    if (!Number.isInteger(number) || number < 1 || number > 9999) {
      throw new IllegalArgumentException(`Cannot convert: ${number}`);
    }
    const digits = String(number);
    return Array.from(digits, (text, i) => {
      const [digit, zeros] = [Number(text), digits.length - i - 1];
      if (digit === 0) return '';
      return (digit === 1 && zeros > 0 ? '' : DIGITS.charAt(digit - 1)) + POWERS.charAt(zeros - 1);
    }).join('');
  },

  /**
   * Parses from right to left: a digit multiplies the power of ten after it, and a power without a digit counts once.
   */
  parse(numeral) {
    let total = 0;
    let highest = 0;
    const pendingPowers: number[] = [];
    for (let i = numeral.length - 1; i >= 0; i--) {
      const power = POWERS.indexOf(numeral.charAt(i)) + 1;
      const digit = DIGITS.indexOf(numeral.charAt(i)) + 1;
      if (power > highest) pendingPowers.push((highest = power));
      else if (digit > 0) total += digit * 10 ** (pendingPowers.pop() ?? 0);
      else throw new IllegalArgumentException(`Invalid Japanese numeral: ${numeral}`);
    }
    return pendingPowers.reduce((sum, power) => sum + 10 ** power, total);
  },
};
