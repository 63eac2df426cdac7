import { toChanges } from './changes.ts';
import { type Diff, Operation } from './Diff.ts';

export function firstText(diffs: readonly Diff[]): string {
  return diffs.reduce((text, diff) => (diff.operation === Operation.INSERT ? text : text + diff.text), '');
}

export function secondText(diffs: readonly Diff[]): string {
  return diffs.reduce((text, diff) => (diff.operation === Operation.DELETE ? text : text + diff.text), '');
}

/** Maps an index in the first string to the second. An index inside deleted text maps to the deletion's position. */
export function indexInSecond(diffs: readonly Diff[], index: number): number {
  let first = 0;
  let second = 0;
  for (const { operation, text } of diffs) {
    const end = operation === Operation.INSERT ? first : first + text.length;
    if (end > index) return operation === Operation.DELETE ? second : second + index - first;
    first = end;
    if (operation !== Operation.DELETE) second += text.length;
  }
  return second + index - first;
}

/** Returns the number of code units deleted, inserted or substituted. */
export function editDistance(diffs: readonly Diff[]): number {
  return toChanges(diffs).reduce((sum, { deleted, inserted }) => sum + Math.max(deleted.length, inserted.length), 0);
}

export function toHtml(diffs: readonly Diff[]): string {
  return diffs
    .map(({ operation, text }) => {
      const html = text
        .replaceAll('&', '&amp;')
        .replaceAll('<', '&lt;')
        .replaceAll('>', '&gt;')
        .replaceAll('\n', '&para;<br>');
      if (operation === Operation.INSERT) return `<ins style="background:#e6ffe6;">${html}</ins>`;
      if (operation === Operation.DELETE) return `<del style="background:#ffe6e6;">${html}</del>`;
      return `<span>${html}</span>`;
    })
    .join('');
}

/** Encodes the diffs relative to the first string: equalities and deletions as lengths, insertions as escaped text. */
export function toDelta(diffs: readonly Diff[]): string {
  return diffs
    .map(({ operation, text }) => {
      if (operation === Operation.INSERT) return `+${escapeText(text)}`;
      return `${operation === Operation.DELETE ? '-' : '='}${text.length}`;
    })
    .join('\t');
}

/** Percent-encodes like `encodeURI`, but keeps spaces. A lone surrogate becomes U+FFFD. */
export function escapeText(text: string): string {
  return encodeURI(text.toWellFormed()).replaceAll('%20', ' ');
}
