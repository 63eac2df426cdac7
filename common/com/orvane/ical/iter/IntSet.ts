/** Whole numbers, each once. */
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

  /** Negative ones first, from -1 down, then the others upwards. */
  toIntArray(): number[] {
    return [...this.ints].sort((a, b) => (a < 0 && b < 0 ? b - a : a - b));
  }
}
