/*
 * Converts between integers from 1 to 3999 and Roman numerals. Formatting and parsing share one
 * value table, which also tells strict parsing which subtractive pairs are allowed.
 */
import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import type { Numerals } from './Numerals.ts';

/**
 * The descending order matters, because `format` takes the largest value that fits first. Without
 * the two-letter entries, 4 would become "IIII".
 */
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

/** Sequences that strict parsing rejects because a shorter numeral exists, each with its value. */
const REDUNDANT_SEQUENCES = [
  ['DCD', 900],
  ['LXL', 90],
  ['VIV', 9],
] as const;

export const romanNumerals: Numerals = {
  digits: 'IVXLCDM',

  format(number) {
    if (!Number.isInteger(number) || number < 1 || number > 3999) {
      throw new IllegalArgumentException(`Out of range (1-3999): ${number}`);
    }
    let rest = number;
    let numeral = '';
    // For 1994 this takes M, CM, XC and IV in turn, leaving 994, 94, 4 and 0.
    for (const [letters, value] of VALUES) {
      for (; rest >= value; rest -= value) numeral += letters;
    }
    return numeral;
  },

  /** Parses runs of equal letters. A run is subtracted if the next letter has a higher value. */
  parse(numeral, isStrict) {
    // Without this check the loop would not run and an empty string would parse as 0.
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
      // The next letter can't equal this one, since the run has consumed all equal letters; it is
      // either smaller or larger.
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
    // "DCD" passes the pair checks above as D plus CD, so such sequences have to be searched for
    // separately.
    const redundant =
      isStrict && REDUNDANT_SEQUENCES.find(([sequence, minimum]) => total >= minimum && letters.includes(sequence));
    if (redundant) throw new NumberFormatException(`Roman number contains invalid sequence ${redundant[0]}.`);
    return total;
  },
};

function valueOf(letter: string): number {
  const value = VALUES.get(letter);
  if (value === undefined) throw new NumberFormatException(`Invalid Roman digit: ${letter}`);
  return value;
}
