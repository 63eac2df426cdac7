/** The settings of the iCalendar layer. There is no source for them, so every key is unset. */
export class Configurator {
  private constructor() {}

  static getProperty(_key: string): string | null {
    return null;
  }
}
