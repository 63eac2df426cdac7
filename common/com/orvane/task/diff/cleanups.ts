import { PlatformUtils } from '#task/platform/PlatformUtils.ts';
import { replaceAll } from './changes.ts';
import { commonOverlap, commonSuffix, shareCharacter } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { cleanupMerge } from './merge.ts';

/** Trades the shortest edits for edits that a person reads easily. */
export function cleanupSemantic(diffs: Diff[]): void {
  if (dissolveChanceEqualities(diffs)) cleanupMerge(diffs);
  cleanupSemanticLossless(diffs);
  replaceAll(diffs, withOverlapsKept(diffs));
}

/** Turns each equality that is no longer than the edits on either side of it into edits. */
function dissolveChanceEqualities(diffs: Diff[]): boolean {
  const passed: number[] = [];
  let judged = -1;
  let before = 0;
  let deleted = 0;
  let inserted = 0;
  let dissolved = false;
  for (let i = 0; i < diffs.length; i++) {
    const { operation, text } = diffs[i];
    if (operation === Operation.EQUAL) {
      passed.push(i);
      judged = i;
      before = Math.max(deleted, inserted);
      deleted = inserted = 0;
      continue;
    }
    if (operation === Operation.DELETE) deleted += text.length;
    else inserted += text.length;
    if (judged === -1 || diffs[judged].text.length > Math.min(before, Math.max(deleted, inserted))) continue;
    dissolve(diffs, judged);
    dissolved = true;
    // The equality before this one now has longer edits behind it: go back far enough to judge it again.
    passed.splice(-2);
    i = (passed.at(-1) ?? 0) - 1;
    judged = -1;
    deleted = inserted = 0;
  }
  return dissolved;
}

function dissolve(diffs: Diff[], equality: number): void {
  const { text } = diffs[equality];
  diffs.splice(equality, 1, new Diff(Operation.DELETE, text), new Diff(Operation.INSERT, text));
}

/** Where a deletion and the insertion after it overlap by half of either, keeps the overlap. */
function withOverlapsKept(diffs: readonly Diff[]): Diff[] {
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

/** Slides each single edit between two equalities to where words, lines or sentences begin and end. */
export function cleanupSemanticLossless(diffs: Diff[]): void {
  for (let i = 1; i + 1 < diffs.length; i++) {
    const [before, edit, after] = [diffs[i - 1], diffs[i], diffs[i + 1]];
    if (before.operation !== Operation.EQUAL || after.operation !== Operation.EQUAL || edit.text === '') continue;
    const text = before.text + edit.text + after.text;
    const start = bestPlace(text, before.text.length, edit.text.length);
    if (start === before.text.length) continue;
    const end = start + edit.text.length;
    before.text = text.slice(0, start);
    edit.text = text.slice(start, end);
    after.text = text.slice(end);
    if (before.text === '') diffs.splice(--i, 1);
    if (after.text === '') diffs.splice(i-- + 1, 1); // the edit has a new neighbour: look at it again
  }
}

/** Of all places to which the edit can slide without changing either text, the last one with the best boundaries. */
function bestPlace(text: string, original: number, length: number): number {
  let best = original;
  let bestScore = -1;
  let start = original - commonSuffix(text.slice(0, original), text.slice(original, original + length));
  for (; ; start++) {
    const [before, edit, after] = [text.slice(0, start), text.slice(start, start + length), text.slice(start + length)];
    const score = boundaryScore(before, edit) + boundaryScore(edit, after);
    if (score >= bestScore && !shareCharacter(before, edit) && !shareCharacter(edit, after)) {
      best = start;
      bestScore = score;
    }
    if (after === '' || edit[0] !== after[0]) return best;
  }
}

/** From 6, a text's edge, down to 0, the inside of a word. */
function boundaryScore(one: string, two: string): number {
  if (one === '' || two === '') return 6;
  const [before, after] = [sharpness(one[one.length - 1]), sharpness(two[0])];
  if (before === LINE_BREAK && /\n\r?\n(?:\r\n?|\n)?$/.test(one.slice(-5))) return 5;
  if (after === LINE_BREAK && /^\r?\n\r?\n/.test(two.slice(0, 4))) return 5;
  if (before === SYMBOL && after === BLANK) return 3; // the end of a sentence
  return Math.max(before, after);
}

const WORD = 0;
const SYMBOL = 1;
const BLANK = 2;
const LINE_BREAK = 4;

/** What a character beside a boundary gives to its score. */
function sharpness(char: string): number {
  if (PlatformUtils.isLetterOrDigit(char)) return WORD;
  if (!PlatformUtils.isWhitespace(char)) return SYMBOL;
  return PlatformUtils.isControl(char) ? LINE_BREAK : BLANK;
}

/** Joins edits across a short equality where one long edit costs less than several short ones. */
export function cleanupEfficiency(diffs: Diff[], editCost: number): void {
  const doubtful: number[] = [];
  let judged = -1;
  let safe = 0;
  let before = new Set<Operation>();
  let after = new Set<Operation>();
  let dissolved = false;
  for (let i = 0; i < diffs.length; i++) {
    const { operation, text } = diffs[i];
    if (operation === Operation.EQUAL) {
      if (text.length < editCost && after.size > 0) {
        doubtful.push(i);
        judged = i;
        before = after;
      } else {
        doubtful.length = 0;
        judged = -1;
        safe = i;
      }
      after = new Set();
      continue;
    }
    after.add(operation);
    const kinds = before.size + after.size;
    if (judged === -1 || !(kinds === 4 || (kinds === 3 && diffs[judged].text.length < Math.trunc(editCost / 2)))) {
      continue;
    }
    dissolve(diffs, judged);
    dissolved = true;
    if (before.size === 2) {
      // Nothing before the new insertion can change any more.
      after = new Set([Operation.DELETE, Operation.INSERT]);
      doubtful.length = 0;
      i = safe = judged + 1;
    } else {
      after = new Set();
      doubtful.splice(-2);
      i = (doubtful.at(-1) ?? safe) - 1;
    }
    judged = -1;
  }
  if (dissolved) cleanupMerge(diffs);
}
