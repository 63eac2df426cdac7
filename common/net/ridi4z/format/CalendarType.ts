/** The name of a calendar in locale data, such as "hebrew". */
export class CalendarType {
  constructor(readonly value: string) {}
}
