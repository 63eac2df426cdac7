import { Diff, Operation } from './Diff.ts';

/** Unchanged text and the edits that directly follow it. Any array of diffs can be expressed as a sequence of these. */
export interface Change {
  kept: string;
  deleted: string;
  inserted: string;
}

export function toChanges(diffs: readonly Diff[]): Change[] {
  return coalesce(
    diffs.map(({ operation, text }) => ({
      kept: operation === Operation.EQUAL ? text : '',
      deleted: operation === Operation.DELETE ? text : '',
      inserted: operation === Operation.INSERT ? text : '',
    })),
  );
}

/** Merges adjacent changes, so that only the first can have empty `kept` text and only the last can have no edits. */
export function coalesce(changes: readonly Change[]): Change[] {
  const result: Change[] = [];
  let last: Change | undefined;
  for (const { kept, deleted, inserted } of changes) {
    if (!last || (kept !== '' && (last.deleted !== '' || last.inserted !== ''))) {
      last = { kept, deleted, inserted };
      result.push(last);
    } else {
      last.kept += kept;
      last.deleted += deleted;
      last.inserted += inserted;
    }
  }
  return result;
}

export function toDiffs(changes: readonly Change[]): Diff[] {
  const diffs: Diff[] = [];
  for (const { kept, deleted, inserted } of changes) {
    if (kept !== '') diffs.push(new Diff(Operation.EQUAL, kept));
    if (deleted !== '') diffs.push(new Diff(Operation.DELETE, deleted));
    if (inserted !== '') diffs.push(new Diff(Operation.INSERT, inserted));
  }
  return diffs;
}

/** Replaces the array's contents in place. */
export function replaceAll(diffs: Diff[], content: readonly Diff[]): void {
  diffs.length = 0;
  for (const diff of content) diffs.push(diff);
}
