import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';

export class IndianEra extends Enumeration implements CalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.IndianEra';
  /** Year 1 began in March of the year 79. */
  static readonly SAKA = new IndianEra('SAKA', 0);

  getValue(): number {
    return 1;
  }

  /** The library has no localized names. */
  getDisplayName(_locale: string): string {
    return '';
  }
}
