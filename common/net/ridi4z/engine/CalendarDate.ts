import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { add } from '#core/Int64.ts';
import type { CalendarDays } from './CalendarDays.ts';
import type { CalendarSystem } from './CalendarSystem.ts';
import { Chronology } from './Chronology.ts';
import type { Temporal } from './Temporal.ts';
import { simpleName, type ValueType } from './ValueType.ts';
import type { VariantSource } from './VariantSource.ts';

/** A date in any calendar. It can be converted to every other calendar that covers that day. */
export interface CalendarDate extends Temporal<CalendarDate> {
  /** Days since 1972-01-01. */
  getDaysSinceEpochUTC(): number;
  /** Converts to another calendar: `date.transform(IndianCalendar)`. Pass a variant if the target has several. */
  transform<D>(target: ValueType<D> | Chronology<D>, variant?: string | VariantSource): D;
}

export function convert<D>(
  date: CalendarDate,
  target: ValueType<D> | Chronology<D>,
  variant?: string | VariantSource,
): D {
  const chronology = target instanceof Chronology ? target : Chronology.lookup(target);
  if (!chronology) {
    const name = simpleName(target as ValueType<D>);
    throw new IllegalArgumentException(`Cannot find any chronology for given target type: ${name}`);
  }
  const system = chronology.getCalendarSystem(typeof variant === 'object' ? variant.getVariant() : variant);
  const day = date.getDaysSinceEpochUTC();
  if (day < system.getMinimumSinceUTC() || day > system.getMaximumSinceUTC()) {
    throw new ArithmeticException(`Cannot transform <${day}> to: ${simpleName(chronology.chronoType)}`);
  }
  return system.toDate(day);
}

/** Adds days to a date. Throws an `ArithmeticException` if the result is outside the calendar's range. */
export function moveByDays<D>(date: CalendarDate, days: CalendarDays, system: CalendarSystem<D>): D {
  const day = add(date.getDaysSinceEpochUTC(), days.amount);
  try {
    return system.toDate(Number(day));
  } catch (error) {
    if (!(error instanceof IllegalArgumentException)) throw error;
    throw new ArithmeticException(`Out of range: ${day}`);
  }
}
