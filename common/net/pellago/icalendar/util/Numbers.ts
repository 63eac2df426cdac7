import { Utils } from '#task/Utils.ts';

export class Numbers {
  private constructor() {}

  /** A 32-bit whole number, which may carry a sign; one leading "+" more is overlooked. */
  static parseInt(value: string): number {
    return Utils.stringToInt(value.startsWith('+') ? value.slice(1) : value);
  }
}
