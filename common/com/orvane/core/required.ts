import { NullPointerException } from './errors.ts';

/** Hands back a value that has to be there; callers without types can leave it out. */
export function required<V>(value: V | null | undefined, message: string): V {
  if (value === null || value === undefined) throw new NullPointerException(message);
  return value;
}
