import { naturalOrder } from '#core/comparing.ts';
import { IndexOutOfBoundsException } from '#core/errors.ts';

/** How to sort something whose elements have places: by comparing and exchanging what stands at two of them. */
export abstract class SortOps<S> {
  /** Below 0, 0 or above 0 as the element at `l` comes before, with or after the one at `r`. */
  abstract compare(subject: S, l: number, r: number): number;
  abstract swap(subject: S, indexL: number, indexR: number): void;

  /** Moves the element at `indexR` to `indexL`, and those from there on one place to the right. */
  shiftLeft(subject: S, indexL: number, indexR: number): void {
    for (let n = indexR; n > indexL; n--) this.swap(subject, n - 1, n);
  }

  reverse(subject: S, indexL: number, indexR: number): void {
    for (let l = indexL, r = indexR; l < r; l++, r--) this.swap(subject, l, r);
  }
}

/** Sorts lists by the natural order of their elements. */
export const SortOpsComparable = new (class extends SortOps<unknown[]> {
  compare(subject: unknown[], l: number, r: number): number {
    return naturalOrder(subject[l], subject[r]);
  }

  swap(subject: unknown[], indexL: number, indexR: number): void {
    [subject[indexL], subject[indexR]] = [subject[indexR], subject[indexL]];
  }
})();

/** Sorts the places `left` to `right`, both included, where they are; equal elements keep their order. */
export function genericSort<S>(subject: S, left: number, right: number, ops: SortOps<S>, reversed?: boolean): S;
export function genericSort<L extends unknown[]>(list: L, left?: number, right?: number): L;
export function genericSort(
  subject: unknown[],
  left = 0,
  right = subject.length - 1,
  ops: SortOps<unknown[]> = SortOpsComparable,
  reversed = false,
): unknown[] {
  const order = Array.from({ length: Math.max(right - left + 1, 0) }, (_, place) => place);
  order.sort((l, r) => (reversed ? -1 : 1) * ops.compare(subject, left + l, left + r));
  const home: number[] = [];
  order.forEach((from, to) => {
    home[from] = to;
  });
  // Every exchange brings an element home, so there are fewer of them than elements.
  for (let place = 0; place < home.length; place++) {
    for (let to = home[place]; to !== place; to = home[place]) {
      ops.swap(subject, left + place, left + to);
      home[place] = home[to];
      home[to] = to;
    }
  }
  return subject;
}

/** The elements from `left` to `right`, sorted in a list of their own. */
export function genericSorted<E>(list: readonly E[], left = 0, right = list.length - 1): E[] {
  if (left < 0 || right >= list.length || left > right + 1) {
    throw new IndexOutOfBoundsException(`${left} to ${right} of ${list.length} elements`);
  }
  return list.slice(left, right + 1).sort(naturalOrder);
}
