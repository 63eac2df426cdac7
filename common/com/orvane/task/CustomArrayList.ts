import { isEqual } from '#core/comparing.ts';
import { IllegalStateException, IndexOutOfBoundsException, NoSuchElementException } from '#core/errors.ts';
import type { MutableIterator } from '#core/MutableIterator.ts';

/**
 * An array-backed list that compares elements with `equals`. A subclass can override `add` to validate elements, but
 * the other mutators don't call it.
 */
export class CustomArrayList<E> {
  private readonly arrayList: E[];

  /** Copies the elements of an iterable. A number is an initial capacity, which is ignored. */
  constructor(elements: number | Iterable<E> = []) {
    this.arrayList = typeof elements === 'number' ? [] : [...elements];
  }

  static CustomArrayListInit<E>(elements: readonly E[]): CustomArrayList<E> {
    return new CustomArrayList(elements);
  }

  getSize(): number {
    return this.arrayList.length;
  }

  contains(element: E): boolean {
    return this.indexOf(element) >= 0;
  }

  containsAll(elements: Iterable<E>): boolean {
    return Array.from(elements).every((element) => this.contains(element));
  }

  get(index: number): E {
    this.checkIndex(index, this.getSize() - 1);
    return this.arrayList[index];
  }

  indexOf(element: E): number {
    return this.toArrayList().findIndex((item) => isEqual(item, element));
  }

  isEmpty(): boolean {
    return this.getSize() === 0;
  }

  iterator(): MutableIterator<E> {
    return this.listIterator();
  }

  lastIndexOf(element: E): number {
    return this.toArrayList().findLastIndex((item) => isEqual(item, element));
  }

  add(element: E): boolean {
    this.replace(this.getSize(), 0, [element]);
    return true;
  }

  addIndex(index: number, element: E): void {
    this.addAllIndex(index, [element]);
  }

  addAllIndex(index: number, elements: Iterable<E>): boolean {
    this.checkIndex(index, this.getSize());
    const added = [...elements];
    this.replace(index, 0, added);
    return added.length > 0;
  }

  addAll(elements: Iterable<E>): boolean {
    return this.addAllIndex(this.getSize(), elements);
  }

  clear(): void {
    this.replace(0, this.getSize(), []);
  }

  listIterator(): ListIterator<E> {
    return new ListIterator(this, 0);
  }

  listIteratorIndex(index: number): ListIterator<E> {
    this.checkIndex(index, this.getSize());
    return new ListIterator(this, index);
  }

  remove(element: E): boolean {
    const index = this.indexOf(element);
    if (index >= 0) this.removeAt(index);
    return index >= 0;
  }

  removeAll(elements: Iterable<E>): boolean {
    const toRemove = [...elements];
    return this.retainWhere((item) => !toRemove.some((element) => isEqual(item, element)));
  }

  removeAt(index: number): E {
    const removed = this.get(index);
    this.replace(index, 1, []);
    return removed;
  }

  retainAll(elements: Iterable<E>): boolean {
    const toRetain = [...elements];
    return this.retainWhere((item) => toRetain.some((element) => isEqual(item, element)));
  }

  set(index: number, element: E): E {
    const replaced = this.get(index);
    this.replace(index, 1, [element]);
    return replaced;
  }

  /** Returns a live view of a range: `list.subList(0, 3).clear()` removes the first three elements of `list`. */
  subList(fromIndex: number, toIndex: number): CustomArrayList<E> {
    this.checkIndex(toIndex, this.getSize());
    this.checkIndex(fromIndex, toIndex);
    return new SubList(this, fromIndex, toIndex - fromIndex, (index, count, elements) =>
      this.replace(index, count, elements),
    );
  }

  toList(): readonly E[] {
    return this.toMutableList();
  }

  toMutableList(): E[] {
    return [...this.toArrayList()];
  }

  /** Returns the backing array, not a copy. */
  toArrayList(): E[] {
    return this.arrayList;
  }

  /**
   * Replaces `count` elements at `index`. Every mutator goes through this method, so `SubList` can redirect them all.
   */
  protected replace(index: number, count: number, elements: readonly E[]): void {
    if (elements.length <= 1 && index < this.arrayList.length) {
      this.arrayList.splice(index, count, ...elements);
      return;
    }
    // Spreading a large array into `splice` would exceed the argument limit.
    const after = index < this.arrayList.length ? this.arrayList.splice(index).slice(count) : [];
    for (const element of elements) this.arrayList.push(element);
    for (const element of after) this.arrayList.push(element);
  }

  private retainWhere(predicate: (element: E) => boolean): boolean {
    const size = this.getSize();
    const kept = this.toArrayList().filter(predicate);
    if (kept.length < size) this.replace(0, size, kept);
    return kept.length < size;
  }

  protected checkIndex(index: number, max: number): void {
    if (index < 0 || index > max) throw new IndexOutOfBoundsException(`index: ${index}, size: ${this.getSize()}`);
  }
}

/** A live view of a range of another list. Unlike the base class, its `toArrayList` returns a copy. */
class SubList<E> extends CustomArrayList<E> {
  constructor(
    private readonly list: CustomArrayList<E>,
    private readonly start: number,
    private size: number,
    private readonly replaceInList: (index: number, count: number, elements: readonly E[]) => void,
  ) {
    super();
  }

  override getSize(): number {
    return this.size;
  }

  override get(index: number): E {
    this.checkIndex(index, this.size - 1);
    return this.list.get(this.start + index);
  }

  override toArrayList(): E[] {
    return this.list.toArrayList().slice(this.start, this.start + this.size);
  }

  protected override replace(index: number, count: number, elements: readonly E[]): void {
    this.replaceInList(this.start + index, count, elements);
    this.size += elements.length - count;
  }
}

/** A bidirectional iterator whose cursor lies between two elements. */
export class ListIterator<E> implements MutableIterator<E> {
  /** The index of the element last returned, or -1 if `set` and `remove` aren't currently allowed. */
  private lastReturned = -1;

  constructor(
    private readonly list: CustomArrayList<E>,
    private cursor: number,
  ) {}

  hasNext(): boolean {
    return this.cursor < this.list.getSize();
  }

  next(): E {
    if (!this.hasNext()) throw new NoSuchElementException();
    this.lastReturned = this.cursor++;
    return this.list.get(this.lastReturned);
  }

  nextIndex(): number {
    return this.cursor;
  }

  hasPrevious(): boolean {
    return this.cursor > 0;
  }

  previous(): E {
    if (!this.hasPrevious()) throw new NoSuchElementException();
    this.lastReturned = --this.cursor;
    return this.list.get(this.lastReturned);
  }

  previousIndex(): number {
    return this.cursor - 1;
  }

  add(element: E): void {
    this.list.addIndex(this.cursor++, element);
    this.lastReturned = -1;
  }

  set(element: E): void {
    this.list.set(this.requireLastReturned(), element);
  }

  remove(): void {
    this.cursor = this.requireLastReturned();
    this.list.removeAt(this.cursor);
    this.lastReturned = -1;
  }

  private requireLastReturned(): number {
    if (this.lastReturned < 0) throw new IllegalStateException();
    return this.lastReturned;
  }
}
