interface Comparable {
  compareTo(other: unknown): number;
}

/** Orders two values of one type: plain values by `<`, all others by their own `compareTo`. */
export function naturalOrder<V>(first: V, second: V): number {
  if (typeof first === 'object') return (first as Comparable).compareTo(second);
  return first < second ? -1 : first > second ? 1 : 0;
}
