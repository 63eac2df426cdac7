/** Receives a parser's events in document order. Names and values are passed exactly as written. */
export interface ContentHandler {
  startCalendar(): void;
  startProperty(name: string): void;
  parameter(name: string, value: string): void;
  propertyValue(value: string): void;
  endProperty(name: string): void;
  startComponent(name: string): void;
  endComponent(name: string): void;
  endCalendar(): void;
  /** If true, the parser goes on with each further VCALENDAR in the text instead of stopping after the first. */
  readonly readsAllCalendars?: boolean;
  /** If this returns false, the parser skips the whole property. */
  wants?(property: string): boolean;
  /**
   * If this returns true, the property's value begins with a date. The parser then accepts a zone name that contains
   * colons or semicolons but isn't quoted, as in TZID=GMT+05:30.
   */
  hasDate?(property: string): boolean;
  /**
   * Called for a property or parameter that can't be parsed, which the parser then skips. If the handler lacks this
   * method, the parser throws instead.
   */
  unreadable?(error: unknown, lineNo: number): void;
}
