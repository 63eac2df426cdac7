import { StdCalendarEra } from './internal/StdCalendarEra.ts';

export class IndianEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.IndianEra';
  /** Year 1 started in March of the Gregorian year 79. */
  static readonly SAKA = new IndianEra('SAKA', 0);
}
