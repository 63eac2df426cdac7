import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { toChanges } from './changes.ts';
import { cleanupSemantic } from './cleanups.ts';
import { commonPrefix, commonSuffix } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { charsToLines, linesToChars } from './lines.ts';
import { cleanupMerge } from './merge.ts';

/**
 * The edits that turn the first text into the second: the fewest, unless the deadline passes before they are found.
 * Long texts are compared line by line first where `byLines` allows it. The deadline is in epoch milliseconds,
 * or infinite.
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

/** The same for texts that neither begin nor end alike. */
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

  // Splitting at a long common part is fast but may miss the shortest edits, so it is left out when time doesn't count.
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

/** A common part and its places in both texts. */
interface Match {
  at1: number;
  at2: number;
  length: number;
}

/** A common part at least half as long as the longer text. */
function halfMatch(text1: string, text2: string, deadline: number): Match | undefined {
  if (text1.length <= text2.length) {
    const match = halfMatchOfLonger(text2, text1, deadline);
    return match && { at1: match.at2, at2: match.at1, length: match.length };
  }
  return halfMatchOfLonger(text1, text2, deadline);
}

function halfMatchOfLonger(long: string, short: string, deadline: number): Match | undefined {
  if (long.length < 4 || short.length * 2 < long.length) return undefined;
  // Such a part covers the second or the third quarter of the longer text whole.
  const second = matchAround(long, short, Math.trunc((long.length + 3) / 4), deadline);
  const third = matchAround(long, short, Math.trunc((long.length + 1) / 2), deadline);
  return second && (!third || second.length > third.length) ? second : third;
}

/** The longest common part around the quarter of the longer text that begins at `seedAt`. */
function matchAround(long: string, short: string, seedAt: number, deadline: number): Match | undefined {
  const seed = long.slice(seedAt, seedAt + Math.trunc(long.length / 4));
  let best: Match = { at1: 0, at2: 0, length: 0 };
  for (let at = short.indexOf(seed); at !== -1; at = short.indexOf(seed, at + 1)) {
    const after = commonPrefix(long.slice(seedAt), short.slice(at));
    const before = commonSuffix(long.slice(0, seedAt), short.slice(0, at));
    if (before + after > best.length) best = { at1: seedAt - before, at2: at - before, length: before + after };
    // In a text that repeats itself the quarter can stand almost everywhere.
    if (CalendarWrapperUtils.currentTimeMillis() > deadline) break;
  }
  return best.length * 2 >= long.length ? best : undefined;
}

/** Finds the lines that differ, then the differences within them. */
function differenceByLines(text1: string, text2: string, deadline: number): Diff[] {
  const { chars1, chars2, lineArray } = linesToChars(text1, text2);
  const diffs = difference(chars1, chars2, false, deadline);
  charsToLines(diffs, lineArray);
  cleanupSemantic(diffs); // blank lines that only happen to be equal
  return toChanges(diffs).flatMap(({ kept, deleted, inserted }) => [
    new Diff(Operation.EQUAL, kept),
    ...difference(deleted, inserted, false, deadline),
  ]);
}

/**
 * Myers' O(ND) difference: walks from both ends of the texts at once, one more edit at each step, until two paths
 * meet, and splits the texts there.
 */
function bisect(text1: string, text2: string, deadline: number): Diff[] {
  const steps = Math.trunc((text1.length + text2.length + 1) / 2);
  const forward = new Front(units(text1), units(text2), steps);
  const backward = new Front(units(text1).reverse(), units(text2).reverse(), steps);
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

function units(text: string): Uint16Array {
  const result = new Uint16Array(text.length);
  for (let i = 0; i < text.length; i++) result[i] = text.charCodeAt(i);
  return result;
}

/** How far paths of so many edits get from one end of the texts. */
class Front {
  /** The furthest place in the first text on each diagonal; diagonal 0 is in the middle, −1 means not reached. */
  readonly reach: Int32Array;
  /** How many of the outermost diagonals can be left out: paths on them have run off the second or the first text. */
  private doneBelow = 0;
  private doneAbove = 0;

  constructor(
    private readonly text1: Uint16Array,
    private readonly text2: Uint16Array,
    private readonly middle: number,
  ) {
    this.reach = new Int32Array(2 * middle).fill(-1);
    this.reach[middle + 1] = 0;
  }

  /** Goes one edit further; gives the diagonal on which a path meets one of the other front, if any does. */
  advance(edits: number, other?: Front): number | undefined {
    const { text1, text2, middle, reach } = this;
    const delta = text1.length - text2.length;
    for (let diagonal = this.doneBelow - edits; diagonal <= edits - this.doneAbove; diagonal += 2) {
      const at = middle + diagonal;
      const down = diagonal === -edits || (diagonal !== edits && reach[at - 1] < reach[at + 1]);
      let x = down ? reach[at + 1] : reach[at - 1] + 1;
      let y = x - diagonal;
      while (x < text1.length && y < text2.length && text1[x] === text2[y]) {
        x++;
        y++;
      }
      reach[at] = x;
      if (x > text1.length) this.doneAbove += 2;
      else if (y > text2.length) this.doneBelow += 2;
      else if (other) {
        const opposite = other.reach[middle + delta - diagonal];
        if (opposite >= 0 && x + opposite >= text1.length) return diagonal;
      }
    }
    return undefined;
  }
}
