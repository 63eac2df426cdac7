import { Arrays } from './util/Arrays.ts';

/** A mark for the host's own converters; it asks nothing of them. */
export type ConvertUtils = object;

/** A list of its own with the same elements. */
export function toArrayList<E>(collection: Iterable<E>): E[] {
  return [...collection];
}

/** Stores the value where none is, and gives null; else gives the value found there. */
export function putIfAbsentCompat<K, V>(map: Map<K, V>, key: K, value: V): V | null {
  const found = map.get(key) ?? null;
  if (found === null) map.set(key, value);
  return found;
}

/** The place that the number would have among the sorted values, or a negative number when it isn't there. */
export function binarySearch(values: readonly number[], element: number): number {
  return Arrays.binarySearch(
    [...values].sort((a, b) => a - b),
    element,
  );
}
