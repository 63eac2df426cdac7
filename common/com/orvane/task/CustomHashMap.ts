import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { KeyIterator, type MutableIterator } from '#core/MutableIterator.ts';
import { ValueMap } from '#core/ValueMap.ts';

/** A map that compares keys with `equals` and `hashCode` if they have them. */
export class CustomHashMap<K, V> {
  private readonly hashMap: Map<K, V> = new ValueMap();

  /** Maps each key to the value at the same index. */
  constructor(keys: readonly K[], values: readonly V[]) {
    if (values.length < keys.length) throw new IllegalArgumentException(`${keys.length} keys, ${values.length} values`);
    keys.forEach((key, i) => {
      this.hashMap.set(key, values[i]);
    });
  }

  getSize(): number {
    return this.hashMap.size;
  }

  isEmpty(): boolean {
    return this.hashMap.size === 0;
  }

  containsKey(key: K): boolean {
    return this.hashMap.has(key);
  }

  containsValue(value: V): boolean {
    return Array.from(this.hashMap.values()).some((item) => isEqual(item, value));
  }

  get(key: K): V | null {
    return this.hashMap.get(key) ?? null;
  }

  /** Returns the previous value, or null. */
  put(key: K, value: V): V | null {
    const replaced = this.get(key);
    this.hashMap.set(key, value);
    return replaced;
  }

  remove(key: K): V | null {
    const removed = this.get(key);
    this.hashMap.delete(key);
    return removed;
  }

  putAll(from: ReadonlyMap<K, V>): void {
    for (const [key, value] of from) this.hashMap.set(key, value);
  }

  clear(): void {
    this.hashMap.clear();
  }

  getKeys(): MapView<K, V, K> {
    return new MapView(this.hashMap, (key) => key);
  }

  getValues(): MapView<K, V, V> {
    return new MapView(this.hashMap, (_, value) => value);
  }

  getEntries(): MapView<K, V, [K, V]> {
    return new MapView(this.hashMap, (key, value) => [key, value]);
  }

  /** Returns the backing map, not a copy. So do `toMutableMap` and `toMap`. */
  toHashMap(): Map<K, V> {
    return this.hashMap;
  }

  toMutableMap(): Map<K, V> {
    return this.hashMap;
  }

  toMap(): ReadonlyMap<K, V> {
    return this.hashMap;
  }
}

/** A live view of a map's keys, values or entries. Removing through its iterator removes the entry from the map. */
export class MapView<K, V, E> implements Iterable<E> {
  constructor(
    private readonly map: Map<K, V>,
    private readonly select: (key: K, value: V) => E,
  ) {}

  get size(): number {
    return this.map.size;
  }

  iterator(): MutableIterator<E> {
    return new KeyIterator(this.map, (key) => this.select(key, this.map.get(key) as V));
  }

  *[Symbol.iterator](): Generator<E, void> {
    for (const [key, value] of this.map) yield this.select(key, value);
  }
}
