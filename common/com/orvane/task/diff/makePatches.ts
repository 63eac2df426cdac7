import { alignToCodePoint } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { MAX_BITS } from './match.ts';
import { Patch } from './Patch.ts';

/** Groups diffs into patches. The patches reference the same `Diff` objects rather than copies. */
export function makePatches(text1: string, diffs: readonly Diff[], margin: number): Patch[] {
  const patches: Patch[] = [];
  let patch = new Patch();
  let before = text1; // the text that the current patch applies to
  let position = 0; // the current position in `before`
  let after = ''; // the second string, built up to the current diff
  for (const diff of diffs) {
    const { operation, text } = diff;
    const inPatch = patch.diffs.length > 0;
    if (operation !== Operation.EQUAL) {
      if (!inPatch) {
        patch.start1 = position;
        patch.start2 = after.length;
      }
      append(patch, diff);
    } else if (inPatch) {
      if (text.length <= 2 * margin && diff !== diffs.at(-1)) append(patch, diff);
      if (text.length >= 2 * margin) {
        addContext(patch, before, margin);
        patches.push(patch);
        patch = new Patch();
        before = after + before.slice(position);
        position = after.length;
      }
    }
    if (operation !== Operation.INSERT) position += text.length;
    if (operation !== Operation.DELETE) after += text;
  }
  if (patch.diffs.length > 0) {
    addContext(patch, before, margin);
    patches.push(patch);
  }
  return patches;
}

export function append(patch: Patch, diff: Diff): void {
  patch.diffs.push(diff);
  if (diff.operation !== Operation.INSERT) patch.length1 += diff.text.length;
  if (diff.operation !== Operation.DELETE) patch.length2 += diff.text.length;
}

/** Adds context until the patch's text is unique or reaches the matcher's length limit, and then one more margin. */
function addContext(patch: Patch, text: string, margin: number): void {
  if (text === '') return;
  const start = patch.start2;
  const end = start + patch.length1;
  let width = 0;
  let pattern = text.slice(start, end);
  while (margin > 0 && pattern.length < MAX_BITS - 2 * margin && text.indexOf(pattern) !== text.lastIndexOf(pattern)) {
    width += margin;
    pattern = text.slice(Math.max(0, start - width), end + width);
  }
  width += margin;
  const before = text.slice(alignToCodePoint(text, Math.max(0, start - width), -1), start);
  const after = text.slice(end, alignToCodePoint(text, end + width, 1));
  if (before !== '') patch.diffs.unshift(new Diff(Operation.EQUAL, before));
  if (after !== '') patch.diffs.push(new Diff(Operation.EQUAL, after));
  widen(patch, before.length, after.length);
}

/** Updates a patch's positions and lengths for context added before and after it. */
export function widen(patch: Patch, before: number, after: number): void {
  patch.start1 -= before;
  patch.start2 -= before;
  patch.length1 += before + after;
  patch.length2 += before + after;
}

export function copyPatches(patches: readonly Patch[]): Patch[] {
  return patches.map((patch) => {
    const diffs = patch.diffs.map(({ operation, text }) => new Diff(operation, text));
    return Object.assign(new Patch(), patch, { diffs });
  });
}
