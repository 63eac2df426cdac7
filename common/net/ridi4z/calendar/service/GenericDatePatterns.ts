import { NotImplementedError } from '#core/errors.ts';
import type { DisplayStyle } from '../../engine/DisplayStyle.ts';

/** The lookup of localized format patterns for the calendars. The library has none, so it always throws. */
export class GenericDatePatterns {
  private constructor() {}

  static get(_calendarType: string, _style: DisplayStyle, _locale: string): string {
    throw new NotImplementedError();
  }
}
