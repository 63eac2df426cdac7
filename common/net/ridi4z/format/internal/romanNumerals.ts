import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import type { Numerals } from './Numerals.ts';

const VALUES = new Map([
  ['M', 1000],
  ['CM', 900],
  ['D', 500],
  ['CD', 400],
  ['C', 100],
  ['XC', 90],
  ['L', 50],
  ['XL', 40],
  ['X', 10],
  ['IX', 9],
  ['V', 5],
  ['IV', 4],
  ['I', 1],
]);

/** Each writes with more letters what a shorter numeral says; they count from the value of that numeral on. */
const ROUNDABOUT = [
  ['DCD', 900],
  ['LXL', 90],
  ['VIV', 9],
] as const;

export const romanNumerals: Numerals = {
  digits: 'IVXLCDM',

  write(number) {
    if (!Number.isInteger(number) || number < 1 || number > 3999) {
      throw new IllegalArgumentException(`Out of range (1-3999): ${number}`);
    }
    let rest = number;
    let numeral = '';
    for (const [letters, value] of VALUES) {
      for (; rest >= value; rest -= value) numeral += letters;
    }
    return numeral;
  },

  /** Takes letters group by group: a group before a letter of more value is subtracted from it. */
  read(numeral, isStrict) {
    if (numeral === '') throw new NumberFormatException('Empty Roman numeral.');
    const letters = numeral.toUpperCase();
    let total = 0;
    for (let i = 0; i < letters.length; ) {
      const letter = letters.charAt(i);
      const value = valueOf(letter);
      const start = i;
      while (letters.charAt(i) === letter) i++;
      const count = i - start;
      if (isStrict && count > 3) {
        throw new NumberFormatException(`Roman numeral contains more than 3 equal letters in sequence: ${numeral}`);
      }
      const next = letters.charAt(i);
      if (next === '' || valueOf(next) < value) {
        total += value * count;
        continue;
      }
      if (isStrict && (count > 1 || !VALUES.has(letter + next))) {
        throw new NumberFormatException(`Not conform with modern usage: ${numeral}`);
      }
      total += valueOf(next) - value * count;
      i++;
    }
    if (total > 3999) throw new NumberFormatException('Roman numbers bigger than 3999 not supported.');
    const wrong = isStrict && ROUNDABOUT.find(([sequence, least]) => total >= least && letters.includes(sequence));
    if (wrong) throw new NumberFormatException(`Roman number contains invalid sequence ${wrong[0]}.`);
    return total;
  },
};

function valueOf(letter: string): number {
  const value = VALUES.get(letter);
  if (value === undefined) throw new NumberFormatException(`Invalid Roman digit: ${letter}`);
  return value;
}
