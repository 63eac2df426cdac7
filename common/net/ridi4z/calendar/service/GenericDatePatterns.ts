import { NotImplementedError } from '#core/errors.ts';
import type { DisplayStyle } from '../../engine/DisplayStyle.ts';

/** Where the calendars would find localized format patterns. There are none. */
export class GenericDatePatterns {
  private constructor() {}

  static get(_calendarType: string, _style: DisplayStyle, _locale: string): string {
    throw new NotImplementedError();
  }
}
