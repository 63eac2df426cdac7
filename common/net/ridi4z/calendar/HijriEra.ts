/*
 * Defines the single era of the Hijri calendar as one shared constant.
 */
import { StdCalendarEra } from './internal/StdCalendarEra.ts';

export class HijriEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.HijriEra';
  /** Year 1 began in July 622. */
  static readonly ANNO_HEGIRAE = new HijriEra('ANNO_HEGIRAE', 0);
}
