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
 * A priority queue backed by a binary min-heap, so its head is always a smallest element. Iteration follows the heap's
 * array order and is not sorted.
 */
export class PriorityQueue<E> extends AbstractQueue<E> {
  static readonly DEFAULT_INITIAL_CAPACITY = 11;
  private readonly heap: E[] = [];
  private readonly ordering: Comparator<E> | null;
  private readonly compare: Comparator<E>;
  /** Counts modifications, so that an iterator can detect those it didn't make itself. */
  private modCount = 0;

  /** The capacity must be at least 1 but is otherwise ignored. Without a comparator, natural order is used. */
  constructor(initialCapacity?: number, comparator?: Comparator<E> | null);
  constructor(comparator: Comparator<E>);
  /** If `elements` is a `PriorityQueue`, its comparator is used too. */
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

  /** Removes an element by identity rather than by `equals`. */
  removeEq(o: E): boolean {
    const index = this.heap.indexOf(o);
    if (index >= 0) this.removeAt(index);
    return index >= 0;
  }

  /**
   * The last element fills the gap. Returns it if it ends up before `i`, where an iterator would miss it; else null.
   */
  removeAt(i: number): E | null {
    this.modCount++;
    const moved = this.heap.pop() as E;
    if (i === this.size) return null;
    this.siftDown(i, moved);
    if (this.heap[i] !== moved) return null;
    this.siftUp(i, moved);
    return this.heap[i] === moved ? null : moved;
  }

  /** Copies the elements into `a` if it is long enough, and otherwise into a new array. */
  toArray(a: E[] = []): E[] {
    if (a.length < this.size) return [...this.heap];
    this.heap.forEach((element, i) => {
      a[i] = element;
    });
    return a;
  }

  /** The iterator visits every element exactly once, even if its `remove` is used. */
  iterator(): MutableIterator<E> {
    let cursor = 0;
    let last = -1;
    // Unvisited elements that a removal moved into the visited part of the heap. They are returned last.
    const deferred: E[] = [];
    let lastDeferred: E | null = null;
    let expectedModCount = this.modCount;
    const checkModCount = () => {
      if (expectedModCount !== this.modCount) throw new ConcurrentModificationException();
    };
    return {
      hasNext: () => cursor < this.size || deferred.length > 0,
      next: () => {
        checkModCount();
        if (cursor < this.size) return this.heap[(last = cursor++)];
        const element = deferred.shift();
        if (element === undefined) throw new NoSuchElementException();
        last = -1;
        lastDeferred = element;
        return element;
      },
      remove: () => {
        checkModCount();
        if (last >= 0) {
          const moved = this.removeAt(last);
          if (moved === null) cursor--;
          else deferred.push(moved);
        } else if (lastDeferred !== null) {
          this.removeEq(lastDeferred);
        } else {
          throw new IllegalStateException();
        }
        last = -1;
        lastDeferred = null;
        expectedModCount = this.modCount;
      },
    };
  }

  private siftUp(index: number, element: E): void {
    let k = index;
    while (k > 0) {
      const parent = (k - 1) >>> 1;
      if (this.compare(element, this.heap[parent]) >= 0) break;
      this.heap[k] = this.heap[parent];
      k = parent;
    }
    this.heap[k] = element;
  }

  private siftDown(index: number, element: E): void {
    const half = this.size >>> 1;
    let k = index;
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
