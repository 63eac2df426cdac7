/*
 * Wraps one value-comparing set in collection methods whose add and remove operations report
 * whether the set really changed. `addAll` and `removeAll` find that out by comparing the size
 * before and after, while `add` and `retainAll` delegate to them. The methods share the same
 * backing set, so changes made through a set handed out by the conversion methods show up here
 * too.
 */
import { KeyIterator, type MutableIterator } from '#core/MutableIterator.ts';
import { ValueSet } from '#core/ValueMap.ts';

/** A set that compares elements with `equals` and `hashCode` if they have them. Adding a duplicate keeps the first. */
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
    // Gives the lookups below the same equality as the backing set, and lets a one-shot iterable
    // be checked repeatedly.
    const toRetain = ValueSet.of(elements);
    // Lists the elements to drop before deleting any: {1, 2, 3} with [2, 4] drops 1 and 3.
    return this.removeAll([...this.hashSet].filter((item) => !toRetain.has(item)));
  }

  clear(): void {
    this.hashSet.clear();
  }

  /** Returns the backing set, not a copy. So do `toMutableSet` and `toSet`. */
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
