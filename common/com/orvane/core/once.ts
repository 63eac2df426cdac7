/** Returns a getter that creates its value on the first call and caches it, so that nothing runs at import time. */
export function once<T>(create: () => T): () => T {
  let cached: { value: T } | undefined;
  return () => (cached ??= { value: create() }).value;
}
