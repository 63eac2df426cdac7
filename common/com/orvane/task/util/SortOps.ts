import { naturalOrder } from '#core/comparing.ts';
import { IndexOutOfBoundsException } from '#core/errors.ts';

/** The compare and swap operations needed to sort an indexed collection of any type. */
export abstract class SortOps<S> {
  /**
   * Returns a negative number, 0 or a positive number if the element at `l` sorts before, with or after that at `r`.
   */
  abstract compare(subject: S, l: number, r: number): number;
  abstract swap(subject: S, indexL: number, indexR: number): void;

  /** Moves the element at `indexR` to `indexL`, shifting the elements in between one position to the right. */
  shiftLeft(subject: S, indexL: number, indexR: number): void {
    for (let n = indexR; n > indexL; n--) this.swap(subject, n - 1, n);
  }

  reverse(subject: S, indexL: number, indexR: number): void {
    for (let l = indexL, r = indexR; l < r; l++, r--) this.swap(subject, l, r);
  }
}

/** Sorts arrays by the natural order of their elements. */
export const SortOpsComparable = new (class extends SortOps<unknown[]> {
  compare(subject: unknown[], l: number, r: number): number {
    return naturalOrder(subject[l], subject[r]);
  }

  swap(subject: unknown[], indexL: number, indexR: number): void {
    [subject[indexL], subject[indexR]] = [subject[indexR], subject[indexL]];
  }
})();

/** Stably sorts the range from `left` to `right`, inclusive, in place. */
export function genericSort<S>(subject: S, left: number, right: number, ops: SortOps<S>, reversed?: boolean): S;
export function genericSort<L extends unknown[]>(list: L, left?: number, right?: number): L;
export function genericSort(
  subject: unknown[],
  left = 0,
  right = subject.length - 1,
  ops: SortOps<unknown[]> = SortOpsComparable,
  reversed = false,
): unknown[] {
  const order = Array.from({ length: Math.max(right - left + 1, 0) }, (_, index) => index);
  order.sort((l, r) => (reversed ? -1 : 1) * ops.compare(subject, left + l, left + r));
  const destination: number[] = [];
  order.forEach((from, to) => {
    destination[from] = to;
  });
  // Each swap puts an element in its final position, so there are fewer swaps than elements.
  for (let index = 0; index < destination.length; index++) {
    for (let to = destination[index]; to !== index; to = destination[index]) {
      ops.swap(subject, left + index, left + to);
      destination[index] = destination[to];
      destination[to] = to;
    }
  }
  return subject;
}

/** Returns a sorted copy of the range from `left` to `right`, inclusive. */
export function genericSorted<E>(list: readonly E[], left = 0, right = list.length - 1): E[] {
  if (left < 0 || right >= list.length || left > right + 1) {
    throw new IndexOutOfBoundsException(`${left} to ${right} of ${list.length} elements`);
  }
  return list.slice(left, right + 1).sort(naturalOrder);
}
