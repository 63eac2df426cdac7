import type { GregorianDate } from '../../base/GregorianDate.ts';

/** A source of the leap second table. */
export interface LeapSecondProvider {
  /** Maps each day that ends with a leap second to its shift (1 or -1), in ascending order. */
  getLeapSecondTable(): ReadonlyMap<GregorianDate, number>;
  supportsNegativeLS(): boolean;
  /** Creates the date object for a leap second that is registered at run time. */
  getDateOfEvent(year: number, month: number, dayOfMonth: number): GregorianDate;
  getDateOfExpiration(): GregorianDate;
}
