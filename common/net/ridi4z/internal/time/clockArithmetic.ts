import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import type { ClockUnit } from '../../ClockUnit.ts';

export const NANOS_PER_DAY = 86_400e9;

/** Moves a time of day on. What passes midnight is counted in days, which are negative when going back. */
export function moveClock(
  nanoOfDay: number,
  amount: Int64,
  unit: ClockUnit,
): { readonly days: Int64; readonly nanoOfDay: number } {
  // Fractions of a second count as nanoseconds of 64 bits, which reach 292 years.
  const [count, length] = unit.nanos < 1e9 ? [multiplyLong(amount, unit.nanos), 1] : [amount, unit.nanos];
  const perDay = NANOS_PER_DAY / length;
  const moved = nanoOfDay + Number(floorMod(count, perDay)) * length;
  const carry = Math.floor(moved / NANOS_PER_DAY);
  return { days: addLong(floorDiv(count, perDay), carry), nanoOfDay: moved - carry * NANOS_PER_DAY };
}
