interface Value {
  equals(other: unknown): boolean;
}

interface Comparable {
  compareTo(other: unknown): number;
}

/** Values that say themselves what equals them go by that, all others by identity. */
export function isEqual(a: unknown, b: unknown): boolean {
  return a === b || (isValue(a) && a.equals(b)) || (Number.isNaN(a) && Number.isNaN(b));
}

/** Numbers, texts and booleans by `<`, all others by their own `compareTo`. */
export function compare<T>(a: T, b: T): number {
  if (typeof a === 'object') return (a as Comparable).compareTo(b);
  return a < b ? -1 : a > b ? 1 : 0;
}

/** The same for sorting, where every value needs a place of its own: −0 before 0, NaN last. */
export function naturalOrder<T>(a: T, b: T): number {
  return compare(a, b) || rank(a) - rank(b);
}

function isValue(value: unknown): value is Value {
  return typeof value === 'object' && value !== null && 'equals' in value;
}

function rank(value: unknown): number {
  return Object.is(value, -0) ? -1 : Number.isNaN(value) ? 1 : 0;
}
