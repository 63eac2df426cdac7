import { Arrays } from './util/Arrays.ts';

/** A marker type for the host's converters. It has no members. */
export type ConvertUtils = object;

/** Copies the elements into a new array. */
export function toArrayList<E>(collection: Iterable<E>): E[] {
  return [...collection];
}

/** Stores the value if the key is missing or maps to null. Returns the existing value, or null if there was none. */
export function putIfAbsentCompat<K, V>(map: Map<K, V>, key: K, value: V): V | null {
  const existing = map.get(key) ?? null;
  if (existing === null) map.set(key, value);
  return existing;
}

/** Searches a sorted copy of the values. Returns the index in that copy, or a negative number if not found. */
export function binarySearch(values: readonly number[], element: number): number {
  return Arrays.binarySearch(
    [...values].sort((a, b) => a - b),
    element,
  );
}
