import { isEqual } from '#core/comparing.ts';
import {
  IllegalArgumentException,
  IllegalStateException,
  NoSuchElementException,
  NullPointerException,
} from '#core/errors.ts';
import type { MutableIterator } from '#core/MutableIterator.ts';

/** A collection with a head: the element that is looked at and taken first. */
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
  /** Takes the head out: null when there is none. */
  poll(): E | null;
  peek(): E | null;
}

/** The operations of a queue that follow from `offer`, `poll`, `peek` and an iterator. */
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
    for (const own of this) if (isEqual(own, element)) return true;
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
    if (elements === this) throw new IllegalArgumentException();
    let isChanged = false;
    for (const element of elements) isChanged = this.add(element) || isChanged;
    return isChanged;
  }

  /** Takes the head out, and fails when there is none. */
  remove(): E;
  remove(element: E | null): boolean;
  remove(...wanted: [] | [E | null]): E | boolean {
    if (wanted.length === 0) return present(this.poll());
    for (const elements = this.iterator(); elements.hasNext(); ) {
      if (!isEqual(elements.next(), wanted[0])) continue;
      elements.remove();
      return true;
    }
    return false;
  }

  /** The head; fails when there is none. */
  element(): E {
    return present(this.peek());
  }

  removeAll(elements: Iterable<E>): boolean {
    const unwanted = [...elements];
    return this.removeWhere((own) => unwanted.some((element) => isEqual(own, element)));
  }

  retainAll(elements: Iterable<E>): boolean {
    const wanted = [...elements];
    return this.removeWhere((own) => !wanted.some((element) => isEqual(own, element)));
  }

  clear(): void {
    while (this.poll() !== null);
  }

  private removeWhere(isUnwanted: (element: E) => boolean): boolean {
    const before = this.size;
    for (const elements = this.iterator(); elements.hasNext(); ) {
      if (isUnwanted(elements.next())) elements.remove();
    }
    return this.size !== before;
  }
}

function present<E>(element: E | null): E {
  if (element === null) throw new NoSuchElementException();
  return element;
}
