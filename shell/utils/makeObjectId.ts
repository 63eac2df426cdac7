import { randomBytes, randomInt } from 'node:crypto';

let ofThisProcess: { random: string; count: number } | undefined;

/** Returns a unique id of 24 hex digits: the time in seconds, five random bytes per process, and a counter. */
export function makeObjectId(now = Date.now()): string {
  ofThisProcess ??= { random: randomBytes(5).toString('hex'), count: randomInt(0x1000000) };
  const seconds = Math.floor(now / 1000) % 0x100000000;
  const count = ofThisProcess.count++ % 0x1000000;
  return seconds.toString(16).padStart(8, '0') + ofThisProcess.random + count.toString(16).padStart(6, '0');
}
