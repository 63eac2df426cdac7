/** Binary search in an ascending array: the index of the last number that is at most the value, or -1. */
export function lastIndexAtMost(ascending: ArrayLike<number>, value: number): number {
  let low = 0;
  let high = ascending.length - 1;
  while (low <= high) {
    const middle = (low + high) >> 1;
    if (ascending[middle] <= value) low = middle + 1;
    else high = middle - 1;
  }
  return low - 1;
}
