import { StdCalendarEra } from './internal/StdCalendarEra.ts';

export class HebrewEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.HebrewEra';
  /** Year 1 began in the autumn of 3761 BCE. */
  static readonly ANNO_MUNDI = new HebrewEra('ANNO_MUNDI', 0);
}
