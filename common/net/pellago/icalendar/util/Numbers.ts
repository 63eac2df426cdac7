import { Utils } from '#task/Utils.ts';

export class Numbers {
  private constructor() {}

  /** Parses a signed 32-bit integer, ignoring one extra leading "+". */
  static parseInt(value: string): number {
    return Utils.stringToInt(value.startsWith('+') ? value.slice(1) : value);
  }
}
