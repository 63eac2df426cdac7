import { PlatformUtils } from '#task/platform/PlatformUtils.ts';
import { replaceAll } from './changes.ts';
import { commonOverlap, commonSuffix, splitsSurrogatePair } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { cleanupMerge } from './merge.ts';

/** Makes a diff easier for people to read, at the cost of making it longer. */
export function cleanupSemantic(diffs: Diff[]): void {
  if (eliminateShortEqualities(diffs)) cleanupMerge(diffs);
  cleanupSemanticLossless(diffs);
  replaceAll(diffs, extractOverlaps(diffs));
}

/** Replaces each equality that is no longer than the edits on both sides of it with a deletion and an insertion. */
function eliminateShortEqualities(diffs: Diff[]): boolean {
  const equalities: number[] = [];
  let candidate = -1;
  let before = 0;
  let deleted = 0;
  let inserted = 0;
  let changed = false;
  for (let i = 0; i < diffs.length; i++) {
    const { operation, text } = diffs[i];
    if (operation === Operation.EQUAL) {
      equalities.push(i);
      candidate = i;
      before = Math.max(deleted, inserted);
      deleted = inserted = 0;
      continue;
    }
    if (operation === Operation.DELETE) deleted += text.length;
    else inserted += text.length;
    if (candidate === -1 || diffs[candidate].text.length > Math.min(before, Math.max(deleted, inserted))) continue;
    eliminateEquality(diffs, candidate);
    changed = true;
    // The previous equality is now followed by longer edits, so back up far enough to check it again.
    equalities.splice(-2);
    i = (equalities.at(-1) ?? 0) - 1;
    candidate = -1;
    deleted = inserted = 0;
  }
  return changed;
}

function eliminateEquality(diffs: Diff[], equality: number): void {
  const { text } = diffs[equality];
  diffs.splice(equality, 1, new Diff(Operation.DELETE, text), new Diff(Operation.INSERT, text));
}

/** If a deletion and the following insertion overlap by at least half of either, turns the overlap into an equality. */
function extractOverlaps(diffs: readonly Diff[]): Diff[] {
  const result: Diff[] = [];
  for (const diff of diffs) {
    const previous = result.at(-1);
    if (previous?.operation === Operation.DELETE && diff.operation === Operation.INSERT) {
      const [deleted, inserted] = [previous.text, diff.text];
      const forward = commonOverlap(deleted, inserted);
      const backward = commonOverlap(inserted, deleted);
      const overlap = Math.max(forward, backward);
      if (overlap > 0 && overlap >= Math.min(deleted.length, inserted.length) / 2) {
        if (forward >= backward) {
          previous.text = deleted.slice(0, -overlap);
          diff.text = inserted.slice(overlap);
        } else {
          previous.operation = Operation.INSERT;
          previous.text = inserted.slice(0, -overlap);
          diff.operation = Operation.DELETE;
          diff.text = deleted.slice(overlap);
        }
        result.push(new Diff(Operation.EQUAL, (forward >= backward ? inserted : deleted).slice(0, overlap)));
      }
    }
    result.push(diff);
  }
  return result.filter(({ text }) => text !== '');
}

/** Shifts each single edit between two equalities so that it lines up with word, line or sentence boundaries. */
export function cleanupSemanticLossless(diffs: Diff[]): void {
  for (let i = 1; i + 1 < diffs.length; i++) {
    const [before, edit, after] = [diffs[i - 1], diffs[i], diffs[i + 1]];
    if (before.operation !== Operation.EQUAL || after.operation !== Operation.EQUAL || edit.text === '') continue;
    const text = before.text + edit.text + after.text;
    const start = bestStart(text, before.text.length, edit.text.length);
    if (start === before.text.length) continue;
    const end = start + edit.text.length;
    before.text = text.slice(0, start);
    edit.text = text.slice(start, end);
    after.text = text.slice(end);
    if (before.text === '') diffs.splice(--i, 1);
    if (after.text === '') diffs.splice(i-- + 1, 1); // recheck the edit against its new neighbour
  }
}

/** Returns the start with the best boundary score among all equivalent positions of the edit. Ties go to the last. */
function bestStart(text: string, original: number, length: number): number {
  let best = original;
  let bestScore = -1;
  let start = original - commonSuffix(text.slice(0, original), text.slice(original, original + length));
  for (; ; start++) {
    const [before, edit, after] = [text.slice(0, start), text.slice(start, start + length), text.slice(start + length)];
    const score = boundaryScore(before, edit) + boundaryScore(edit, after);
    if (score >= bestScore && !splitsSurrogatePair(before, edit) && !splitsSurrogatePair(edit, after)) {
      best = start;
      bestScore = score;
    }
    if (after === '' || edit[0] !== after[0]) return best;
  }
}

/** Scores the boundary between two strings, from 6 (the start or end of the text) down to 0 (inside a word). */
function boundaryScore(one: string, two: string): number {
  if (one === '' || two === '') return 6;
  const [before, after] = [charScore(one[one.length - 1]), charScore(two[0])];
  if (before === LINE_BREAK && /\n\r?\n(?:\r\n?|\n)?$/.test(one.slice(-5))) return 5;
  if (after === LINE_BREAK && /^\r?\n\r?\n/.test(two.slice(0, 4))) return 5;
  if (before === SYMBOL && after === WHITESPACE) return 3; // the end of a sentence
  return Math.max(before, after);
}

const WORD = 0;
const SYMBOL = 1;
const WHITESPACE = 2;
const LINE_BREAK = 4;

/** Returns the boundary score of a single character. */
function charScore(char: string): number {
  if (PlatformUtils.isLetterOrDigit(char)) return WORD;
  if (!PlatformUtils.isWhitespace(char)) return SYMBOL;
  return PlatformUtils.isControl(char) ? LINE_BREAK : WHITESPACE;
}

/** Merges edits across a short equality if one long edit costs less than several short ones. */
export function cleanupEfficiency(diffs: Diff[], editCost: number): void {
  const candidates: number[] = [];
  let candidate = -1;
  let safeIndex = 0;
  let before = new Set<Operation>();
  let after = new Set<Operation>();
  let changed = false;
  for (let i = 0; i < diffs.length; i++) {
    const { operation, text } = diffs[i];
    if (operation === Operation.EQUAL) {
      if (text.length < editCost && after.size > 0) {
        candidates.push(i);
        candidate = i;
        before = after;
      } else {
        candidates.length = 0;
        candidate = -1;
        safeIndex = i;
      }
      after = new Set();
      continue;
    }
    after.add(operation);
    const kinds = before.size + after.size;
    if (
      candidate === -1 ||
      !(kinds === 4 || (kinds === 3 && diffs[candidate].text.length < Math.trunc(editCost / 2)))
    ) {
      continue;
    }
    eliminateEquality(diffs, candidate);
    changed = true;
    if (before.size === 2) {
      // No earlier equality is affected, so continue from the new insertion.
      after = new Set([Operation.DELETE, Operation.INSERT]);
      candidates.length = 0;
      i = safeIndex = candidate + 1;
    } else {
      after = new Set();
      candidates.splice(-2);
      i = (candidates.at(-1) ?? safeIndex) - 1;
    }
    candidate = -1;
  }
  if (changed) cleanupMerge(diffs);
}
