import type { Int64 } from '#core/Int64.ts';

/** A running count of nanoseconds. */
export interface TickProvider {
  getPlatform(): string;
  getNanos(): Int64;
}
