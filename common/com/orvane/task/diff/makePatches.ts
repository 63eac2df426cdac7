import { wholePlace } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { MAX_BITS } from './match.ts';
import { Patch } from './Patch.ts';

/** The patches of a difference. They share its edits. */
export function makePatches(text1: string, diffs: readonly Diff[], margin: number): Patch[] {
  const patches: Patch[] = [];
  let patch = new Patch();
  let before = text1; // what the open patch will find
  let place = 0; // in that text
  let after = ''; // the second text so far
  for (const diff of diffs) {
    const { operation, text } = diff;
    const open = patch.diffs.length > 0;
    if (operation !== Operation.EQUAL) {
      if (!open) {
        patch.start1 = place;
        patch.start2 = after.length;
      }
      append(patch, diff);
    } else if (open) {
      if (text.length <= 2 * margin && diff !== diffs.at(-1)) append(patch, diff);
      if (text.length >= 2 * margin) {
        addContext(patch, before, margin);
        patches.push(patch);
        patch = new Patch();
        before = after + before.slice(place);
        place = after.length;
      }
    }
    if (operation !== Operation.INSERT) place += text.length;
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

/** Puts text around the edits: enough to tell the place from others, or what the matcher takes, and one margin more. */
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
  const before = text.slice(wholePlace(text, Math.max(0, start - width), -1), start);
  const after = text.slice(end, wholePlace(text, end + width, 1));
  if (before !== '') patch.diffs.unshift(new Diff(Operation.EQUAL, before));
  if (after !== '') patch.diffs.push(new Diff(Operation.EQUAL, after));
  widen(patch, before.length, after.length);
}

/** Counts text put around a patch. */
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
