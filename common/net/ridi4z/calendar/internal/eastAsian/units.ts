/*
 * Defines the date units of the lunisolar calendars, with lengths in seconds derived from the mean
 * tropical year, the mean synodic month and the day.
 */
import type { ValueType } from '../../../engine/ValueType.ts';
import { MEAN_SYNODIC_MONTH } from '../../astro/internal/moonPhases.ts';
import { DateUnit } from '../../DateUnit.ts';
import { MEAN_TROPICAL_YEAR } from './Lunisolar.ts';

const DAY = 86_400;

export interface EastAsianUnits extends ValueType<DateUnit> {
  readonly CYCLES: DateUnit;
  readonly YEARS: DateUnit;
  readonly MONTHS: DateUnit;
  readonly WEEKS: DateUnit;
  readonly DAYS: DateUnit;
  values(): readonly DateUnit[];
  valueOf(name: string): DateUnit;
}

/** Makes a calendar's own enumeration of units. The three lunisolar calendars have the same five. */
export function unitEnumeration(typeName: string): EastAsianUnits {
  // The class is created inside the function, so every call yields distinct constants and one
  // calendar's `MONTHS` is not the same object as another's.
  class Unit extends DateUnit {
    static readonly typeName = typeName;
    /**
     * Sixty mean years; the numbers 0 to 4 follow the order of declaration, from longest to
     * shortest.
     */
    static readonly CYCLES = new Unit('CYCLES', 0, MEAN_TROPICAL_YEAR * DAY * 60);
    static readonly YEARS = new Unit('YEARS', 1, MEAN_TROPICAL_YEAR * DAY);
    static readonly MONTHS = new Unit('MONTHS', 2, MEAN_SYNODIC_MONTH * DAY);
    static readonly WEEKS = new Unit('WEEKS', 3, 7 * DAY);
    static readonly DAYS = new Unit('DAYS', 4, DAY);
  }
  return Unit;
}
