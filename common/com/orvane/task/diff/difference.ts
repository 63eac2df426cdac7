import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { toChanges } from './changes.ts';
import { cleanupSemantic } from './cleanups.ts';
import { commonPrefix, commonSuffix } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { charsToLines, linesToChars } from './lines.ts';
import { cleanupMerge } from './merge.ts';

/**
 * Returns the edits that turn `text1` into `text2`. With `byLines`, long strings are compared line by line first.
 * `deadline` is in epoch milliseconds, or Infinity. The result may not be minimal if either is used.
 */
export function difference(text1: string, text2: string, byLines: boolean, deadline: number): Diff[] {
  if (text1 === text2) return text1 === '' ? [] : [new Diff(Operation.EQUAL, text1)];
  const start = commonPrefix(text1, text2);
  const end = commonSuffix(text1.slice(start), text2.slice(start));
  const middle1 = text1.slice(start, text1.length - end);
  const middle2 = text2.slice(start, text2.length - end);
  const diffs = differenceOfMiddles(middle1, middle2, byLines, deadline);
  if (start > 0) diffs.unshift(new Diff(Operation.EQUAL, text1.slice(0, start)));
  if (end > 0) diffs.push(new Diff(Operation.EQUAL, text1.slice(-end)));
  cleanupMerge(diffs);
  return diffs;
}

/** Diffs two strings that have no common prefix or suffix. */
function differenceOfMiddles(text1: string, text2: string, byLines: boolean, deadline: number): Diff[] {
  if (text1 === '') return [new Diff(Operation.INSERT, text2)];
  if (text2 === '') return [new Diff(Operation.DELETE, text1)];

  const [long, short, kind] =
    text1.length > text2.length ? [text1, text2, Operation.DELETE] : [text2, text1, Operation.INSERT];
  const found = long.indexOf(short);
  if (found !== -1) {
    return [
      new Diff(kind, long.slice(0, found)),
      new Diff(Operation.EQUAL, short),
      new Diff(kind, long.slice(found + short.length)),
    ];
  }
  if (short.length === 1) return [new Diff(Operation.DELETE, text1), new Diff(Operation.INSERT, text2)];

  // Splitting at a long common substring is fast but may not be minimal, so it is skipped if there is no deadline.
  const match = deadline === Number.POSITIVE_INFINITY ? undefined : halfMatch(text1, text2, deadline);
  if (match) {
    const { at1, at2, length } = match;
    return [
      ...difference(text1.slice(0, at1), text2.slice(0, at2), byLines, deadline),
      new Diff(Operation.EQUAL, text1.slice(at1, at1 + length)),
      ...difference(text1.slice(at1 + length), text2.slice(at2 + length), byLines, deadline),
    ];
  }
  if (byLines && text1.length > 100 && text2.length > 100) return differenceByLines(text1, text2, deadline);
  return bisect(text1, text2, deadline);
}

/** A common substring and its index in each string. */
interface Match {
  at1: number;
  at2: number;
  length: number;
}

/** Finds a common substring that is at least half as long as the longer string. */
function halfMatch(text1: string, text2: string, deadline: number): Match | undefined {
  if (text1.length <= text2.length) {
    const match = halfMatchOfLonger(text2, text1, deadline);
    return match && { at1: match.at2, at2: match.at1, length: match.length };
  }
  return halfMatchOfLonger(text1, text2, deadline);
}

function halfMatchOfLonger(long: string, short: string, deadline: number): Match | undefined {
  if (long.length < 4 || short.length * 2 < long.length) return undefined;
  // Such a substring must contain the whole second or third quarter of the longer string.
  const second = matchAround(long, short, Math.trunc((long.length + 3) / 4), deadline);
  const third = matchAround(long, short, Math.trunc((long.length + 1) / 2), deadline);
  return second && (!third || second.length > third.length) ? second : third;
}

/** Finds the longest common substring containing the quarter of `long` at `seedAt`, if it covers half of `long`. */
function matchAround(long: string, short: string, seedAt: number, deadline: number): Match | undefined {
  const seed = long.slice(seedAt, seedAt + Math.trunc(long.length / 4));
  let best: Match = { at1: 0, at2: 0, length: 0 };
  for (let at = short.indexOf(seed); at !== -1; at = short.indexOf(seed, at + 1)) {
    const after = commonPrefix(long.slice(seedAt), short.slice(at));
    const before = commonSuffix(long.slice(0, seedAt), short.slice(0, at));
    if (before + after > best.length) best = { at1: seedAt - before, at2: at - before, length: before + after };
    // In repetitive text the seed can match almost everywhere, which makes this loop slow.
    if (CalendarWrapperUtils.currentTimeMillis() > deadline) break;
  }
  return best.length * 2 >= long.length ? best : undefined;
}

/** Diffs line by line, then diffs each changed block character by character. */
function differenceByLines(text1: string, text2: string, deadline: number): Diff[] {
  const { chars1, chars2, lineArray } = linesToChars(text1, text2);
  const diffs = difference(chars1, chars2, false, deadline);
  charsToLines(diffs, lineArray);
  cleanupSemantic(diffs); // removes coincidental matches, such as blank lines
  return toChanges(diffs).flatMap(({ kept, deleted, inserted }) => [
    new Diff(Operation.EQUAL, kept),
    ...difference(deleted, inserted, false, deadline),
  ]);
}

/**
 * Myers' O(ND) algorithm: searches from both ends at once, allowing one more edit per step, until two paths meet. Then
 * splits the strings there and diffs both halves.
 */
function bisect(text1: string, text2: string, deadline: number): Diff[] {
  const steps = Math.trunc((text1.length + text2.length + 1) / 2);
  const forward = new Frontier(codeUnits(text1), codeUnits(text2), steps);
  const backward = new Frontier(codeUnits(text1).reverse(), codeUnits(text2).reverse(), steps);
  const delta = text1.length - text2.length;
  const odd = delta % 2 !== 0;
  for (let edits = 0; edits < steps; edits++) {
    if (CalendarWrapperUtils.currentTimeMillis() > deadline) break;
    let diagonal = forward.advance(edits, odd ? backward : undefined);
    if (diagonal === undefined) {
      const met = backward.advance(edits, odd ? undefined : forward);
      diagonal = met === undefined ? undefined : delta - met;
    }
    if (diagonal === undefined) continue;
    const at1 = forward.reach[steps + diagonal];
    const at2 = at1 - diagonal;
    return [
      ...difference(text1.slice(0, at1), text2.slice(0, at2), false, deadline),
      ...difference(text1.slice(at1), text2.slice(at2), false, deadline),
    ];
  }
  return [new Diff(Operation.DELETE, text1), new Diff(Operation.INSERT, text2)];
}

function codeUnits(text: string): Uint16Array {
  const result = new Uint16Array(text.length);
  for (let i = 0; i < text.length; i++) result[i] = text.charCodeAt(i);
  return result;
}

/** The furthest-reaching paths from one end of the strings. */
class Frontier {
  /** The furthest index in `text1` on each diagonal, or −1 if not reached. Diagonal 0 is at index `middle`. */
  readonly reach: Int32Array;
  /** How many diagonals to skip at each edge, because their paths ran past the end of `text2` or `text1`. */
  private skipBelow = 0;
  private skipAbove = 0;

  constructor(
    private readonly text1: Uint16Array,
    private readonly text2: Uint16Array,
    private readonly middle: number,
  ) {
    this.reach = new Int32Array(2 * middle).fill(-1);
    this.reach[middle + 1] = 0;
  }

  /** Extends the paths by one edit. Returns the diagonal on which one meets a path of `other`, if any. */
  advance(edits: number, other?: Frontier): number | undefined {
    const { text1, text2, middle, reach } = this;
    const delta = text1.length - text2.length;
    for (let diagonal = this.skipBelow - edits; diagonal <= edits - this.skipAbove; diagonal += 2) {
      const at = middle + diagonal;
      const down = diagonal === -edits || (diagonal !== edits && reach[at - 1] < reach[at + 1]);
      let x = down ? reach[at + 1] : reach[at - 1] + 1;
      let y = x - diagonal;
      while (x < text1.length && y < text2.length && text1[x] === text2[y]) {
        x++;
        y++;
      }
      reach[at] = x;
      if (x > text1.length) this.skipAbove += 2;
      else if (y > text2.length) this.skipBelow += 2;
      else if (other) {
        const opposite = other.reach[middle + delta - diagonal];
        if (opposite >= 0 && x + opposite >= text1.length) return diagonal;
      }
    }
    return undefined;
  }
}
