/** One way of writing whole numbers. */
export interface Numerals {
  /** All characters that its numerals are made of. */
  readonly digits: string;
  write(number: number): string;
  read(numeral: string, isStrict: boolean): number;
}
