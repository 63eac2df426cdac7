/*
 * Reduces either argument list of a lunisolar date to the cyclic one, so that a factory has a
 * single form to handle.
 */
import type { EastAsianMonth } from '../../EastAsianMonth.ts';
import type { EastAsianYear } from '../../EastAsianYear.ts';

type CyclicFields<M> = [cycle: number, yearOfCycle: number, month: M, dayOfMonth: number];

/** The two argument lists that the lunisolar date factories accept. */
export type DateFields<M = EastAsianMonth> = [year: EastAsianYear, month: M, dayOfMonth: number] | CyclicFields<M>;

export function cyclicFields<M>(fields: DateFields<M>): CyclicFields<M> {
  // The length tells the tuples apart; the cyclic form is returned as it is.
  if (fields.length === 4) return fields;
  const [year, month, dayOfMonth] = fields;
  return [year.getCycle(), year.getYearOfCycle().number, month, dayOfMonth];
}
