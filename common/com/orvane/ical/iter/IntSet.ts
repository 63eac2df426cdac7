/** A set of integers. */
export class IntSet {
  private readonly ints = new Set<number>();

  add(n: number): void {
    this.ints.add(n);
  }

  contains(n: number): boolean {
    return this.ints.has(n);
  }

  size(): number {
    return this.ints.size;
  }

  /** Returns the negative values first, in descending order (-1, -2, …), then the rest in ascending order. */
  toIntArray(): number[] {
    return [...this.ints].sort((a, b) => (a < 0 && b < 0 ? b - a : a - b));
  }
}
