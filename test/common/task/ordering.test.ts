/*
 * Checks the priority queue and the sorting functions, mostly by comparing them with plain arrays
 * that are changed in the same way and sorted by the built-in sort. Small value ranges produce
 * many duplicates, which is where removal and stability can go wrong. Ranges are inclusive for
 * genericSort and genericSorted, but exclude the end for Arrays.sort.
 */
import { describe, expect, test } from 'vitest';
import { Decimal } from '#core/Decimal.ts';
import { Arrays } from '#task/util/Arrays.ts';
import { PriorityQueue } from '#task/util/PriorityQueue.ts';
import { genericSort, genericSorted, SortOps } from '#task/util/SortOps.ts';
import { randomNumbers } from '../../random.ts';

const random = randomNumbers();
const randoms = (length: number, below: number) => Array.from({ length }, () => random(below));
const ascending = (a: number, b: number) => a - b;

describe('PriorityQueue', () => {
  test('returns elements in ascending order after random adds and removes', () => {
    for (let round = 0; round < 300; round++) {
      const contents = randoms(random(40), 20);
      // Even rounds start empty with a capacity of 1, so the elements added next force the queue
      // to grow.
      const queue = round % 2 ? new PriorityQueue(contents) : new PriorityQueue<number>(1, ascending);
      if (queue.isEmpty()) queue.addAll(contents);
      for (let step = 0; step < 20; step++) {
        const element = random(20);
        if (step % 2) {
          queue.add(element);
          contents.push(element);
        } else {
          expect(queue.remove(element)).toBe(contents.includes(element));
          // Without the check, an index of -1 would make splice drop the last element.
          if (contents.includes(element)) contents.splice(contents.indexOf(element), 1);
        }
      }
      const taken = [];
      // Stops at the null of an empty queue, or as soon as poll disagrees with peek, which leaves
      // taken too short and fails the comparison. The explicit null test is needed because 0 is a
      // valid element.
      for (let head = queue.peek(); queue.poll() === head && head !== null; head = queue.peek()) taken.push(head);
      expect(taken).toEqual(contents.sort(ascending));
    }
  });

  // Removal fills the gap with the last element. When 2 goes, 7 sinks and 4 rises into the gap, so
  // the iterator must visit that index again. When 11 goes, 4 rises above 10, behind the cursor,
  // and would be missed unless the iterator remembered it for the end.
  test.each([
    ['down the heap', [1, 2, 3, 4, 5, 6, 7], 2, [1, 2, 4, 3, 7, 5, 6]],
    ['up the heap, and returns it last', [1, 10, 2, 11, 12, 3, 4], 11, [1, 10, 2, 11, 12, 3, 4]],
  ])('iterates over an element that remove() moves %s', (_, elements, removed, order) => {
    const queue = new PriorityQueue(elements);
    expect(queue.toArray()).toEqual(elements);
    const visited = [];
    for (const iterator = queue.iterator(); iterator.hasNext(); ) {
      visited.push(iterator.next());
      if (visited.at(-1) === removed) iterator.remove();
    }
    expect(visited).toEqual(order);
  });

  test('removeAll and retainAll leave the right elements in order', () => {
    for (let round = 0; round < 300; round++) {
      // Duplicates are dropped so that the number of removed elements follows from the values
      // alone.
      const elements = [...new Set(randoms(30, 1000))];
      const queue = new PriorityQueue(elements);
      const toRemove = elements.filter(() => random(2));
      const kept = elements.filter((element) => !toRemove.includes(element));
      if (round % 2) expect(queue.removeAll(toRemove)).toBe(toRemove.length > 0);
      else expect(queue.retainAll(kept)).toBe(toRemove.length > 0);
      // Polls exactly as many elements as should be left; the null after that proves that nothing
      // else stayed behind.
      expect(Array.from(kept, () => queue.poll())).toEqual(kept.sort(ascending));
      expect(queue.poll()).toBeNull();
    }
  });

  test('inherits the comparator of a queue that it copies', () => {
    const queue = new PriorityQueue(new PriorityQueue<number>((a, b) => b - a));
    queue.addAll([1, 3, 2]);
    expect([queue.poll(), queue.remove(), queue.element()]).toEqual([3, 2, 1]);
  });

  test('orders by compareTo, and removeEq removes by identity', () => {
    const [half, same] = [Decimal.parse('0.5'), Decimal.parse('0.50')];
    const queue = new PriorityQueue([Decimal.of(1), half, same]);
    // Both decimals compare as equal, but only the object itself is removed. The second call
    // therefore finds nothing, while contains still finds half.
    expect(queue.removeEq(same)).toBe(true);
    expect(queue.removeEq(same)).toBe(false);
    expect(queue.contains(same)).toBe(true);
    expect(queue.poll()).toBe(half);
  });

  test('throws on invalid arguments, concurrent modification and an empty queue', () => {
    expect(() => new PriorityQueue(0)).toThrow(expect.objectContaining({ name: 'IllegalArgumentException' }));
    const queue = new PriorityQueue([1, 2]);
    const iterator = queue.iterator();
    expect(() => iterator.remove()).toThrow(expect.objectContaining({ name: 'IllegalStateException' }));
    expect(() => queue.add(null as never)).toThrow(expect.objectContaining({ name: 'NullPointerException' }));
    // The rejected null did not count as a modification, so the iterator still works. The
    // successful offer then invalidates it.
    expect(iterator.next()).toBe(1);
    queue.offer(3);
    expect(() => iterator.next()).toThrow(expect.objectContaining({ name: 'ConcurrentModificationException' }));
    expect(() => queue.addAll(queue)).toThrow(expect.objectContaining({ name: 'IllegalArgumentException' }));
    queue.clear();
    expect(() => queue.remove()).toThrow(expect.objectContaining({ name: 'NoSuchElementException' }));
    expect(() => queue.element()).toThrow(expect.objectContaining({ name: 'NoSuchElementException' }));
  });

  test('toArray reuses an array that is long enough', () => {
    const target = [0, 0, 9];
    expect(new PriorityQueue([2, 1]).toArray(target)).toBe(target);
    // Only as many slots as there are elements are written, so the 9 stays.
    expect(target).toEqual([1, 2, 9]);
    expect(new PriorityQueue([2, 1]).toArray([0])).toEqual([1, 2]);
  });
});

/** Sorts two parallel arrays, of keys and of original indexes. Throws on any access outside the range. */
class Columns extends SortOps<number[][]> {
  constructor(
    private readonly left: number,
    private readonly right: number,
  ) {
    super();
  }

  compare([keys]: number[][], l: number, r: number): number {
    this.checkRange(l, r);
    return keys[l] - keys[r];
  }

  /**
   * Moves the index along with its key, so the second column afterwards shows where each key came
   * from and reveals equal keys that changed order.
   */
  swap(columns: number[][], l: number, r: number): void {
    this.checkRange(l, r);
    for (const column of columns) [column[l], column[r]] = [column[r], column[l]];
  }

  private checkRange(...indexes: number[]): void {
    if (indexes.some((index) => index < this.left || index > this.right)) throw new Error('outside the range');
  }
}

describe('sorting', () => {
  test('genericSort is stable and only touches the given range', () => {
    for (let size = 0; size <= 200; size++) {
      // Two extra elements on each side guard the range from 2 to size + 1. With ten possible
      // keys, larger ranges must contain ties.
      const keys = randoms(size + 4, 10);
      const indexes = keys.map((_, i) => i);
      const reversed = size % 2 === 1;
      // The comparator is reversed rather than the result, because equal keys must keep their
      // original order in descending sorts too. This has to be computed before the sort changes
      // indexes.
      const range = indexes.slice(2, -2).sort((a, b) => (reversed ? keys[b] - keys[a] : keys[a] - keys[b]));
      const expected = [...indexes.slice(0, 2), ...range, ...indexes.slice(-2)];
      const columns = [[...keys], indexes];
      expect(genericSort(columns, 2, size + 1, new Columns(2, size + 1), reversed)).toBe(columns);
      expect(columns).toEqual([expected.map((index) => keys[index]), expected]);
    }
  });

  test('genericSort sorts in place, and genericSorted returns a copy', () => {
    const list = [4, 3, 2, 1, 0];
    // Both bounds are inclusive, so 1 to 3 takes 3, 2, 1 and returns just those three. Index 5 is
    // past the last element, 4.
    expect(genericSorted(list, 1, 3)).toEqual([1, 2, 3]);
    expect(() => genericSorted(list, 1, 5)).toThrow('5 elements');
    expect(list).toEqual([4, 3, 2, 1, 0]);
    expect(genericSort(list)).toBe(list);
    expect(list).toEqual([0, 1, 2, 3, 4]);
  });

  // Natural order puts -0 before 0 and NaN last, which subtraction could not do. Strings compare
  // by code unit, so 'B' precedes 'a' and 'ä' follows 'b'.
  test.each([
    ['numbers', [3, Number.NaN, 0, -0, 10], [-0, 0, 3, 10, Number.NaN]],
    ['strings', ['b', 'B', 'ä', 'a'], ['B', 'a', 'b', 'ä']],
    ['booleans', [true, false], [false, true]],
    ['objects with compareTo', [Decimal.of(2), Decimal.of(-1)], [Decimal.of(-1), Decimal.of(2)]],
  ])('puts %s in natural order', (_, array: unknown[], sorted: unknown[]) => {
    Arrays.sort(array);
    expect(array).toEqual(sorted);
  });

  test('Arrays.sort sorts a range and rejects an invalid one', () => {
    const array = [5, 4, 3, 2, 1];
    // The end is exclusive: only the 4, 3, 2 at indexes 1 to 3 are sorted. A null comparator means
    // natural order.
    Arrays.sort(array, 1, 4, null, 0, 0);
    expect(array).toEqual([5, 2, 3, 4, 1]);
    for (const [lo, hi] of [
      [2, 1],
      [0, 6],
      [-1, 2],
    ]) {
      expect(() => Arrays.sort(array, lo, hi)).toThrow(/^fc$/);
    }
    expect(() => Arrays.sort(null)).toThrow(/^fc$/);
  });
});
