/*
 * Lunisolar years are counted in cycles of sixty. The arithmetic names a year by its related Gregorian year instead,
 * the one in which it begins: 2024 is year 41 of cycle 78.
 */

/** The related Gregorian year of year 1 of cycle 1. */
export const EPOCH_YEAR = -2636;

export function relatedYear(cycle: number, yearOfCycle: number): number {
  return EPOCH_YEAR + (cycle - 1) * 60 + yearOfCycle - 1;
}

export function cycleOf(year: number): number {
  return Math.floor((year - EPOCH_YEAR) / 60) + 1;
}

/** 1 to 60. */
export function yearOfCycleOf(year: number): number {
  return year - relatedYear(cycleOf(year), 1) + 1;
}
