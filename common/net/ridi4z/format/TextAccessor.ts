import type { Enumeration } from '#core/Enumeration.ts';

/** The words for the entries of an enumeration, in their order. */
export class TextAccessor {
  private readonly textForms: readonly string[];

  constructor(textForms: readonly string[]) {
    this.textForms = [...textForms];
  }

  /** An entry without a word goes by its name. */
  print(value: Enumeration): string {
    return this.textForms[value.ordinal] ?? value.name;
  }

  toString(): string {
    return `{${this.textForms.join()}}`;
  }
}
