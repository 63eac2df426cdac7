/** Returns the time of the fastest run in milliseconds, which is the one least disturbed by other load. */
export function time(run: () => unknown, runs = 7): number {
  let best = Number.POSITIVE_INFINITY;
  for (let i = 0; i < runs; i++) {
    const start = performance.now();
    run();
    best = Math.min(best, performance.now() - start);
  }
  return best;
}

/** Times the code and then a baseline, prints both times, and returns their ratio. */
export function compare(
  label: string,
  run: () => unknown,
  baselineLabel: string,
  baseline: () => unknown,
  runs?: number,
): number {
  const [runMs, baselineMs] = [time(run, runs), time(baseline, runs)];
  const ratio = runMs / baselineMs;
  console.log(
    `${label}: ${runMs.toFixed(2)} ms; ${baselineLabel}: ${baselineMs.toFixed(2)} ms; ratio ${ratio.toFixed(2)}`,
  );
  return ratio;
}
