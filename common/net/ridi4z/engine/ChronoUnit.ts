/** A unit that can be added to the values of a time axis and that measures the distance between them. */
export interface ChronoUnit {
  /**
   * The nominal length in seconds, for sorting and approximation. It is not the length of a particular month or year.
   */
  getLength(): number;
  /** Whether the unit is a day or longer. */
  isCalendrical(): boolean;
}
