/*
 * Derives general collection behaviour from a few primitives that a subclass supplies over its own
 * storage. Insertion goes through `offer`, head access through `poll` and `peek`, and searching
 * and selective removal through `iterator`. Null from `poll` or `peek` means empty, so a stored
 * null would stop `clear` early and make the throwing head accessors fail.
 */
import { isEqual } from '#core/comparing.ts';
import {
  IllegalArgumentException,
  IllegalStateException,
  NoSuchElementException,
  NullPointerException,
} from '#core/errors.ts';
import type { MutableIterator } from '#core/MutableIterator.ts';

/** A collection whose elements are examined and removed at its head. */
export interface Queue<E> extends Iterable<E> {
  readonly size: number;
  isEmpty(): boolean;
  contains(element: E | null): boolean;
  containsAll(elements: Iterable<E>): boolean;
  iterator(): MutableIterator<E>;
  add(e: E): boolean;
  addAll(elements: Iterable<E>): boolean;
  remove(element: E | null): boolean;
  removeAll(elements: Iterable<E>): boolean;
  retainAll(elements: Iterable<E>): boolean;
  clear(): void;

  offer(e: E): boolean;
  /** Removes and returns the head, or returns null if the queue is empty. */
  poll(): E | null;
  peek(): E | null;
}

/** Implements the other queue operations in terms of `offer`, `poll`, `peek` and `iterator`. */
export abstract class AbstractQueue<E> implements Queue<E> {
  abstract readonly size: number;
  abstract offer(e: E): boolean;
  abstract poll(): E | null;
  abstract peek(): E | null;
  abstract iterator(): MutableIterator<E>;

  *[Symbol.iterator](): Generator<E, void> {
    for (const elements = this.iterator(); elements.hasNext(); ) yield elements.next();
  }

  isEmpty(): boolean {
    return this.size === 0;
  }

  contains(element: E | null): boolean {
    for (const item of this) if (isEqual(item, element)) return true;
    return false;
  }

  containsAll(elements: Iterable<E>): boolean {
    return Array.from(elements).every((element) => this.contains(element));
  }

  add(e: E): boolean {
    if (!this.offer(e)) throw new IllegalStateException('Queue full');
    return true;
  }

  addAll(elements: Iterable<E>): boolean {
    if (elements == null) throw new NullPointerException();
    // Iterating the queue while adding to it could keep feeding it its own new elements.
    if (elements === this) throw new IllegalArgumentException();
    let isChanged = false;
    // `add` comes first so that `||` can't skip it once `isChanged` is true. If `add` throws, the
    // elements already added stay.
    for (const element of elements) isChanged = this.add(element) || isChanged;
    return isChanged;
  }

  /** Removes and returns the head. Throws `NoSuchElementException` if the queue is empty. */
  remove(): E;
  remove(element: E | null): boolean;
  remove(...args: [] | [E | null]): E | boolean {
    // The argument count picks the overload, so `remove(null)` searches for null instead of taking
    // the head.
    if (args.length === 0) return requireElement(this.poll());
    for (const elements = this.iterator(); elements.hasNext(); ) {
      if (!isEqual(elements.next(), args[0])) continue;
      elements.remove();
      return true;
    }
    return false;
  }

  /** Returns the head. Throws `NoSuchElementException` if the queue is empty. */
  element(): E {
    return requireElement(this.peek());
  }

  removeAll(elements: Iterable<E>): boolean {
    // The copy lets a one-shot iterable be scanned again for each item, and keeps
    // `queue.removeAll(queue)` from reading the queue while it shrinks.
    const toRemove = [...elements];
    return this.removeWhere((item) => toRemove.some((element) => isEqual(item, element)));
  }

  /**
   * An empty argument retains nothing, so it empties the queue.
   */
  retainAll(elements: Iterable<E>): boolean {
    const toRetain = [...elements];
    return this.removeWhere((item) => !toRetain.some((element) => isEqual(item, element)));
  }

  clear(): void {
    while (this.poll() !== null);
  }

  /**
   * Deletes through the iterator, which keeps its position valid. With 1, 2, 2, 3 and a match on
   * 2, the size drops from 4 to 2, so the result is true.
   */
  private removeWhere(predicate: (element: E) => boolean): boolean {
    const before = this.size;
    for (const elements = this.iterator(); elements.hasNext(); ) {
      if (predicate(elements.next())) elements.remove();
    }
    return this.size !== before;
  }
}

function requireElement<E>(element: E | null): E {
  if (element === null) throw new NoSuchElementException();
  return element;
}
