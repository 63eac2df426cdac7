/*
 * Times diffing and patching of long random texts against a plain scan of their characters. The
 * scan grows linearly with the text, so comparing the ratios at the two sizes shows whether the
 * engine's cost grows faster than that.
 */
import { TextDiffEngine } from '../common/com/orvane/task/diff/TextDiffEngine.ts';
import { installHost } from '../pages/main/host/index.ts';
import { randomNumbers } from '../test/random.ts';
import { compare } from './measure.ts';

installHost();
const engine = new TextDiffEngine();
const random = randomNumbers();

/** Two texts of random words that differ in 50 words. */
function texts(size: number): [string, string] {
  const words: string[] = [];
  for (let length = 0; length < size; length += (words.at(-1) as string).length) {
    // A zero from `random(12)` ends the word with a line break, so the text has lines as well as
    // words.
    words.push(random(1e9).toString(36).slice(random(5)) + (random(12) ? ' ' : '\n'));
  }
  const changed = [...words];
  for (let i = 0; i < 50; i++) changed[random(words.length)] = 'changed ';
  return [words.join(''), changed.join('')];
}

for (const size of [100_000, 200_000]) {
  const [before, after] = texts(size);
  const scan = () => {
    let sum = 0;
    // The second text may be shorter than `size`. `charCodeAt` then gives NaN, which XOR treats as
    // 0.
    for (let i = 0; i < size; i++) sum += before.charCodeAt(i) ^ after.charCodeAt(i);
    return sum;
  };
  const name = `${size / 1000} kB with 50 edits`;
  compare(`${name} compared`, () => engine.diff_main(before, after), 'a scan of both texts', scan);
  // Made outside the timed function, so the next comparison covers applying alone.
  const patches = engine.patchMake(before, after);
  compare(`${name} patched`, () => engine.patchApply(patches, before), 'a scan of both texts', scan);
}
