/*
 * Checks how TextDiffEngine makes, prints, splits, pads and applies patches, first on random texts
 * and then on worked examples. patchMake turns two versions of a text into patches, and patchApply
 * looks for their places in a text that may differ from the source, returning the new text and an
 * array of success flags. The tests share one engine variable and overwrite settings on it, so a
 * new engine is built before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { IllegalArgumentException } from '#core/errors.ts';
import { TextDiffEngine } from '#task/diff/TextDiffEngine.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { random, randomVersions } from './edits.ts';

const K = 'klmnopqrst';

let engine: TextDiffEngine;

beforeEach(() => {
  installHost({ now: 1 });
  engine = new TextDiffEngine();
});

test('patches apply exactly to their source, and never split a surrogate pair in another string', () => {
  for (let i = 0; i < 2000; i++) {
    // One round in ten passes 400 instead of 60, and the margin changes from round to round.
    const [before, after, other] = randomVersions(i % 10 ? 60 : 400);
    engine.Patch_Margin = [4, 4, 2, 16, 40][random(5)];
    const patches = engine.patchMake(before, after);
    const text = engine.patch_toText(patches);
    // A lone surrogate is percent-encoded as U+FFFD, which is %EF%BF%BD, so finding it here would
    // mean that a patch boundary had cut a pair in half.
    expect(text).not.toContain('%EF%BF%BD');
    const [result, applied] = engine.patchApply(patches, before);
    expect(result).toBe(after);
    expect(applied).not.toContain(false);
    // Patches may fail or land elsewhere in another text, so only the form of the result is
    // checked, not its content or the flags.
    const [changed] = engine.patchApply(patches, other);
    expect(changed.isWellFormed()).toBe(true);
    expect(changed).not.toContain('\x01'); // the padding must not leak into the result
    // Applying pads and splits patches, and that must not alter the caller's array, which has been
    // applied twice by now.
    expect(engine.patch_toText(patches)).toBe(text);
  }
});

// A patch's start counts in the text as the earlier patches leave it. The context "jump" starts at
// character 21 of the source, but the first patch makes the text one longer, so the second header
// says 22. In the reverse direction the first patch removes one, turning 22 into 21.
test('patch positions account for earlier patches', () => {
  const before = 'The quick brown fox jumps over the lazy dog.';
  const after = 'That quick brown fox jumped over a lazy dog.';
  const forward =
    '@@ -1,11 +1,12 @@\n Th\n-e\n+at\n  quick b\n@@ -22,18 +22,17 @@\n jump\n-s\n+ed\n  over \n-the\n+a\n  laz\n';
  const diffs = engine.diff_main(before, after);
  for (const patches of [
    engine.patchMake(before, after),
    engine.patchMake(diffs),
    engine.patchMake(before, diffs),
    engine.patchMake(before, after, diffs),
  ]) {
    expect(engine.patch_toText(patches)).toBe(forward);
  }
  expect(engine.patch_toText(engine.patchMake(after, before))).toContain('@@ -21,17 +21,18 @@');
});

// The four padding characters go around the text, and the patches are changed in place. The
// context is widened to four units on each side, here %02%03%04X and Y%01%02%03, so the old length
// is 4 + 4 = 8 and the new one 12 with "test". The start is 2 because %01 is left out.
test('patch_addPadding adds context at both ends', () => {
  const patches = engine.patchMake('XY', 'XtestY');
  expect(engine.patch_addPadding(patches)).toBe('\x01\x02\x03\x04');
  expect(engine.patch_toText(patches)).toBe('@@ -2,8 +2,12 @@\n %02%03%04X\n+test\n Y%01%02%03\n');
});

// A piece covers at most 32 units of source: 28 deleted plus 4 kept as context for the next piece,
// so the starts are 1, 29 and 57. The second deletion has context on both sides and stays whole,
// with 4 + 70 + 4 = 78 units before and 8 after.
test.each([
  ['is split', K.repeat(7), 'abc', ['-1,32 +1,4', '-29,32 +1,4', '-57,14 +1,3']],
  ['stays whole if it can be located by its ends', `abcdef${K.repeat(7)}uvwxyz`, 'abcdefuvwxyz', ['-3,78 +3,8']],
])('a long deletion %s', (_, before, after, ranges) => {
  const patches = engine.patchMake(before, after);
  engine.patch_splitMax(patches);
  expect(engine.patch_toText(patches).match(/(?<=@@ ).*(?= @@)/g)).toEqual(ranges);
});

// Repeated text never becomes unique, so the growth has to stop at a length limit: 28 units of
// context, from character 573 to the 600th and last.
test('context grows while the patch’s text is not unique', () => {
  const text = 'ghijkl'.repeat(100);
  expect(engine.patch_toText(engine.patchMake(text, `${text}xyz`))).toBe(
    '@@ -573,28 +573,31 @@\n ijklghijklghijklghijklghijkl\n+xyz\n',
  );
});

const alphabet = 'abcdefghijklmnopqrstuvwxyz';
const twenty = '-'.repeat(20);
/**
 * With both at 0, only an exact match at the expected position is accepted.
 */
const strict = { Match_Threshold: 0, Match_Distance: 0 };

// There is one flag for each piece after splitting, so the single replacement of K.repeat(7) gives
// two: if its deletion fails, "abc" is still inserted. The large differences amount to roughly 40
// units against 70, about 0.57, which passes only with the threshold raised to 0.6. In the strict
// case the first patch fails, so its 10 inserted units must be taken off the position expected for
// the second.
test.each([
  ['an empty string', '', 'test', '', 'test', [true]],
  ['a change at the end of the string', 'y', 'y123', 'x', 'x123', [true]],
  [
    'a string that has no match',
    'The lazy dog.',
    'The quick dog.',
    'I am the very model.',
    'I am the very model.',
    [false],
  ],
  [
    'a long deletion with small differences inside',
    `x${K.repeat(7)}y`,
    'xabcy',
    `x${K.repeat(3)}-----++++++++++-----${K.repeat(3)}y`,
    'xabcy',
    [true, true],
  ],
  [
    'a long deletion with large differences inside',
    `x${K.repeat(7)}y`,
    'xabcy',
    `x${K.repeat(2)}${'-'.repeat(15)}++++++++++${'-'.repeat(15)}${K.repeat(2)}y`,
    `xabc${K.repeat(2)}${'-'.repeat(15)}++++++++++${'-'.repeat(15)}${K.repeat(2)}y`,
    [false, true],
  ],
  [
    'large differences with a higher Patch_DeleteThreshold',
    `x${K.repeat(7)}y`,
    'xabcy',
    `x${K.repeat(2)}${'-'.repeat(15)}++++++++++${'-'.repeat(15)}${K.repeat(2)}y`,
    'xabcy',
    [true, true],
    { Patch_DeleteThreshold: 0.6 },
  ],
  [
    'a patch after one that failed',
    `${alphabet}${twenty}1234567890`,
    `abcXXXXXXXXXX${alphabet.slice(3)}${twenty}1234567YYYYYYYYYY890`,
    `${alphabet.toUpperCase()}${twenty}1234567890`,
    `${alphabet.toUpperCase()}${twenty}1234567YYYYYYYYYY890`,
    [false, true],
    strict,
  ],
  [
    'a change close to a concurrent edit',
    'abcdefghijklmnop',
    'abcd0123456789efijklmnop',
    'abcdefghijXklmnop',
    'abcd0123456789efijXklmnop',
    [true],
  ],
  [
    'three changes after long concurrent insertions',
    `Buy milk today.${alphabet}Call the bank.${K.repeat(4)}Water the roses.`,
    `Buy oat milk today.${alphabet}Call the old bank.${K.repeat(4)}Water the red roses.`,
    `${'#'.repeat(300)}Buy milk today.${alphabet}Call the bank.${K.repeat(4)}${'#'.repeat(300)}Water the roses.`,
    `${'#'.repeat(300)}Buy oat milk today.${alphabet}Call the old bank.${K.repeat(4)}${'#'.repeat(300)}Water the red roses.`,
    [true, true, true],
  ],
])('patchApply: %s', (_, before, after, other, result, applied, settings?: object) => {
  Object.assign(engine, settings);
  expect(engine.patchApply(engine.patchMake(before, after), other)).toEqual([result, applied]);
});

// A match scores its errors divided by the pattern length, plus its distance from the position
// divided by Match_Distance, and must not exceed Match_Threshold. For "efxyhi" that is 2/6 +
// 3/100, about 0.36, so it is found at 0.4 but not at 0.3. Of two equally good places the nearer
// wins: "abccde" is found at 0 from 3, and at 8 from 5.
test.each([
  ['abcdef', 'de', 3, 3, {}],
  ['abcdef', 'defy', 4, 3, {}],
  ['abcdef', 'abcdefy', 0, 0, {}],
  ['abcdef', '', 3, 3, {}],
  ['', 'abcdef', 1, -1, {}],
  ['abcdefghijk', 'efxhi', 0, 4, {}],
  ['abcdefghijk', 'cdefxyhijk', 5, 2, {}],
  ['abcdefghijk', 'bxy', 1, -1, {}],
  ['123456789xx0', '3456789x0', 2, 2, {}],
  ['abcdefghijk', 'efxyhi', 1, 4, { Match_Threshold: 0.4 }],
  ['abcdefghijk', 'efxyhi', 1, -1, { Match_Threshold: 0.3 }],
  ['abcdexyzabcde', 'abccde', 3, 0, {}],
  ['abcdexyzabcde', 'abccde', 5, 8, {}],
  [alphabet, 'abcdefg', 24, -1, { Match_Distance: 10 }],
  [alphabet, 'abcdefg', 24, 0, { Match_Distance: 1000 }],
])('in %j, %j near %i is at %i %j', (text, pattern, position, found, settings) => {
  Object.assign(engine, { Match_Distance: 100 }, settings);
  expect(engine.match_main(text, pattern, position)).toBe(found);
});

// An exact match at the given position is returned before the length matters. From position 0 a
// fuzzy search is needed, and that has the limit.
test('fuzzy matching throws on a pattern longer than 32 code units', () => {
  const pattern = 'x'.repeat(33);
  expect(engine.match_main(`a${pattern}`, pattern, 1)).toBe(1);
  expect(() => engine.match_main(`a${pattern}`, pattern, 0)).toThrow('Pattern too long for this application.');
});

test('null inputs throw an error that names the operation', () => {
  const missing = null as never;
  expect(() => engine.diff_main(missing, '')).toThrow(new IllegalArgumentException('Null inputs. (diff_main)'));
  expect(() => engine.match_main('', missing, 0)).toThrow(new IllegalArgumentException('Null inputs. (match_main)'));
  expect(() => engine.patchMake(missing)).toThrow(new IllegalArgumentException('Null inputs. (patch_make)'));
});
