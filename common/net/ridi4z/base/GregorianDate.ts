/** A calendar date, seen without its concrete type. */
export interface GregorianDate {
  /** Year 0 comes before year 1. */
  getYear(): number;
  /** 1 to 12. */
  getMonth(): number;
  getDayOfMonth(): number;
}
