import { NumberFormatException } from '#core/errors.ts';

export class Numbers {
  private constructor() {}

  /** A 32-bit whole number, which may carry a sign; one leading "+" more is overlooked. */
  static parseInt(value: string): number {
    const number = /^\+?[+-]?\d+$/.test(value) ? Number(value.replace(/^\+(?=[+-])/, '')) : Number.NaN;
    if (number !== (number | 0)) throw new NumberFormatException(`Not a whole number: ${value}`);
    return number | 0;
  }
}
