/*
 * Carries a tag's name, optional label and sort order, with equality by value. This lets
 * separately created copies of a tag match when usage counts are looked up through `equals`.
 */
import { hashOf, longHash } from '#core/hash.ts';
import { compare, type Int64 } from '#core/Int64.ts';

/** One of the host's tags. */
export class FilterTag {
  constructor(
    public tagName = '',
    public label: string | null = null,
    public sortOrder: Int64 = 0,
  ) {}

  static createTag(tagName: string, label: string | null | undefined, sortOrder: Int64): FilterTag {
    return new FilterTag(tagName, label ?? null, sortOrder);
  }

  getDisplayName(): string {
    // `||` makes an empty label fall back to the tag name, as null does.
    return this.label || this.tagName;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof FilterTag &&
      this.tagName === other.tagName &&
      (this.label ?? null) === (other.label ?? null) &&
      compare(this.sortOrder, other.sortOrder) === 0
    );
  }

  hashCode(): number {
    // A null or undefined label hashes as 0, in line with `equals`, which treats the two as the
    // same.
    return hashOf(this.tagName, this.label ?? 0, longHash(this.sortOrder));
  }
}
