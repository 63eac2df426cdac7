/** Is told what a parser reads, in its order; names and values come as they are written. */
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
  /** Where this answers no, the parser passes over the whole property. */
  wants?(property: string): boolean;
  /**
   * Told of a property or parameter that can't be read, after which the parser passes over it. Without this operation such
   * a failure ends the parse.
   */
  unreadable?(failure: unknown, lineNo: number): void;
}
