/** An era of a calendar. */
export interface CalendarEra {
  getValue(): number;
  enumName(): string;
}
