interface Value {
  equals(other: unknown): boolean;
  hashCode(): number;
}

/**
 * A map in which values that say themselves what equals them are found by any that does.
 * @internal
 */
export class ValueMap<K, V> extends Map<K, V> {
  /** Keys with an equality of their own. */
  private readonly byHash = new Map<number, K[]>();

  override has(key: K): boolean {
    return super.has(this.held(key));
  }

  override get(key: K): V | undefined {
    return super.get(this.held(key));
  }

  override set(key: K, value: V): this {
    const held = this.held(key);
    if (isValue(held) && !super.has(held)) {
      const hash = held.hashCode();
      this.byHash.set(hash, [...(this.byHash.get(hash) ?? []), held]);
    }
    return super.set(held, value);
  }

  override delete(key: K): boolean {
    const held = this.held(key);
    if (isValue(held)) {
      const hash = held.hashCode();
      const others = this.byHash.get(hash)?.filter((other) => other !== held) ?? [];
      if (others.length > 0) this.byHash.set(hash, others);
      else this.byHash.delete(hash);
    }
    return super.delete(held);
  }

  override clear(): void {
    this.byHash.clear();
    super.clear();
  }

  /** The key here that equals the given one, or that one itself. */
  private held(key: K): K {
    if (!isValue(key)) return key;
    return this.byHash.get(key.hashCode())?.find((other) => key.equals(other)) ?? key;
  }
}

/**
 * A set that holds one of several equal values.
 * @internal
 */
export class ValueSet<E> extends Set<E> {
  private readonly held = new ValueMap<E, E>();

  static of<E>(elements: Iterable<E>): ValueSet<E> {
    const set = new ValueSet<E>();
    for (const element of elements) set.add(element);
    return set;
  }

  override has(element: E): boolean {
    return this.held.has(element);
  }

  override add(element: E): this {
    if (this.held.has(element)) return this;
    this.held.set(element, element);
    return super.add(element);
  }

  override delete(element: E): boolean {
    const held = this.held.get(element) as E;
    return this.held.delete(element) && super.delete(held);
  }

  override clear(): void {
    this.held.clear();
    super.clear();
  }
}

function isValue(key: unknown): key is Value {
  return typeof key === 'object' && key !== null && 'equals' in key && 'hashCode' in key;
}
