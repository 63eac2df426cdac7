/** Something with a place on the time line. */
export interface Temporal<C> {
  isAfter(other: C): boolean;
  isBefore(other: C): boolean;
  isSimultaneous(other: C): boolean;
}
