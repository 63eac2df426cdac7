import type { CalendarEra } from '../../../engine/CalendarEra.ts';
import { EraYearMonthDaySystem } from '../../EraYearMonthDaySystem.ts';
import type { HijriCalendar } from '../../HijriCalendar.ts';
import { HijriEra } from '../../HijriEra.ts';

/** The base of the arithmetic and the table-driven Islamic calendar systems. */
export abstract class HijriSystem extends EraYearMonthDaySystem<HijriCalendar> {
  protected constructor(
    /** The variant name of this system's dates, including any day adjustment. */
    readonly variant: string,
    minYear: number,
    maxYear: number,
  ) {
    super(HijriEra.ANNO_HEGIRAE, minYear, maxYear);
  }

  protected override wrongEraMessage(era: CalendarEra): string {
    return `Wrong era: ${era}`;
  }

  protected override yearRangeMessage(year: number): string {
    return `Out of bounds: yearOfEra=${year}`;
  }
}
