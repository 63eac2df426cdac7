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
import { editDistance, firstText, placeInSecond, secondText, toDelta, toHtml } from './views.ts';

/**
 * Compares texts, shows the differences and carries them over to a text that has changed in the meantime:
 * `engine.patchApply(engine.patchMake(base, mine), theirs)`. Places and lengths count UTF-16 code units.
 */
export class TextDiffEngine {
  /** Seconds that a difference may take; 0 for as long as it needs. */
  Diff_Timeout = 1;
  /** What an edit costs, in characters, when `diff_cleanupEfficiency` weighs one long edit against two short ones. */
  Diff_EditCost = 4;
  /** The worst score of a fuzzy match, from 0 (exact) to 1 (almost anything). */
  Match_Threshold = 0.5;
  /** How many characters from the expected place add 1 to the score of a match; 0 asks for that very place. */
  Match_Distance = 1000;
  /** The share of a long deleted text that may differ from the text found. */
  Patch_DeleteThreshold = 0.5;
  /** Characters of context around a patch, at the least. */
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

  /** The edits that turn the first text into the second. `checklines` speeds long texts up at some loss of precision. */
  diff_main(text1: string, text2: string, checklines = true): Diff[] {
    demand('diff_main', text1, text2);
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
    return placeInSecond(diffs, loc);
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

  /** Where the pattern (of at most 32 units, unless it is found at once) fits best near a place, or −1. */
  match_main(text: string, pattern: string, loc: number): number {
    demand('match_main', text, pattern);
    return findNear(text, pattern, loc, this);
  }

  patchMake(text1: string, text2: string): Patch[];
  patchMake(diffs: readonly Diff[]): Patch[];
  patchMake(text1: string, diffs: readonly Diff[]): Patch[];
  /** The second text follows from the edits and isn't read. */
  patchMake(text1: string, text2: string, diffs: readonly Diff[]): Patch[];
  patchMake(...args: readonly (string | readonly Diff[])[]): Patch[] {
    const first = args[0];
    const last = args[args.length - 1];
    demand('patch_make', first, last);
    const text1 = typeof first === 'string' ? first : firstText(first);
    return makePatches(
      text1,
      typeof last === 'string' ? this.readableDifference(text1, last) : last,
      this.Patch_Margin,
    );
  }

  private readableDifference(text1: string, text2: string): Diff[] {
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

  /** The text with the changes, and for each patch (long ones count as several) whether it found its place. */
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

/** Its kinds of value are types of it too, as in `TextDiffEngine.Diff[]`. */
export declare namespace TextDiffEngine {
  type Operation = import('./Diff.ts').Operation;
  type Diff = import('./Diff.ts').Diff;
  type Patch = import('./Patch.ts').Patch;
  type LinesToCharsResult = import('./lines.ts').LinesToCharsResult;
}

function demand(operation: string, ...inputs: readonly unknown[]): void {
  if (inputs.some((input) => input == null)) throw new IllegalArgumentException(`Null inputs. (${operation})`);
}
