/**
 * Returns a generator of random integers from 0 up to, but not including, a limit of at most 2^31. The same seed (a
 * positive integer) gives the same sequence in every run, so a failure can be reproduced. Park and Miller's algorithm.
 */
export function randomNumbers(seed = 1): (below: number) => number {
  return (below) => (seed = (seed * 48_271) % 0x7fffffff) % below;
}
