import { KeyIterator, type MutableIterator } from '#core/MutableIterator.ts';
import { ValueSet } from '#core/ValueMap.ts';

/** A set with plainly named operations; of equal elements it holds the first. */
export class CustomHashSet<E> {
  private readonly hashSet: Set<E>;

  constructor(elements: readonly E[]) {
    this.hashSet = ValueSet.of(elements);
  }

  getSize(): number {
    return this.hashSet.size;
  }

  isEmpty(): boolean {
    return this.hashSet.size === 0;
  }

  contains(element: E): boolean {
    return this.hashSet.has(element);
  }

  containsAll(elements: Iterable<E>): boolean {
    return Array.from(elements).every((element) => this.hashSet.has(element));
  }

  iterator(): MutableIterator<E> {
    return new KeyIterator(this.hashSet, (element) => element);
  }

  add(element: E): boolean {
    return this.addAll([element]);
  }

  remove(element: E): boolean {
    return this.hashSet.delete(element);
  }

  addAll(elements: Iterable<E>): boolean {
    const before = this.hashSet.size;
    for (const element of elements) this.hashSet.add(element);
    return this.hashSet.size > before;
  }

  removeAll(elements: Iterable<E>): boolean {
    const before = this.hashSet.size;
    for (const element of elements) this.hashSet.delete(element);
    return this.hashSet.size < before;
  }

  retainAll(elements: Iterable<E>): boolean {
    const wanted = ValueSet.of(elements);
    return this.removeAll([...this.hashSet].filter((own) => !wanted.has(own)));
  }

  clear(): void {
    this.hashSet.clear();
  }

  /** All three names give the set's own storage, not a copy. */
  toHashMap(): Set<E> {
    return this.hashSet;
  }

  toMutableSet(): Set<E> {
    return this.hashSet;
  }

  toSet(): ReadonlySet<E> {
    return this.hashSet;
  }
}
