import { type Change, coalesce, replaceAll, toChanges, toDiffs } from './changes.ts';
import { commonPrefix, commonSuffix, isHighSurrogate, isLowSurrogate, splitsSurrogatePair } from './commonText.ts';
import type { Diff } from './Diff.ts';

/**
 * Normalizes diffs in place. Between two equalities there is then at most one deletion followed by one insertion. These
 * have no common prefix or suffix, and no diff splits a surrogate pair.
 */
export function cleanupMerge(diffs: Diff[]): void {
  let changes = simplify(toChanges(diffs));
  if (repairSurrogatePairs(changes)) changes = simplify(changes);
  replaceAll(diffs, toDiffs(changes));
}

function simplify(changes: Change[]): Change[] {
  let result = changes;
  do {
    result = coalesce(result);
    factorOutCommonEnds(result);
  } while (slideOverEqualities(result));
  return coalesce(result);
}

/**
 * Moves the common prefix and suffix of each deletion and insertion into the kept text, keeping surrogate pairs whole.
 */
function factorOutCommonEnds(changes: Change[]): void {
  for (let i = 0; i < changes.length; i++) {
    const change = changes[i];
    if (change.deleted === '' || change.inserted === '') continue;
    let start = commonPrefix(change.deleted, change.inserted);
    if (isHighSurrogate(change.deleted.charCodeAt(start - 1))) start--;
    change.kept += change.deleted.slice(0, start);
    change.deleted = change.deleted.slice(start);
    change.inserted = change.inserted.slice(start);

    let end = commonSuffix(change.deleted, change.inserted);
    if (isLowSurrogate(change.deleted.charCodeAt(change.deleted.length - end))) end--;
    if (end <= 0) continue;
    if (i + 1 === changes.length) changes.push({ kept: '', deleted: '', inserted: '' });
    changes[i + 1].kept = change.deleted.slice(-end) + changes[i + 1].kept;
    change.deleted = change.deleted.slice(0, -end);
    change.inserted = change.inserted.slice(0, -end);
  }
}

/**
 * Shifts a single edit across a whole adjacent equality if the result is equivalent, so that it can merge with the next
 * edit. For example, keep "a", insert "ba", keep "c" becomes insert "ab", keep "ac".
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

/** Where a surrogate pair is split between kept text and an edit, moves the kept half into the edit. */
function repairSurrogatePairs(changes: Change[]): boolean {
  let repaired = false;
  for (let i = 0; i < changes.length; i++) {
    const change = changes[i];
    const next = changes[i + 1] ?? { kept: '' };
    if (change.deleted === '' && change.inserted === '') continue;
    if (
      splitsSurrogatePair(change.kept, change.deleted || next.kept) ||
      splitsSurrogatePair(change.kept, change.inserted || next.kept)
    ) {
      const half = change.kept.slice(-1);
      change.kept = change.kept.slice(0, -1);
      change.deleted = half + change.deleted;
      change.inserted = half + change.inserted;
      repaired = true;
    }
    if (
      splitsSurrogatePair(change.deleted || change.kept, next.kept) ||
      splitsSurrogatePair(change.inserted || change.kept, next.kept)
    ) {
      change.deleted += next.kept[0];
      change.inserted += next.kept[0];
      next.kept = next.kept.slice(1);
      repaired = true;
    }
  }
  return repaired;
}
