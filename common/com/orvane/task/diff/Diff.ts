import { Enumeration } from '#core/Enumeration.ts';
import { textHash } from '#core/hash.ts';

export class Operation extends Enumeration {
  static readonly typeName = 'com.orvane.task.diff.TextDiffEngine.Operation';
  static readonly DELETE = new Operation('DELETE', 0);
  static readonly INSERT = new Operation('INSERT', 1);
  static readonly EQUAL = new Operation('EQUAL', 2);
}

/**
 * One edit: deleted, inserted or unchanged text. In an array of diffs, everything except the insertions concatenates to
 * the first string, and everything except the deletions to the second.
 */
export class Diff {
  constructor(
    public operation: Operation,
    public text: string,
  ) {}

  equals(other: unknown): boolean {
    return other instanceof Diff && other.operation === this.operation && other.text === this.text;
  }

  hashCode(): number {
    return (this.operation.ordinal + Math.imul(31, textHash(this.text ?? ''))) | 0;
  }

  toString(): string {
    return `Diff(${this.operation},"${this.text.replaceAll('\n', '¶')}")`;
  }
}
