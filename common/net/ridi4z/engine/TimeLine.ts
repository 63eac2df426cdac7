/** An ordered range of values that can be traversed one step at a time. */
export interface TimeLine<T> {
  compare(first: T, second: T): number;
  /** Returns the next value, or null at the end of the range. */
  stepForward(value: T): T | null;
  stepBackwards(value: T): T | null;
  getMinimum(): T;
  getMaximum(): T;
}
