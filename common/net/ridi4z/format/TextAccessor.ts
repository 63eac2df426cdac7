import type { Enumeration } from '#core/Enumeration.ts';

/** The display strings of an enumeration's constants, indexed by ordinal. */
export class TextAccessor {
  private readonly textForms: readonly string[];

  constructor(textForms: readonly string[]) {
    this.textForms = [...textForms];
  }

  /** Falls back to the constant's name if there is no string for it. */
  print(value: Enumeration): string {
    return this.textForms[value.ordinal] ?? value.name;
  }

  toString(): string {
    return `{${this.textForms.join()}}`;
  }
}
