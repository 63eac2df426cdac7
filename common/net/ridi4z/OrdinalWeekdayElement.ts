import type { AdjustableElement } from './AdjustableElement.ts';
import type { ElementOperator } from './ElementOperator.ts';
import type { Weekday } from './Weekday.ts';

/** An element that moves an ISO date to the first, last or nth occurrence of a weekday in its month. */
export interface OrdinalWeekdayElement extends AdjustableElement<number> {
  setToFirst(dayOfWeek: Weekday): ElementOperator;
  setToSecond(dayOfWeek: Weekday): ElementOperator;
  setToThird(dayOfWeek: Weekday): ElementOperator;
  setToFourth(dayOfWeek: Weekday): ElementOperator;
  setToLast(dayOfWeek: Weekday): ElementOperator;
  setTo(ordinal: number, dayOfWeek: Weekday): ElementOperator;
}
