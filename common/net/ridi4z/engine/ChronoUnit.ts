/** A unit in which values on a time axis are moved and measured. */
export interface ChronoUnit {
  /** In seconds, for order and approximation; calendar arithmetic never uses it. */
  getLength(): number;
  /** Whether the unit counts calendar days. */
  isCalendrical(): boolean;
}
