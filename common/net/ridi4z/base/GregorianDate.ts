/** The year, month and day of a Gregorian date, independent of the class that holds them. */
export interface GregorianDate {
  /** The proleptic year: the year before 1 is 0. */
  getYear(): number;
  /** 1 to 12. */
  getMonth(): number;
  getDayOfMonth(): number;
}
