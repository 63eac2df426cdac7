import { wholePlace } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { append, copyPatches, widen } from './makePatches.ts';
import { MAX_BITS } from './match.ts';
import { Patch } from './Patch.ts';
import type { TextDiffEngine } from './TextDiffEngine.ts';
import { editDistance, firstText, placeInSecond, secondText } from './views.ts';

/**
 * Gives the first and the last patch context beyond the edges of the text, which gets the same padding while they
 * are applied: a change at an edge then has something to be found by.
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

/** Lengthens the kept text at the ends of a patch. */
function extendContext(patch: Patch, before: string, after: string): void {
  const { diffs } = patch;
  if (before !== '') {
    const kept = diffs[0]?.operation === Operation.EQUAL ? diffs.shift() : undefined;
    diffs.unshift(new Diff(Operation.EQUAL, before + (kept?.text ?? '')));
  }
  if (after !== '') {
    const kept = diffs.at(-1)?.operation === Operation.EQUAL ? diffs.pop() : undefined;
    diffs.push(new Diff(Operation.EQUAL, (kept?.text ?? '') + after));
  }
  widen(patch, before.length, after.length);
}

/** Replaces each patch that is too long for the matcher by shorter ones. */
export function splitPatches(patches: Patch[], margin: number): void {
  for (let i = patches.length - 1; i >= 0; i--) {
    // Wider context on both sides would leave no room for the change itself.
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
    context = done.slice(wholePlace(done, Math.max(0, done.length - margin), 1));
    extendContext(piece, '', next.slice(0, wholePlace(next, margin, -1)));
  }
  return pieces;
}

/** Moves edits, or the beginning of one, into a piece until only the context after them still fits. */
function moveEdits(rest: Diff[], piece: Patch, margin: number): void {
  while (rest.length > 0 && piece.length1 < MAX_BITS - margin) {
    const { operation, text } = rest[0];
    const afterContext = piece.diffs.length === 1 && piece.diffs[0].operation === Operation.EQUAL;
    // A long deletion stays whole: it is found by its two ends.
    const whole =
      operation === Operation.INSERT || (operation === Operation.DELETE && text.length > 2 * MAX_BITS && afterContext);
    const end = whole ? text.length : wholePlace(text, MAX_BITS - margin - piece.length1, -1);
    if (end === 0 && text !== '') return;
    append(piece, new Diff(operation, text.slice(0, end)));
    if (end < text.length) rest[0] = new Diff(operation, text.slice(end));
    else rest.shift();
  }
}

/** The text with all patches that find their place, and for each, long ones split, whether it did. */
export function applyPatches(engine: TextDiffEngine, patches: readonly Patch[], text: string): [string, boolean[]] {
  if (patches.length === 0) return [text, []];
  const hunks = copyPatches(patches);
  const padding = addPadding(hunks, engine.Patch_Margin);
  splitPatches(hunks, engine.Patch_Margin);
  let result = padding + text + padding;
  let shift = 0; // how far the last hunk was found from its own position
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
    const placeInFound = placesOf(engine, old, result.slice(start, end));
    if (!placeInFound) return false;
    const [first, last] = [padding.length, result.length - padding.length];
    result = edited(result, diffs, (place) => Math.max(first, Math.min(last, start + placeInFound(place))));
    return true;
  });
  return [result.slice(padding.length, result.length - padding.length), applied];
}

/** Start and end of the text that fits the old text of a patch best, in whole characters. */
function locate(engine: TextDiffEngine, text: string, old: string, expected: number): [number, number] | undefined {
  const start = engine.match_main(text, old.slice(0, MAX_BITS), expected);
  if (start === -1) return undefined;
  let end = start + old.length;
  if (old.length > MAX_BITS) {
    const lastPart = engine.match_main(text, old.slice(-MAX_BITS), expected + old.length - MAX_BITS);
    if (lastPart <= start) return undefined;
    end = lastPart + MAX_BITS;
  }
  return [wholePlace(text, start, -1), wholePlace(text, end, 1)];
}

/** Says where places of a patch's old text are in the text found for it, unless a long text differs too much. */
function placesOf(engine: TextDiffEngine, old: string, found: string): ((place: number) => number) | undefined {
  if (old === found) return (place) => place;
  const differences = engine.diff_main(old, found, false);
  if (old.length > MAX_BITS && editDistance(differences) / old.length > engine.Patch_DeleteThreshold) return undefined;
  engine.diff_cleanupSemanticLossless(differences);
  return (place) => placeInSecond(differences, place);
}

/** Makes edits in a text that holds each place of their first text at `placeInText`. */
function edited(text: string, edits: readonly Diff[], placeInText: (place: number) => number): string {
  let result = '';
  let copied = 0;
  let place = 0;
  for (const edit of edits) {
    const start = placeInText(place);
    if (edit.operation !== Operation.INSERT) place += edit.text.length;
    if (edit.operation === Operation.EQUAL) continue;
    result += text.slice(copied, start);
    if (edit.operation === Operation.INSERT) result += edit.text;
    copied = edit.operation === Operation.DELETE ? placeInText(place) : start;
  }
  return result + text.slice(copied);
}
