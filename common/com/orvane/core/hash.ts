import type { Int64 } from './Int64.ts';

/** Combines integers and strings into a 32-bit hash: starting from 0, hash = 31 × hash + part, wrapping on overflow. */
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

/** Hashes a 64-bit integer by XORing its high and low 32 bits. */
export function longHash(value: Int64): number {
  const long = BigInt(value);
  return Number(BigInt.asIntN(32, long ^ (long >> 32n)));
}

/** Hashes a floating-point number. −0 and 0 have the same hash. */
export function doubleHash(value: number): number {
  return textHash(String(value));
}
