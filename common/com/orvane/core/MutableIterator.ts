import { IllegalStateException, NoSuchElementException } from './errors.ts';

/**
 * An iterator whose `remove` deletes the element last returned by `next` from the collection.
 * @internal
 */
export interface MutableIterator<E> {
  hasNext(): boolean;
  next(): E;
  remove(): void;
}

/**
 * Iterates over the keys of a map or set, and returns `elementOf(key)` for each.
 * @internal
 */
export class KeyIterator<K, E> implements MutableIterator<E> {
  private readonly keys: Iterator<K>;
  private lookahead: IteratorResult<K>;
  private last: { key: K } | null = null;

  constructor(
    private readonly source: { keys(): Iterator<K>; delete(key: K): boolean },
    private readonly elementOf: (key: K) => E,
  ) {
    this.keys = source.keys();
    this.lookahead = this.keys.next();
  }

  hasNext(): boolean {
    return !this.lookahead.done;
  }

  next(): E {
    if (this.lookahead.done) throw new NoSuchElementException();
    const key = this.lookahead.value;
    this.last = { key };
    this.lookahead = this.keys.next();
    return this.elementOf(key);
  }

  remove(): void {
    if (!this.last) throw new IllegalStateException();
    this.source.delete(this.last.key);
    this.last = null;
  }
}
