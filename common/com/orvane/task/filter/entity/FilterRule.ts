/*
 * Holds a condition value with its rank and compares by content, though both fields stay writable.
 */
import { hashOf, longHash } from '#core/hash.ts';
import { compare, type Int64 } from '#core/Int64.ts';

/** One value of a condition, with its sort order. Higher orders come first. */
export class FilterRule {
  constructor(
    public rule: string,
    public sortOrder: Int64,
  ) {}

  copy({ rule = this.rule, sortOrder = this.sortOrder } = {}): FilterRule {
    return new FilterRule(rule, sortOrder);
  }

  equals(other: unknown): boolean {
    // `compare` looks at the numeric order, whereas `===` would tell 1 from 1n.
    return other instanceof FilterRule && this.rule === other.rule && compare(this.sortOrder, other.sortOrder) === 0;
  }

  /**
   * Changing either field changes the hash.
   */
  hashCode(): number {
    return hashOf(this.rule, longHash(this.sortOrder));
  }

  toString(): string {
    return `FilterRule(rule=${this.rule}, sortOrder=${this.sortOrder})`;
  }
}
