import { describe, expect, test } from 'vitest';
import { Decimal } from '#core/Decimal.ts';
import { Arrays } from '#task/util/Arrays.ts';
import { PriorityQueue } from '#task/util/PriorityQueue.ts';
import { genericSort, genericSorted, SortOps } from '#task/util/SortOps.ts';
import { randomNumbers } from '../../random.ts';

const random = randomNumbers();
const randoms = (length: number, below: number) => Array.from({ length }, () => random(below));
const ascending = (a: number, b: number) => a - b;

describe('a priority queue', () => {
  test('gives the least element first, whatever was added, taken and removed before', () => {
    for (let round = 0; round < 300; round++) {
      const held = randoms(random(40), 20);
      const queue = round % 2 ? new PriorityQueue(held) : new PriorityQueue<number>(1, ascending);
      if (queue.isEmpty()) queue.addAll(held);
      for (let step = 0; step < 20; step++) {
        const element = random(20);
        if (step % 2) {
          queue.add(element);
          held.push(element);
        } else {
          expect(queue.remove(element)).toBe(held.includes(element));
          if (held.includes(element)) held.splice(held.indexOf(element), 1);
        }
      }
      const taken = [];
      for (let head = queue.peek(); queue.poll() === head && head !== null; head = queue.peek()) taken.push(head);
      expect(taken).toEqual(held.sort(ascending));
    }
  });

  test.each([
    ['back to where it already was', [1, 2, 3, 4, 5, 6, 7], 2, [1, 2, 4, 3, 7, 5, 6]],
    ['at the end', [1, 10, 2, 11, 12, 3, 4], 11, [1, 10, 2, 11, 12, 3, 4]],
  ])('gives an element that a removal moves %s', (_, elements, removed, order) => {
    const queue = new PriorityQueue(elements);
    expect(queue.toArray()).toEqual(elements);
    const given = [];
    for (const iterator = queue.iterator(); iterator.hasNext(); ) {
      given.push(iterator.next());
      if (given.at(-1) === removed) iterator.remove();
    }
    expect(given).toEqual(order);
  });

  test('is emptied of unwanted elements, each looked at once', () => {
    for (let round = 0; round < 300; round++) {
      const elements = [...new Set(randoms(30, 1000))];
      const queue = new PriorityQueue(elements);
      const unwanted = elements.filter(() => random(2));
      const kept = elements.filter((element) => !unwanted.includes(element));
      if (round % 2) expect(queue.removeAll(unwanted)).toBe(unwanted.length > 0);
      else expect(queue.retainAll(kept)).toBe(unwanted.length > 0);
      expect(Array.from(kept, () => queue.poll())).toEqual(kept.sort(ascending));
      expect(queue.poll()).toBeNull();
    }
  });

  test('takes over the order of another one', () => {
    const queue = new PriorityQueue(new PriorityQueue<number>((a, b) => b - a));
    queue.addAll([1, 3, 2]);
    expect([queue.poll(), queue.remove(), queue.element()]).toEqual([3, 2, 1]);
  });

  test('orders values by their own comparison, and removes one object among equals', () => {
    const [half, same] = [Decimal.parse('0.5'), Decimal.parse('0.50')];
    const queue = new PriorityQueue([Decimal.of(1), half, same]);
    expect(queue.removeEq(same)).toBe(true);
    expect(queue.removeEq(same)).toBe(false);
    expect(queue.contains(same)).toBe(true);
    expect(queue.poll()).toBe(half);
  });

  test('fails rather than go wrong', () => {
    expect(() => new PriorityQueue(0)).toThrow(expect.objectContaining({ name: 'IllegalArgumentException' }));
    const queue = new PriorityQueue([1, 2]);
    const iterator = queue.iterator();
    expect(() => iterator.remove()).toThrow(expect.objectContaining({ name: 'IllegalStateException' }));
    expect(() => queue.add(null as never)).toThrow(expect.objectContaining({ name: 'NullPointerException' }));
    expect(iterator.next()).toBe(1);
    queue.offer(3);
    expect(() => iterator.next()).toThrow(expect.objectContaining({ name: 'ConcurrentModificationException' }));
    expect(() => queue.addAll(queue)).toThrow(expect.objectContaining({ name: 'IllegalArgumentException' }));
    queue.clear();
    expect(() => queue.remove()).toThrow(expect.objectContaining({ name: 'NoSuchElementException' }));
    expect(() => queue.element()).toThrow(expect.objectContaining({ name: 'NoSuchElementException' }));
  });

  test('fills an array that is long enough', () => {
    const target = [0, 0, 9];
    expect(new PriorityQueue([2, 1]).toArray(target)).toBe(target);
    expect(target).toEqual([1, 2, 9]);
    expect(new PriorityQueue([2, 1]).toArray([0])).toEqual([1, 2]);
  });
});

/** Pairs of a key and the place where the pair began, in two columns that move together. */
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

  swap(columns: number[][], l: number, r: number): void {
    this.checkRange(l, r);
    for (const column of columns) [column[l], column[r]] = [column[r], column[l]];
  }

  private checkRange(...places: number[]): void {
    if (places.some((place) => place < this.left || place > this.right)) throw new Error('outside the range');
  }
}

describe('sorting', () => {
  test('orders a range of anything, keeps equal elements in order and touches nothing outside', () => {
    for (let size = 0; size <= 200; size++) {
      const keys = randoms(size + 4, 10);
      const places = keys.map((_, i) => i);
      const reversed = size % 2 === 1;
      const range = places.slice(2, -2).sort((a, b) => (reversed ? keys[b] - keys[a] : keys[a] - keys[b]));
      const wanted = [...places.slice(0, 2), ...range, ...places.slice(-2)];
      const columns = [[...keys], places];
      expect(genericSort(columns, 2, size + 1, new Columns(2, size + 1), reversed)).toBe(columns);
      expect(columns).toEqual([wanted.map((place) => keys[place]), wanted]);
    }
  });

  test('works on a list itself or on a copy', () => {
    const list = [4, 3, 2, 1, 0];
    expect(genericSorted(list, 1, 3)).toEqual([1, 2, 3]);
    expect(() => genericSorted(list, 1, 5)).toThrow('5 elements');
    expect(list).toEqual([4, 3, 2, 1, 0]);
    expect(genericSort(list)).toBe(list);
    expect(list).toEqual([0, 1, 2, 3, 4]);
  });

  test.each([
    ['numbers', [3, Number.NaN, 0, -0, 10], [-0, 0, 3, 10, Number.NaN]],
    ['texts', ['b', 'B', 'ä', 'a'], ['B', 'a', 'b', 'ä']],
    ['truth', [true, false], [false, true]],
    ['values', [Decimal.of(2), Decimal.of(-1)], [Decimal.of(-1), Decimal.of(2)]],
  ])('puts %s in natural order', (_, array: unknown[], sorted: unknown[]) => {
    Arrays.sort(array);
    expect(array).toEqual(sorted);
  });

  test('takes only a range that the array has', () => {
    const array = [5, 4, 3, 2, 1];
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
