import { EpochDays } from '../../engine/EpochDays.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import type { DayAccess } from '../../internal/date/weekRules.ts';

/** The days of calendar dates, for the rules of their weeks and weekdays. */
export function calendarDays<T extends AnyDate<T>>(): DayAccess<T> {
  return {
    day: (date) => date.getDaysSinceEpochUTC(),
    onDay: (date, day) => date.with(EpochDays.UTC, day),
    firstDay: (date) => date.getMinimum(EpochDays.UTC),
    lastDay: (date) => date.getMaximum(EpochDays.UTC),
  };
}
