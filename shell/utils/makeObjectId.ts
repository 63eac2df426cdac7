import { randomBytes, randomInt } from 'node:crypto';

let processState: { random: string; count: number } | undefined;

/** Returns a unique id of 24 hex digits: the time in seconds, five random bytes per process, and a counter. */
export function makeObjectId(now = Date.now()): string {
  processState ??= { random: randomBytes(5).toString('hex'), count: randomInt(0x1000000) };
  const seconds = Math.floor(now / 1000) % 0x100000000;
  const count = processState.count++ % 0x1000000;
  return seconds.toString(16).padStart(8, '0') + processState.random + count.toString(16).padStart(6, '0');
}
