import { EpochDays } from '../../engine/EpochDays.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import type { DayAccess } from '../../internal/date/weekRules.ts';

/** The `DayAccess` of any calendar date, for the week and weekday rules. */
export function calendarDays<T extends AnyDate<T>>(): DayAccess<T> {
  return {
    day: (date) => date.getDaysSinceEpochUTC(),
    onDay: (date, day) => date.with(EpochDays.UTC, day),
    firstDay: (date) => date.getMinimum(EpochDays.UTC),
    lastDay: (date) => date.getMaximum(EpochDays.UTC),
  };
}
