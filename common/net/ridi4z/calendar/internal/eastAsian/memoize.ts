/** Caches the results of a pure function of a number. The cache is cleared when it holds `limit` results. */
export function memoize(limit: number, compute: (key: number) => number): (key: number) => number {
  const results = new Map<number, number>();
  return (key) => {
    let result = results.get(key);
    if (result === undefined) {
      result = compute(key);
      if (results.size >= limit) results.clear();
      results.set(key, result);
    }
    return result;
  };
}
