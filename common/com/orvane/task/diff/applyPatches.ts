import { alignToCodePoint } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { append, copyPatches, widen } from './makePatches.ts';
import { MAX_BITS } from './match.ts';
import { Patch } from './Patch.ts';
import type { TextDiffEngine } from './TextDiffEngine.ts';
import { editDistance, firstText, indexInSecond, secondText } from './views.ts';

/**
 * Pads the context of the first and last patch, so that a change at either end of the text has context to match.
 * Returns the padding, which the caller must add to both ends of the text.
 */
export function addPadding(patches: readonly Patch[], margin: number): string {
  const padding = String.fromCharCode(...Array.from({ length: margin }, (_, i) => i + 1));
  for (const patch of patches) {
    patch.start1 += margin;
    patch.start2 += margin;
  }
  const missing = (edge?: Diff) =>
    edge?.operation === Operation.EQUAL ? Math.max(0, margin - edge.text.length) : margin;
  const [first, last] = [patches[0], patches[patches.length - 1]];
  extendContext(first, padding.slice(margin - missing(first.diffs[0])), '');
  extendContext(last, '', padding.slice(0, missing(last.diffs.at(-1))));
  return padding;
}

/** Adds context at the start and end of a patch. */
function extendContext(patch: Patch, before: string, after: string): void {
  const { diffs } = patch;
  if (before !== '') {
    const context = diffs[0]?.operation === Operation.EQUAL ? diffs.shift() : undefined;
    diffs.unshift(new Diff(Operation.EQUAL, before + (context?.text ?? '')));
  }
  if (after !== '') {
    const context = diffs.at(-1)?.operation === Operation.EQUAL ? diffs.pop() : undefined;
    diffs.push(new Diff(Operation.EQUAL, (context?.text ?? '') + after));
  }
  widen(patch, before.length, after.length);
}

/** Splits each patch that exceeds the matcher's maximum pattern length, in place. */
export function splitPatches(patches: Patch[], margin: number): void {
  for (let i = patches.length - 1; i >= 0; i--) {
    // Cap the margin, or the context on both sides would leave no room for the change itself.
    if (patches[i].length1 > MAX_BITS) patches.splice(i, 1, ...split(patches[i], Math.min(margin, 15)));
  }
}

function split(patch: Patch, margin: number): Patch[] {
  const pieces: Patch[] = [];
  const rest = [...patch.diffs];
  let { start1, start2 } = patch;
  let context = '';
  while (rest.length > 0) {
    const piece = new Patch();
    piece.start1 = start1 - context.length;
    piece.start2 = start2 - context.length;
    if (context !== '') append(piece, new Diff(Operation.EQUAL, context));
    moveEdits(rest, piece, margin);
    start1 = piece.start1 + piece.length1;
    start2 = piece.start2 + piece.length2;
    if (piece.diffs.some(({ operation }) => operation !== Operation.EQUAL)) pieces.push(piece);

    const [done, next] = [secondText(piece.diffs), firstText(rest)];
    context = done.slice(alignToCodePoint(done, Math.max(0, done.length - margin), 1));
    extendContext(piece, '', next.slice(0, alignToCodePoint(next, margin, -1)));
  }
  return pieces;
}

/** Moves diffs from `rest` into the piece, splitting one if needed, until there is only room for trailing context. */
function moveEdits(rest: Diff[], piece: Patch, margin: number): void {
  while (rest.length > 0 && piece.length1 < MAX_BITS - margin) {
    const { operation, text } = rest[0];
    const afterContext = piece.diffs.length === 1 && piece.diffs[0].operation === Operation.EQUAL;
    // A long deletion isn't split, because `locate` finds it by its two ends.
    const keepWhole =
      operation === Operation.INSERT || (operation === Operation.DELETE && text.length > 2 * MAX_BITS && afterContext);
    const end = keepWhole ? text.length : alignToCodePoint(text, MAX_BITS - margin - piece.length1, -1);
    if (end === 0 && text !== '') return;
    append(piece, new Diff(operation, text.slice(0, end)));
    if (end < text.length) rest[0] = new Diff(operation, text.slice(end));
    else rest.shift();
  }
}

/**
 * Applies every patch that can be located. Returns the result and a success flag per patch, after splitting long ones.
 */
export function applyPatches(engine: TextDiffEngine, patches: readonly Patch[], text: string): [string, boolean[]] {
  if (patches.length === 0) return [text, []];
  const hunks = copyPatches(patches);
  const padding = addPadding(hunks, engine.Patch_Margin);
  splitPatches(hunks, engine.Patch_Margin);
  let result = padding + text + padding;
  let shift = 0; // the offset of the previous hunk from its recorded position
  const applied = hunks.map(({ diffs, start2, length1, length2 }) => {
    const old = firstText(diffs);
    const expected = start2 + shift;
    const span = locate(engine, result, old, expected);
    if (!span) {
      shift -= length2 - length1;
      return false;
    }
    const [start, end] = span;
    shift = start - start2;
    const indexInFound = indexMapper(engine, old, result.slice(start, end));
    if (!indexInFound) return false;
    const [first, last] = [padding.length, result.length - padding.length];
    result = applyEdits(result, diffs, (index) => Math.max(first, Math.min(last, start + indexInFound(index))));
    return true;
  });
  return [result.slice(padding.length, result.length - padding.length), applied];
}

/** Returns the range of `text` that best matches a patch's old text, widened so that it splits no surrogate pair. */
function locate(engine: TextDiffEngine, text: string, old: string, expected: number): [number, number] | undefined {
  const start = engine.match_main(text, old.slice(0, MAX_BITS), expected);
  if (start === -1) return undefined;
  let end = start + old.length;
  if (old.length > MAX_BITS) {
    const lastPart = engine.match_main(text, old.slice(-MAX_BITS), expected + old.length - MAX_BITS);
    if (lastPart <= start) return undefined;
    end = lastPart + MAX_BITS;
  }
  return [alignToCodePoint(text, start, -1), alignToCodePoint(text, end, 1)];
}

/**
 * Returns a function that maps indexes in `old` to indexes in `found`, or undefined if a long match differs too much.
 */
function indexMapper(engine: TextDiffEngine, old: string, found: string): ((index: number) => number) | undefined {
  if (old === found) return (index) => index;
  const differences = engine.diff_main(old, found, false);
  if (old.length > MAX_BITS && editDistance(differences) / old.length > engine.Patch_DeleteThreshold) return undefined;
  engine.diff_cleanupSemanticLossless(differences);
  return (index) => indexInSecond(differences, index);
}

/** Applies the edits to `text`. `indexInText` maps an index in the edits' source string to an index in `text`. */
function applyEdits(text: string, edits: readonly Diff[], indexInText: (index: number) => number): string {
  let result = '';
  let copied = 0;
  let index = 0;
  for (const edit of edits) {
    const start = indexInText(index);
    if (edit.operation !== Operation.INSERT) index += edit.text.length;
    if (edit.operation === Operation.EQUAL) continue;
    result += text.slice(copied, start);
    if (edit.operation === Operation.INSERT) result += edit.text;
    copied = edit.operation === Operation.DELETE ? indexInText(index) : start;
  }
  return result + text.slice(copied);
}
