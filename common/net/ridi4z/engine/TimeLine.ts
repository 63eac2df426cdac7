/** A line of values that can be walked step by step. */
export interface TimeLine<T> {
  compare(first: T, second: T): number;
  /** The neighbour, or null at the end of the line. */
  stepForward(value: T): T | null;
  stepBackwards(value: T): T | null;
  getMinimum(): T;
  getMaximum(): T;
}
