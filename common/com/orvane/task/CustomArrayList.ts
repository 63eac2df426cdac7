import { isEqual } from '#core/comparing.ts';
import { IllegalStateException, IndexOutOfBoundsException, NoSuchElementException } from '#core/errors.ts';
import type { MutableIterator } from '#core/MutableIterator.ts';

/**
 * A list with plainly named operations. A subclass may check what `add` appends; the other operations store what they
 * are given.
 */
export class CustomArrayList<E> {
  private readonly arrayList: E[];

  /** With the elements of a collection, or empty: a capacity is only a hint. */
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
    this.checkPlace(index, this.getSize() - 1);
    return this.arrayList[index];
  }

  indexOf(element: E): number {
    return this.toArrayList().findIndex((own) => isEqual(own, element));
  }

  isEmpty(): boolean {
    return this.getSize() === 0;
  }

  iterator(): MutableIterator<E> {
    return this.listIterator();
  }

  lastIndexOf(element: E): number {
    return this.toArrayList().findLastIndex((own) => isEqual(own, element));
  }

  add(element: E): boolean {
    this.replace(this.getSize(), 0, [element]);
    return true;
  }

  addIndex(index: number, element: E): void {
    this.addAllIndex(index, [element]);
  }

  addAllIndex(index: number, elements: Iterable<E>): boolean {
    this.checkPlace(index, this.getSize());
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
    this.checkPlace(index, this.getSize());
    return new ListIterator(this, index);
  }

  remove(element: E): boolean {
    const index = this.indexOf(element);
    if (index >= 0) this.removeAt(index);
    return index >= 0;
  }

  removeAll(elements: Iterable<E>): boolean {
    const unwanted = [...elements];
    return this.keep((own) => !unwanted.some((element) => isEqual(own, element)));
  }

  removeAt(index: number): E {
    const removed = this.get(index);
    this.replace(index, 1, []);
    return removed;
  }

  retainAll(elements: Iterable<E>): boolean {
    const wanted = [...elements];
    return this.keep((own) => wanted.some((element) => isEqual(own, element)));
  }

  set(index: number, element: E): E {
    const replaced = this.get(index);
    this.replace(index, 1, [element]);
    return replaced;
  }

  /** A part of this list that stays one with it: `list.subList(0, 3).clear()` removes the first three elements. */
  subList(fromIndex: number, toIndex: number): CustomArrayList<E> {
    this.checkPlace(toIndex, this.getSize());
    this.checkPlace(fromIndex, toIndex);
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

  /** The list's own storage: what changes there changes here. */
  toArrayList(): E[] {
    return this.arrayList;
  }

  /** Everything that changes the list comes through here. */
  protected replace(index: number, count: number, elements: readonly E[]): void {
    if (elements.length <= 1 && index < this.arrayList.length) {
      this.arrayList.splice(index, count, ...elements);
      return;
    }
    // A long list would be too many arguments for one call.
    const after = index < this.arrayList.length ? this.arrayList.splice(index).slice(count) : [];
    for (const element of elements) this.arrayList.push(element);
    for (const element of after) this.arrayList.push(element);
  }

  private keep(isWanted: (element: E) => boolean): boolean {
    const size = this.getSize();
    const kept = this.toArrayList().filter(isWanted);
    if (kept.length < size) this.replace(0, size, kept);
    return kept.length < size;
  }

  protected checkPlace(index: number, last: number): void {
    if (index < 0 || index > last) throw new IndexOutOfBoundsException(`index: ${index}, size: ${this.getSize()}`);
  }
}

/** Some places of another list, read and changed there. Its own `toArrayList` is a copy. */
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
    this.checkPlace(index, this.size - 1);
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

/** Stands between two elements of a list and walks it both ways. */
export class ListIterator<E> implements MutableIterator<E> {
  /** The place of the element last given, while it may still be removed or replaced. */
  private last = -1;

  constructor(
    private readonly list: CustomArrayList<E>,
    private cursor: number,
  ) {}

  hasNext(): boolean {
    return this.cursor < this.list.getSize();
  }

  next(): E {
    if (!this.hasNext()) throw new NoSuchElementException();
    this.last = this.cursor++;
    return this.list.get(this.last);
  }

  nextIndex(): number {
    return this.cursor;
  }

  hasPrevious(): boolean {
    return this.cursor > 0;
  }

  previous(): E {
    if (!this.hasPrevious()) throw new NoSuchElementException();
    this.last = --this.cursor;
    return this.list.get(this.last);
  }

  previousIndex(): number {
    return this.cursor - 1;
  }

  add(element: E): void {
    this.list.addIndex(this.cursor++, element);
    this.last = -1;
  }

  set(element: E): void {
    this.list.set(this.lastGiven(), element);
  }

  remove(): void {
    this.cursor = this.lastGiven();
    this.list.removeAt(this.cursor);
    this.last = -1;
  }

  private lastGiven(): number {
    if (this.last < 0) throw new IllegalStateException();
    return this.last;
  }
}
