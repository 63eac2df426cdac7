import type { GregorianDate } from '../../base/GregorianDate.ts';

/** Where the table of leap seconds comes from. */
export interface LeapSecondProvider {
  /** Days with the shift at their end, in ascending order. */
  getLeapSecondTable(): ReadonlyMap<GregorianDate, number>;
  supportsNegativeLS(): boolean;
  /** The date object of an event that is registered later. */
  getDateOfEvent(year: number, month: number, dayOfMonth: number): GregorianDate;
  getDateOfExpiration(): GregorianDate;
}
