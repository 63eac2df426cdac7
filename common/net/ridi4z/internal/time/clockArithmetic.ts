import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import type { ClockUnit } from '../../ClockUnit.ts';

export const NANOS_PER_DAY = 86_400e9;

/** Adds an amount to a time of day. Returns the new time and the days of overflow, negative when going back. */
export function moveClock(
  nanoOfDay: number,
  amount: Int64,
  unit: ClockUnit,
): { readonly days: Int64; readonly nanoOfDay: number } {
  // Sub-second units are converted to 64-bit nanoseconds, which overflow at 292 years.
  const [count, length] = unit.nanos < 1e9 ? [multiplyLong(amount, unit.nanos), 1] : [amount, unit.nanos];
  const perDay = NANOS_PER_DAY / length;
  const moved = nanoOfDay + Number(floorMod(count, perDay)) * length;
  const carry = Math.floor(moved / NANOS_PER_DAY);
  return { days: addLong(floorDiv(count, perDay), carry), nanoOfDay: moved - carry * NANOS_PER_DAY };
}
