/*
 * Compares a priority queue, the index-based `genericSort` and `Arrays.sort` with the platform's
 * sort on the same numbers. Every run works on its own copy or its own queue, because an input
 * left sorted would make the later runs measure something else.
 */
import { Arrays } from '../common/com/orvane/task/util/Arrays.ts';
import { PriorityQueue } from '../common/com/orvane/task/util/PriorityQueue.ts';
import { genericSort, SortOps } from '../common/com/orvane/task/util/SortOps.ts';
import { randomNumbers } from '../test/random.ts';
import { compare } from './measure.ts';

class Numbers extends SortOps<number[]> {
  /**
   * Gets positions rather than values; a negative result means that the number at `l` belongs
   * first.
   */
  compare(numbers: number[], l: number, r: number): number {
    return numbers[l] - numbers[r];
  }

  swap(numbers: number[], l: number, r: number): void {
    const left = numbers[l];
    numbers[l] = numbers[r];
    numbers[r] = left;
  }
}

const random = randomNumbers();
const ascending = (a: number, b: number) => a - b;

for (const size of [50_000, 100_000]) {
  const numbers = Array.from({ length: size }, () => random(2 ** 31));
  const nativeSort = () => [...numbers].sort(ascending);
  const count = size.toLocaleString('en');
  compare(
    `${count} numbers through a priority queue`,
    () => {
      const queue = new PriorityQueue<number>(size, ascending);
      for (const number of numbers) queue.add(number);
      // Emptying the queue is what yields the numbers in order. The test is against `null`, since
      // a polled 0 is a real number.
      while (queue.poll() !== null);
    },
    'sorted by the platform',
    nativeSort,
  );
  compare(
    `${count} numbers sorted with SortOps`,
    () => genericSort([...numbers], 0, size - 1, new Numbers()),
    'by the platform',
    nativeSort,
  );
  compare(`${count} numbers in natural order`, () => Arrays.sort([...numbers]), 'by the platform', nativeSort);
}
