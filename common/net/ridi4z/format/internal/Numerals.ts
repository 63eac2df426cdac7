/** Formats and parses integers in one numeral system. */
export interface Numerals {
  /** All characters used in numerals. */
  readonly digits: string;
  format(number: number): string;
  parse(numeral: string, isStrict: boolean): number;
}
