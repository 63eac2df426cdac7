/** The settings of the iCalendar layer. This edition has none: every key is unset. */
export class Configurator {
  private constructor() {}

  static getProperty(_key: string): string | null {
    return null;
  }
}
