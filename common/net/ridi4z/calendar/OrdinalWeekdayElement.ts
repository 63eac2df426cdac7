import type { AnyEntity, ChronoOperator } from '../engine/ChronoOperator.ts';
import type { Weekday } from '../Weekday.ts';
import type { StdCalendarElement } from './StdCalendarElement.ts';

/** An element that moves a date to the first, last or nth occurrence of a weekday in its month. */
export interface OrdinalWeekdayElement extends StdCalendarElement<number> {
  setToFirst(dayOfWeek: Weekday): ChronoOperator<AnyEntity>;
  setToLast(dayOfWeek: Weekday): ChronoOperator<AnyEntity>;
  setTo(ordinal: number, dayOfWeek: Weekday): ChronoOperator<AnyEntity>;
}
