import type { Int64 } from '#core/Int64.ts';

/** A nanosecond counter. */
export interface TickProvider {
  getPlatform(): string;
  getNanos(): Int64;
}
