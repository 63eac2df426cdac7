import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarEra } from '../../engine/CalendarEra.ts';
import type { TextWidth } from '../../format/TextWidth.ts';

/** The base class of era enumerations. The defaults suit a calendar with a single era. */
export abstract class StdCalendarEra extends Enumeration implements CalendarEra {
  getValue(): number {
    return 1;
  }

  enumName(): string {
    return this.name;
  }

  /** The library has no localized names. */
  getDisplayName(_locale: string, _width?: TextWidth): string {
    return '';
  }
}
