/** A value that can be compared by its position in time. */
export interface Temporal<C> {
  isAfter(other: C): boolean;
  isBefore(other: C): boolean;
  isSimultaneous(other: C): boolean;
}
