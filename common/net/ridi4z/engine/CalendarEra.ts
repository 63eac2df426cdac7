/** An era of a calendar. */
export interface CalendarEra {
  readonly name: string;
  getValue(): number;
}
