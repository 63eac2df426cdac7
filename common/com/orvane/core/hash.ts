import type { Int64 } from './Int64.ts';

/** The hash of a list of whole numbers and texts, in 32-bit wrapping arithmetic: 31 × hash + part, from 0. */
export function hashOf(...parts: readonly (number | string)[]): number {
  let hash = 0;
  for (const part of parts) hash = (Math.imul(31, hash) + (typeof part === 'string' ? textHash(part) : part)) | 0;
  return hash;
}

export function textHash(text: string): number {
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(31, hash) + text.charCodeAt(i)) | 0;
  return hash;
}

/** The hash of a 64-bit number: its two halves, one laid over the other. */
export function longHash(value: Int64): number {
  const long = BigInt(value);
  return Number(BigInt.asIntN(32, long ^ (long >> 32n)));
}

/** The hash of any floating-point number; −0 and 0 hash alike. */
export function doubleHash(value: number): number {
  return textHash(String(value));
}
