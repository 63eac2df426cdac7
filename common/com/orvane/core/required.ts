import { NullPointerException } from './errors.ts';

/** Returns the value, or throws `NullPointerException` if it is null or undefined. Guards against untyped callers. */
export function required<V>(value: V | null | undefined, message: string): V {
  if (value === null || value === undefined) throw new NullPointerException(message);
  return value;
}
