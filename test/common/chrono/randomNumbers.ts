/** Whole numbers from 0 to below a limit, the same ones in every run. */
export function randomNumbers(): (below: number) => number {
  let seed = 1;
  return (below) => (seed = (seed * 48_271) % 0x7fffffff) % below;
}
