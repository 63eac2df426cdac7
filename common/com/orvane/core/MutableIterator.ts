import { IllegalStateException, NoSuchElementException } from './errors.ts';

/**
 * Gives the elements of a collection one by one, and may take the one last given out of it.
 * @internal
 */
export interface MutableIterator<E> {
  hasNext(): boolean;
  next(): E;
  remove(): void;
}

/**
 * Walks a map or a set key by key, and gives what `read` makes of each.
 * @internal
 */
export class KeyIterator<K, E> implements MutableIterator<E> {
  private readonly keys: Iterator<K>;
  private upcoming: IteratorResult<K>;
  private last: { key: K } | null = null;

  constructor(
    private readonly source: { keys(): Iterator<K>; delete(key: K): boolean },
    private readonly read: (key: K) => E,
  ) {
    this.keys = source.keys();
    this.upcoming = this.keys.next();
  }

  hasNext(): boolean {
    return !this.upcoming.done;
  }

  next(): E {
    if (this.upcoming.done) throw new NoSuchElementException();
    const key = this.upcoming.value;
    this.last = { key };
    this.upcoming = this.keys.next();
    return this.read(key);
  }

  remove(): void {
    if (!this.last) throw new IllegalStateException();
    this.source.delete(this.last.key);
    this.last = null;
  }
}
