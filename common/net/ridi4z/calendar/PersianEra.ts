import { StdCalendarEra } from './internal/StdCalendarEra.ts';

export class PersianEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.PersianEra';
  /** Year 1 began in March of the year 622. */
  static readonly ANNO_PERSICO = new PersianEra('ANNO_PERSICO', 0);
}
