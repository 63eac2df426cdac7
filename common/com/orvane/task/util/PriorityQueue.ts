import { naturalOrder } from '#core/comparing.ts';
import {
  ConcurrentModificationException,
  IllegalArgumentException,
  IllegalStateException,
  NoSuchElementException,
  NullPointerException,
} from '#core/errors.ts';
import type { MutableIterator } from '#core/MutableIterator.ts';
import { AbstractQueue } from './AbstractQueue.ts';

export type Comparator<E> = (a: E, b: E) => number;

/**
 * A queue whose head is always a least element: a binary heap, in which no element is less than the one at
 * `(place - 1) / 2`. It iterates in the order of the heap, not sorted.
 */
export class PriorityQueue<E> extends AbstractQueue<E> {
  static readonly DEFAULT_INITIAL_CAPACITY = 11;
  private readonly heap: E[] = [];
  private readonly ordering: Comparator<E> | null;
  private readonly compare: Comparator<E>;
  /** Counts the changes, so that an iterator notices those that it didn't make. */
  private modCount = 0;

  /** The capacity is only a hint. Without a comparator the elements' natural order holds. */
  constructor(initialCapacity?: number, comparator?: Comparator<E> | null);
  constructor(comparator: Comparator<E>);
  /** Another priority queue lends its order too. */
  constructor(elements: Iterable<E>);
  constructor(
    first: number | Comparator<E> | Iterable<E> = PriorityQueue.DEFAULT_INITIAL_CAPACITY,
    comparator: Comparator<E> | null = null,
  ) {
    super();
    if (typeof first === 'number' && !(first >= 1)) throw new IllegalArgumentException();
    this.ordering = typeof first === 'function' ? first : first instanceof PriorityQueue ? first.ordering : comparator;
    this.compare = this.ordering ?? naturalOrder;
    if (typeof first !== 'object') return;
    this.heap = [...first];
    if (this.heap.some((element) => element == null)) throw new NullPointerException();
    for (let i = (this.size >>> 1) - 1; i >= 0; i--) this.siftDown(i, this.heap[i]);
  }

  get size(): number {
    return this.heap.length;
  }

  comparator(): Comparator<E> | null {
    return this.ordering;
  }

  offer(e: E): boolean {
    if (e == null) throw new NullPointerException();
    this.modCount++;
    this.heap.push(e);
    this.siftUp(this.size - 1, e);
    return true;
  }

  peek(): E | null {
    return this.heap[0] ?? null;
  }

  poll(): E | null {
    const head = this.peek();
    if (head !== null) this.removeAt(0);
    return head;
  }

  override clear(): void {
    this.modCount++;
    this.heap.length = 0;
  }

  /** Removes this very object, not one that equals it. */
  removeEq(o: E): boolean {
    const place = this.heap.indexOf(o);
    if (place >= 0) this.removeAt(place);
    return place >= 0;
  }

  /** Gives the element that filled the gap, if it went to a place before `i`: an iterator has been there already. */
  removeAt(i: number): E | null {
    this.modCount++;
    const moved = this.heap.pop() as E;
    if (i === this.size) return null;
    this.siftDown(i, moved);
    if (this.heap[i] !== moved) return null;
    this.siftUp(i, moved);
    return this.heap[i] === moved ? null : moved;
  }

  /** Fills the given array from its start when it is long enough, else a new one. */
  toArray(a: E[] = []): E[] {
    if (a.length < this.size) return [...this.heap];
    this.heap.forEach((element, i) => {
      a[i] = element;
    });
    return a;
  }

  /** Gives every element once, whatever it removes on the way. */
  iterator(): MutableIterator<E> {
    let cursor = 0;
    let last = -1;
    // Elements that a removal took from the part ahead into the part behind: they come at the end.
    const leftOver: E[] = [];
    let lastLeftOver: E | null = null;
    let expected = this.modCount;
    const checkChanges = () => {
      if (expected !== this.modCount) throw new ConcurrentModificationException();
    };
    return {
      hasNext: () => cursor < this.size || leftOver.length > 0,
      next: () => {
        checkChanges();
        if (cursor < this.size) return this.heap[(last = cursor++)];
        const element = leftOver.shift();
        if (element === undefined) throw new NoSuchElementException();
        last = -1;
        lastLeftOver = element;
        return element;
      },
      remove: () => {
        checkChanges();
        if (last >= 0) {
          const moved = this.removeAt(last);
          if (moved === null) cursor--;
          else leftOver.push(moved);
        } else if (lastLeftOver !== null) {
          this.removeEq(lastLeftOver);
        } else {
          throw new IllegalStateException();
        }
        last = -1;
        lastLeftOver = null;
        expected = this.modCount;
      },
    };
  }

  private siftUp(place: number, element: E): void {
    let k = place;
    while (k > 0) {
      const parent = (k - 1) >>> 1;
      if (this.compare(element, this.heap[parent]) >= 0) break;
      this.heap[k] = this.heap[parent];
      k = parent;
    }
    this.heap[k] = element;
  }

  private siftDown(place: number, element: E): void {
    const half = this.size >>> 1;
    let k = place;
    while (k < half) {
      let child = 2 * k + 1;
      if (child + 1 < this.size && this.compare(this.heap[child], this.heap[child + 1]) > 0) child++;
      if (this.compare(element, this.heap[child]) <= 0) break;
      this.heap[k] = this.heap[child];
      k = child;
    }
    this.heap[k] = element;
  }
}
