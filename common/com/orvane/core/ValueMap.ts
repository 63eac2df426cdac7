interface Value {
  equals(other: unknown): boolean;
  hashCode(): number;
}

/**
 * A `Map` that compares keys with their `equals` and `hashCode` methods if they have both, and by identity otherwise.
 * @internal
 */
export class ValueMap<K, V> extends Map<K, V> {
  /** The stored keys that have `equals` and `hashCode`, bucketed by hash code. */
  private readonly byHash = new Map<number, K[]>();

  override has(key: K): boolean {
    return super.has(this.canonicalKey(key));
  }

  override get(key: K): V | undefined {
    return super.get(this.canonicalKey(key));
  }

  override set(key: K, value: V): this {
    const stored = this.canonicalKey(key);
    if (isValue(stored) && !super.has(stored)) {
      const hash = stored.hashCode();
      this.byHash.set(hash, [...(this.byHash.get(hash) ?? []), stored]);
    }
    return super.set(stored, value);
  }

  override delete(key: K): boolean {
    const stored = this.canonicalKey(key);
    if (isValue(stored)) {
      const hash = stored.hashCode();
      const others = this.byHash.get(hash)?.filter((other) => other !== stored) ?? [];
      if (others.length > 0) this.byHash.set(hash, others);
      else this.byHash.delete(hash);
    }
    return super.delete(stored);
  }

  override clear(): void {
    this.byHash.clear();
    super.clear();
  }

  /** Returns the stored key that equals `key`, or `key` itself if there is none. */
  private canonicalKey(key: K): K {
    if (!isValue(key)) return key;
    return this.byHash.get(key.hashCode())?.find((other) => key.equals(other)) ?? key;
  }
}

/**
 * A `Set` that compares elements the way `ValueMap` compares keys.
 * @internal
 */
export class ValueSet<E> extends Set<E> {
  private readonly stored = new ValueMap<E, E>();

  static of<E>(elements: Iterable<E>): ValueSet<E> {
    const set = new ValueSet<E>();
    for (const element of elements) set.add(element);
    return set;
  }

  override has(element: E): boolean {
    return this.stored.has(element);
  }

  override add(element: E): this {
    if (this.stored.has(element)) return this;
    this.stored.set(element, element);
    return super.add(element);
  }

  override delete(element: E): boolean {
    const stored = this.stored.get(element) as E;
    return this.stored.delete(element) && super.delete(stored);
  }

  override clear(): void {
    this.stored.clear();
    super.clear();
  }
}

function isValue(key: unknown): key is Value {
  return typeof key === 'object' && key !== null && 'equals' in key && 'hashCode' in key;
}
