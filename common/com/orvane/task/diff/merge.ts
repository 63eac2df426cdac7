import { type Change, joined, replaceAll, toChanges, toDiffs } from './changes.ts';
import { commonPrefix, commonSuffix, isFirstHalf, isSecondHalf, shareCharacter } from './commonText.ts';
import type { Diff } from './Diff.ts';

/**
 * Brings a list into its normal form: between two equalities at most one deletion and then one insertion, which
 * begin and end differently and change whole characters.
 */
export function cleanupMerge(diffs: Diff[]): void {
  let changes = settled(toChanges(diffs));
  if (mendCharacters(changes)) changes = settled(changes);
  replaceAll(diffs, toDiffs(changes));
}

function settled(changes: Change[]): Change[] {
  let result = changes;
  do {
    result = joined(result);
    keepCommonEnds(result);
  } while (slideOverEqualities(result));
  return joined(result);
}

/** Moves what the deleted and the inserted text begin and end with, in whole characters, into the kept texts. */
function keepCommonEnds(changes: Change[]): void {
  for (let i = 0; i < changes.length; i++) {
    const change = changes[i];
    if (change.deleted === '' || change.inserted === '') continue;
    let start = commonPrefix(change.deleted, change.inserted);
    if (isFirstHalf(change.deleted.charCodeAt(start - 1))) start--;
    change.kept += change.deleted.slice(0, start);
    change.deleted = change.deleted.slice(start);
    change.inserted = change.inserted.slice(start);

    let end = commonSuffix(change.deleted, change.inserted);
    if (isSecondHalf(change.deleted.charCodeAt(change.deleted.length - end))) end--;
    if (end <= 0) continue;
    if (i + 1 === changes.length) changes.push({ kept: '', deleted: '', inserted: '' });
    changes[i + 1].kept = change.deleted.slice(-end) + changes[i + 1].kept;
    change.deleted = change.deleted.slice(0, -end);
    change.inserted = change.inserted.slice(0, -end);
  }
}

/**
 * Slides a single edit across a whole equality beside it where that leaves both texts the same, so that it meets
 * the next edit: kept "a", inserted "ba", kept "c" is also inserted "ab", kept "ac".
 */
function slideOverEqualities(changes: Change[]): boolean {
  let slid = false;
  for (let i = 0; i + 1 < changes.length; i++) {
    const [change, next] = [changes[i], changes[i + 1]];
    if (change.kept === '' || next.kept === '' || (change.deleted === '') === (change.inserted === '')) continue;
    const kind = change.deleted !== '' ? 'deleted' : 'inserted';
    const edit = change[kind];
    if (edit.endsWith(change.kept)) {
      change[kind] = change.kept + edit.slice(0, -change.kept.length);
      next.kept = change.kept + next.kept;
      change.kept = '';
      slid = true;
    } else if (edit.startsWith(next.kept)) {
      change[kind] = edit.slice(next.kept.length) + next.kept;
      change.kept += next.kept;
      next.kept = '';
      slid = true;
    }
  }
  return slid;
}

/** Where a kept text holds one half of a character and an edit the other, gives the half to the edits beside it. */
function mendCharacters(changes: Change[]): boolean {
  let mended = false;
  for (let i = 0; i < changes.length; i++) {
    const change = changes[i];
    const next = changes[i + 1] ?? { kept: '' };
    if (change.deleted === '' && change.inserted === '') continue;
    if (
      shareCharacter(change.kept, change.deleted || next.kept) ||
      shareCharacter(change.kept, change.inserted || next.kept)
    ) {
      const half = change.kept.slice(-1);
      change.kept = change.kept.slice(0, -1);
      change.deleted = half + change.deleted;
      change.inserted = half + change.inserted;
      mended = true;
    }
    if (
      shareCharacter(change.deleted || change.kept, next.kept) ||
      shareCharacter(change.inserted || change.kept, next.kept)
    ) {
      change.deleted += next.kept[0];
      change.inserted += next.kept[0];
      next.kept = next.kept.slice(1);
      mended = true;
    }
  }
  return mended;
}
