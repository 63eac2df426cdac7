/*
 * Converts diffs to and from a compact notation and makes related random strings, so that diff
 * tests can state edits briefly and try many inputs.
 */
import { Diff, Operation } from '#task/diff/Diff.ts';
import { randomNumbers } from '../../random.ts';

const operations = new Map([
  ['-', Operation.DELETE],
  ['+', Operation.INSERT],
  ['=', Operation.EQUAL],
]);

/** Parses diffs written as "=The |-cat|+dog". */
export function parseDiffs(text: string): Diff[] {
  // Texts cannot contain '|', and each piece must start with a known sign, since the cast hides an
  // undefined operation.
  return text.split('|').map((edit) => new Diff(operations.get(edit[0]) as Operation, edit.slice(1)));
}

export function formatDiffs(diffs: readonly Diff[]): string {
  const signs = new Map([...operations].map(([sign, operation]) => [operation, sign]));
  return diffs.map(({ operation, text }) => signs.get(operation) + text).join('|');
}

export const random = randomNumbers();

/**
 * Spreading splits by code point, so emoji stay whole when characters are picked or removed.
 */
const alphabets = ['ab', 'a😀😁', 'the cat. 🐀,\n', '😀😁🐀𝒳x\n'].map((text) => [...text]);

/** Returns a random string, an edited version of it, and a third that is either another edited version or unrelated. */
export function randomVersions(length: number): [string, string, string] {
  const alphabet = alphabets[random(alphabets.length)];
  const text = (below: number) => Array.from({ length: random(below) }, () => alphabet[random(alphabet.length)]);
  const changed = (characters: string[]) => {
    const result = [...characters];
    // Makes one to five edits, each removing and inserting up to seven characters.
    for (let i = random(5); i >= 0; i--) result.splice(random(result.length + 1), random(8), ...text(8));
    return result;
  };
  const first = text(length);
  return [first, changed(first), random(4) ? changed(first) : text(length)].map((characters) =>
    characters.join(''),
  ) as [string, string, string];
}
