interface Value {
  equals(other: unknown): boolean;
}

interface Comparable {
  compareTo(other: unknown): number;
}

/** Compares with `a.equals` if there is one, and by identity otherwise. NaN equals NaN. */
export function isEqual(a: unknown, b: unknown): boolean {
  return a === b || (isValue(a) && a.equals(b)) || (Number.isNaN(a) && Number.isNaN(b));
}

/** Compares primitives with `<`, and objects with their `compareTo` method. */
export function compare<T>(a: T, b: T): number {
  if (typeof a === 'object') return (a as Comparable).compareTo(b);
  return a < b ? -1 : a > b ? 1 : 0;
}

/** Like `compare`, but with tie-breaks for sorting: −0 sorts before 0, and NaN sorts last. */
export function naturalOrder<T>(a: T, b: T): number {
  return compare(a, b) || rank(a) - rank(b);
}

function isValue(value: unknown): value is Value {
  return typeof value === 'object' && value !== null && 'equals' in value;
}

function rank(value: unknown): number {
  return Object.is(value, -0) ? -1 : Number.isNaN(value) ? 1 : 0;
}
