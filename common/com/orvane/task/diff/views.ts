import { toChanges } from './changes.ts';
import { type Diff, Operation } from './Diff.ts';

export function firstText(diffs: readonly Diff[]): string {
  return diffs.reduce((text, diff) => (diff.operation === Operation.INSERT ? text : text + diff.text), '');
}

export function secondText(diffs: readonly Diff[]): string {
  return diffs.reduce((text, diff) => (diff.operation === Operation.DELETE ? text : text + diff.text), '');
}

/** The place in the second text of a place in the first; a deleted place is where the deletion was. */
export function placeInSecond(diffs: readonly Diff[], place: number): number {
  let first = 0;
  let second = 0;
  for (const { operation, text } of diffs) {
    const end = operation === Operation.INSERT ? first : first + text.length;
    if (end > place) return operation === Operation.DELETE ? second : second + place - first;
    first = end;
    if (operation !== Operation.DELETE) second += text.length;
  }
  return second + place - first;
}

/** Units deleted, inserted or replaced. */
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

/** The second text for a reader that has the first: what stays and goes as lengths, what comes as escaped text. */
export function toDelta(diffs: readonly Diff[]): string {
  return diffs
    .map(({ operation, text }) => {
      if (operation === Operation.INSERT) return `+${escapeText(text)}`;
      return `${operation === Operation.DELETE ? '-' : '='}${text.length}`;
    })
    .join('\t');
}

/** Text on one line, as in the address of a page but with its spaces; half a character becomes U+FFFD. */
export function escapeText(text: string): string {
  return encodeURI(text.toWellFormed()).replaceAll('%20', ' ');
}
