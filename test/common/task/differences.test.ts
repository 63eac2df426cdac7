/*
 * Checks that TextDiffEngine turns two strings into edits that rebuild both, first on random input
 * and then on exact examples. The examples are written in the compact notation of parseDiffs and
 * formatDiffs. A new engine is made for each test because Diff_Timeout is changed on it, and the
 * host's clock decides when that timeout expires.
 */
import { beforeEach, expect, test } from 'vitest';
import { TextDiffEngine } from '#task/diff/TextDiffEngine.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { formatDiffs, parseDiffs, random, randomVersions } from './edits.ts';

let engine: TextDiffEngine;

beforeEach(() => {
  // A clock that stands still never reaches a deadline, so results do not depend on the speed of
  // the machine.
  installHost({ now: 1 });
  engine = new TextDiffEngine();
});

/** Rebuilds the second string from the first string and a delta. */
function applyDelta(text: string, delta: string): string {
  // Kept and deleted tokens hold lengths, which advance through the first string; inserted tokens
  // hold text and leave the position alone. The lengths must add up to the whole first string.
  let position = 0;
  const parts = delta.split('\t').map((token) => {
    if (token[0] === '+') return decodeURI(token.slice(1));
    const start = position;
    position += Number(token.slice(1));
    return token[0] === '=' ? text.slice(start, position) : '';
  });
  expect(position).toBe(text.length);
  return parts.join('');
}

test('diffs reproduce both strings and never split a surrogate pair, after every cleanup', () => {
  let time = 1;
  // Time advances by 1 ms per reading, so a timeout of 0.005 seconds expires after about five
  // readings, at the same point on any machine.
  installHost({ now: () => time++ });
  for (let i = 0; i < 2000; i++) {
    const [before, after, other] = randomVersions(i % 10 ? 40 : 400);
    const second = i % 3 ? after : other;
    engine.Diff_Timeout = [0, 1, 0.005][random(3)]; // no limit, enough time, too little time
    const diffs = engine.diff_main(before, second);
    // The cleanups change the same array one after another, so each works on the previous result.
    // The empty first step gets the raw diff checked as well.
    const steps = [
      () => {},
      () => engine.diff_cleanupSemantic(diffs),
      () => engine.diff_cleanupEfficiency(diffs),
      () => engine.diff_cleanupMerge(diffs),
    ];
    for (const cleanUp of steps) {
      cleanUp();
      expect([engine.diff_text1(diffs), engine.diff_text2(diffs)]).toEqual([before, second]);
      // The random strings contain only whole characters, so half a surrogate pair in an edit can
      // only come from a split.
      expect(diffs.filter(({ text }) => text === '' || !text.isWellFormed())).toEqual([]);
    }
    if (before !== '') expect(applyDelta(before, engine.diff_toDelta(diffs))).toBe(second);
  }
});

// The two emoji share their first UTF-16 unit, which must not count as a common prefix. The same
// holds for the lone surrogate: keeping it would split the emoji in the second string.
test.each([
  ['equal strings', 'same', 'same', '=same'],
  ['an appended suffix', 'ab', 'abc', '=ab|+c'],
  ['one string inside the other', 'xabcy', 'abc', '-x|=abc|-y'],
  ['scattered changes', 'abc', 'xbz', '-a|+x|=b|-c|+z'],
  ['emoji that share a high surrogate', 'so 😀!', 'so 😁!', '=so |-😀|+😁|=!'],
  ['an emoji inserted before another', '😀', '😁😀', '+😁|=😀'],
  ['a lone surrogate', 'a\ud83d', 'a\ud83d\ude00', '=a|-\ud83d|+😀'],
])('%s', (_, before, after, expected) => {
  expect(formatDiffs(engine.diff_main(before, after))).toBe(expected);
});

test('the diff is only guaranteed to be minimal without a timeout', () => {
  // The clock stands still, so the first result is not longer for lack of time. Merely having a
  // timeout lets the engine take a shortcut that can miss the minimal diff.
  const length = () => engine.diff_levenshtein(engine.diff_main('qHilloHelloHew', 'xHelloHeHulloy'));
  const quick = length();
  engine.Diff_Timeout = 0;
  expect(length()).toBeLessThan(quick);
});

test('a string with more distinct lines than there are line codes is still diffed in full', () => {
  let time = 1;
  installHost({ now: () => time++ });
  engine.Diff_Timeout = 0.01;
  const lines = (count: number, name: string) => Array.from({ length: count }, (_, i) => `${name} ${i}\n`).join('');
  const [before, after] = [lines(60, 'old'), lines(70_000, 'new')];
  const diffs = engine.diff_main(before, after);
  // Comparing to a boolean keeps a failure from printing strings of hundreds of thousands of
  // characters.
  expect(engine.diff_text1(diffs) === before && engine.diff_text2(diffs) === after).toBe(true);
});

// Semantic cleanup dissolves an equality only if it is no longer than the edits on both sides:
// '12' stays because '-e' is shorter, whereas 'b' between '-a' and '-c' goes. Efficiency cleanup,
// with edits of both kinds on both sides, keeps four equal characters and dissolves three.
// Lossless cleanup only slides an edit to a better boundary.
test.each([
  ['diff_cleanupMerge', '-a|+b|-c|+d|=e|=f', '-ac|+bd|=ef'],
  ['diff_cleanupMerge', '-a|+abc|-dc', '=a|-d|+b|=c'],
  ['diff_cleanupMerge', '=a|+ba|=c', '+ab|=ac'],
  ['diff_cleanupMerge', '=c|+ab|=a', '=ca|+ba'],
  ['diff_cleanupMerge', '=x\ud83d|-\ude00|+\ude01|=y', '=x|-😀|+😁|=y'],
  ['diff_cleanupMerge', '-\ud83d|+\ud83e|=\ude00y', '-😀|+🨀|=y'],
  ['diff_cleanupSemantic', '-ab|+cd|=12|-e', '-ab|+cd|=12|-e'],
  ['diff_cleanupSemantic', '-a|=b|-c', '-abc|+b'],
  ['diff_cleanupSemantic', '-ab|=cd|-e|=f|-g', '-abcdefg|+cdf'],
  ['diff_cleanupSemantic', '-abcxxx|+xxxdef', '-abc|=xxx|+def'],
  ['diff_cleanupSemantic', '-xxxabc|+defxxx', '+def|=xxx|-abc'],
  ['diff_cleanupSemanticLossless', '=The c|+ow and the c|=at.', '=The |+cow and the |=cat.'],
  [
    'diff_cleanupSemanticLossless',
    '=AAA\r\n\r\nBBB|+\r\nDDD\r\n\r\nBBB|=\r\nEEE',
    '=AAA\r\n\r\n|+BBB\r\nDDD\r\n\r\n|=BBB\r\nEEE',
  ],
  ['diff_cleanupSemanticLossless', '=The xxx. The |+zzz. The |=yyy.', '=The xxx.|+ The zzz.|= The yyy.'],
  ['diff_cleanupSemanticLossless', '=x😀|+😁😀|=😁y', '=x😀😁|+😀😁|=y'],
  ['diff_cleanupEfficiency', '-ab|+12|=wxyz|-cd|+34', '-ab|+12|=wxyz|-cd|+34'],
  ['diff_cleanupEfficiency', '-ab|+12|=xyz|-cd|+34', '-abxyzcd|+12xyz34'],
  ['diff_cleanupEfficiency', '+12|=x|-cd|+34', '-xcd|+12x34'],
  ['diff_cleanupEfficiency', '+A|-B|=X|+C|=YZ|+D|=W|-E|+F', '-BX|+AXC|=YZ|-WE|+DWF'],
] as const)('%s turns %j into %j', (cleanUp, before, after) => {
  const diffs = parseDiffs(before);
  engine[cleanUp](diffs);
  expect(formatDiffs(diffs)).toBe(after);
});

test('diff_xIndex maps an index in the first string to the second', () => {
  // Index 2 is the 'y' of 'axyz', which is at 5 in '1234xyz'. An index inside deleted text maps to
  // where the deletion happened.
  expect(engine.diff_xIndex(parseDiffs('-a|+1234|=xyz'), 2)).toBe(5);
  expect(engine.diff_xIndex(parseDiffs('=a|-1234|=xyz'), 3)).toBe(1);
});

test('diff_prettyHtml escapes HTML', () => {
  // The text must be escaped before line breaks are marked, or the added markup would be escaped
  // too.
  expect(engine.diff_prettyHtml(parseDiffs('=a\n|-<B>b</B>|+c&d'))).toBe(
    '<span>a&para;<br></span>' +
      '<del style="background:#ffe6e6;">&lt;B&gt;b&lt;/B&gt;</del>' +
      '<ins style="background:#e6ffe6;">c&amp;d</ins>',
  );
});

test('diff_toDelta keeps URL characters and spaces, and percent-encodes the rest', () => {
  // The tab separates tokens in a delta, so one inside the text has to be encoded. A lone
  // surrogate has no UTF-8 form and becomes the replacement character, EF BF BD.
  const kept = "AZaz09 -_.!~*'();/?:@&=+$,#";
  expect(engine.diff_toDelta(parseDiffs(`=jump|-s|+${kept}|+\u0682 %\t\ud83d`))).toBe(
    `=4\t-1\t+${kept}\t+%DA%82 %25%09%EF%BF%BD`,
  );
});
