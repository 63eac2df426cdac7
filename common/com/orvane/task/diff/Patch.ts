import { type Diff, Operation } from './Diff.ts';
import { escapeText } from './views.ts';

/** One place where a text changes: its edits with a little of the text around them, and where they go. */
export class Patch {
  diffs: Diff[] = [];
  /** The span in the text before and after this patch, all earlier patches applied. */
  start1 = 0;
  start2 = 0;
  length1 = 0;
  length2 = 0;

  toString(): string {
    const lines = this.diffs.map(({ operation, text }) => {
      const sign = operation === Operation.EQUAL ? ' ' : operation === Operation.INSERT ? '+' : '-';
      return `${sign}${escapeText(text)}\n`;
    });
    return `@@ -${range(this.start1, this.length1)} +${range(this.start2, this.length2)} @@\n${lines.join('')}`;
  }
}

/** Counted from 1, except for a span without text, which stands behind its place. */
function range(start: number, length: number): string {
  if (length === 0) return `${start},0`;
  return length === 1 ? String(start + 1) : `${start + 1},${length}`;
}
