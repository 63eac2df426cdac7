import { IllegalArgumentException } from '#core/errors.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { addPadding, applyPatches, splitPatches } from './applyPatches.ts';
import { cleanupEfficiency, cleanupSemantic, cleanupSemanticLossless } from './cleanups.ts';
import { commonPrefix, commonSuffix } from './commonText.ts';
import { Diff, Operation } from './Diff.ts';
import { difference } from './difference.ts';
import { LinesToCharsResult } from './lines.ts';
import { copyPatches, makePatches } from './makePatches.ts';
import { findNear } from './match.ts';
import { cleanupMerge } from './merge.ts';
import { Patch } from './Patch.ts';
import { editDistance, firstText, indexInSecond, secondText, toDelta, toHtml } from './views.ts';

/**
 * Computes diffs between strings, and applies them as patches to a string that may have changed in the meantime:
 * `engine.patchApply(engine.patchMake(base, mine), theirs)`. Positions and lengths are in UTF-16 code units.
 */
export class TextDiffEngine {
  /** The time limit for a diff, in seconds. 0 means no limit. */
  Diff_Timeout = 1;
  /** The cost of an edit in characters, which `diff_cleanupEfficiency` uses to decide whether to merge short edits. */
  Diff_EditCost = 4;
  /** The worst score accepted for a fuzzy match, from 0 (exact only) to 1 (almost anything). */
  Match_Threshold = 0.5;
  /** The distance from the expected position that adds 1 to a match's score. 0 requires the exact position. */
  Match_Distance = 1000;
  /** The fraction of a long deletion that may differ from the text it is matched against. */
  Patch_DeleteThreshold = 0.5;
  /** The minimum number of context characters around a patch. */
  Patch_Margin = 4;

  static get Operation(): typeof Operation {
    return Operation;
  }

  static get Diff(): typeof Diff {
    return Diff;
  }

  static get Patch(): typeof Patch {
    return Patch;
  }

  static get LinesToCharsResult(): typeof LinesToCharsResult {
    return LinesToCharsResult;
  }

  /**
   * Returns the edits that turn `text1` into `text2`. `checklines` is faster on long strings, but may not be minimal.
   */
  diff_main(text1: string, text2: string, checklines = true): Diff[] {
    requireInputs('diff_main', text1, text2);
    const limit = this.Diff_Timeout * 1000;
    const deadline =
      limit > 0 ? Math.trunc(CalendarWrapperUtils.currentTimeMillis() + limit) : Number.POSITIVE_INFINITY;
    return difference(text1, text2, checklines, deadline);
  }

  diff_commonPrefix(text1: string, text2: string): number {
    return commonPrefix(text1, text2);
  }

  diff_commonSuffix(text1: string, text2: string): number {
    return commonSuffix(text1, text2);
  }

  diff_cleanupMerge(diffs: Diff[]): void {
    cleanupMerge(diffs);
  }

  diff_cleanupSemantic(diffs: Diff[]): void {
    cleanupSemantic(diffs);
  }

  diff_cleanupSemanticLossless(diffs: Diff[]): void {
    cleanupSemanticLossless(diffs);
  }

  diff_cleanupEfficiency(diffs: Diff[]): void {
    cleanupEfficiency(diffs, this.Diff_EditCost);
  }

  diff_text1(diffs: readonly Diff[]): string {
    return firstText(diffs);
  }

  diff_text2(diffs: readonly Diff[]): string {
    return secondText(diffs);
  }

  diff_xIndex(diffs: readonly Diff[], loc: number): number {
    return indexInSecond(diffs, loc);
  }

  diff_levenshtein(diffs: readonly Diff[]): number {
    return editDistance(diffs);
  }

  diff_prettyHtml(diffs: readonly Diff[]): string {
    return toHtml(diffs);
  }

  diff_toDelta(diffs: readonly Diff[]): string {
    return toDelta(diffs);
  }

  /**
   * Returns the index of the best fuzzy match near `loc`, or −1. Throws if the pattern is longer than 32 code units and
   * needs a fuzzy search.
   */
  match_main(text: string, pattern: string, loc: number): number {
    requireInputs('match_main', text, pattern);
    return findNear(text, pattern, loc, this);
  }

  patchMake(text1: string, text2: string): Patch[];
  patchMake(diffs: readonly Diff[]): Patch[];
  patchMake(text1: string, diffs: readonly Diff[]): Patch[];
  /** `text2` is ignored, because it follows from the diffs. */
  patchMake(text1: string, text2: string, diffs: readonly Diff[]): Patch[];
  patchMake(...args: readonly (string | readonly Diff[])[]): Patch[] {
    const first = args[0];
    const last = args[args.length - 1];
    requireInputs('patch_make', first, last);
    const text1 = typeof first === 'string' ? first : firstText(first);
    return makePatches(text1, typeof last === 'string' ? this.cleanedDiff(text1, last) : last, this.Patch_Margin);
  }

  private cleanedDiff(text1: string, text2: string): Diff[] {
    const diffs = this.diff_main(text1, text2);
    if (diffs.length > 2) {
      this.diff_cleanupSemantic(diffs);
      this.diff_cleanupEfficiency(diffs);
    }
    return diffs;
  }

  patch_deepCopy(patches: readonly Patch[]): Patch[] {
    return copyPatches(patches);
  }

  /** Returns the patched string and a success flag for each patch. Long patches are split and get several flags. */
  patchApply(patches: readonly Patch[], text: string): [string, boolean[]] {
    return applyPatches(this, patches, text);
  }

  patch_addPadding(patches: readonly Patch[]): string {
    return addPadding(patches, this.Patch_Margin);
  }

  patch_splitMax(patches: Patch[]): void {
    splitPatches(patches, this.Patch_Margin);
  }

  patch_toText(patches: readonly Patch[]): string {
    return patches.join('');
  }
}

/** Makes the nested classes usable as types, as in `TextDiffEngine.Diff[]`. */
export declare namespace TextDiffEngine {
  type Operation = import('./Diff.ts').Operation;
  type Diff = import('./Diff.ts').Diff;
  type Patch = import('./Patch.ts').Patch;
  type LinesToCharsResult = import('./lines.ts').LinesToCharsResult;
}

function requireInputs(operation: string, ...inputs: readonly unknown[]): void {
  if (inputs.some((input) => input == null)) throw new IllegalArgumentException(`Null inputs. (${operation})`);
}
