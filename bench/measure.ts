/** Milliseconds of the fastest of several runs: what the code costs when nothing else disturbs it. */
export function time(run: () => unknown, runs = 7): number {
  let best = Number.POSITIVE_INFINITY;
  for (let i = 0; i < runs; i++) {
    const start = performance.now();
    run();
    best = Math.min(best, performance.now() - start);
  }
  return best;
}

/** Prints one line: the figure, the yardstick measured just after it, and how many times the yardstick it took. */
export function compare(
  what: string,
  run: () => unknown,
  yardstick: string,
  reference: () => unknown,
  runs?: number,
): number {
  const [own, other] = [time(run, runs), time(reference, runs)];
  const ratio = own / other;
  console.log(`${what}: ${own.toFixed(2)} ms; ${yardstick}: ${other.toFixed(2)} ms; ratio ${ratio.toFixed(2)}`);
  return ratio;
}
