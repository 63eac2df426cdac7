import { type Diff, Operation } from './Diff.ts';
import { escapeText } from './views.ts';

/** One hunk of changes: its diffs, some context around them, and its position. */
export class Patch {
  diffs: Diff[] = [];
  /**
   * The range before (1) and after (2) this patch is applied. Positions assume that all earlier patches are applied.
   */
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

/** Formats a range for the hunk header. The start is 1-based, but an empty range gives the position before it. */
function range(start: number, length: number): string {
  if (length === 0) return `${start},0`;
  return length === 1 ? String(start + 1) : `${start + 1},${length}`;
}
