/*
 * Lets the element rules of `PlainDate` and `PlainTime` work on a `PlainTimestamp`. An adapter
 * delegates to the original rule for one half of the timestamp and joins the result with the
 * unchanged other half. Lenient numbers in `timeRule` are the exception: they are added to the
 * whole timestamp, so that an excess reaches the date.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';

/** Adapts the rule of a date element to timestamps. The time of day is the child of the finest date element. */
export function dateRule<V>(element: ChronoElement<V>): ElementRule<PlainTimestamp, V> {
  const rule = PlainDate.axis().getRule(element);
  return {
    getValue: ({ calendarDate }) => rule.getValue(calendarDate),
    getMinimum: ({ calendarDate }) => rule.getMinimum(calendarDate),
    getMaximum: ({ calendarDate }) => rule.getMaximum(calendarDate),
    isValid: ({ calendarDate }, value) => rule.isValid(calendarDate, value),
    withValue: (timestamp, value, lenient) => {
      const { calendarDate, wallTime } = timestamp;
      return PlainTimestamp.of(rule.withValue(calendarDate, given(value), lenient), wallTime);
    },
    // No child in the date rule means that the date has nothing finer, so the floor continues with
    // the time of day.
    getChildAtFloor: ({ calendarDate }) => rule.getChildAtFloor(calendarDate) ?? PlainTime.WALL_TIME,
    getChildAtCeiling: ({ calendarDate }) => rule.getChildAtCeiling(calendarDate) ?? PlainTime.WALL_TIME,
  };
}

/** Adapts the rule of a time element to timestamps, where 24:00 is out of range. */
export function timeRule<V>(element: ChronoElement<V>): ElementRule<PlainTimestamp, V> {
  const rule = PlainTime.axis().getRule(element);
  // The bounds come from the element, because the rule itself would admit 24:00 for a count since
  // midnight.
  const [minimum, maximum] = [element.getDefaultMinimum(), element.getDefaultMaximum()];
  /** Hours that count from 1 use their maximum (12 or 24) instead of 0. */
  const count = (value: number) => (minimum === 1 && value === maximum ? 0 : value);
  const timestampRule: ElementRule<PlainTimestamp, V> = elementRule({
    getValue: ({ wallTime }) => rule.getValue(wallTime),
    getMinimum: () => minimum,
    getMaximum: () => maximum,
    withValue: (timestamp, value, lenient) => {
      const { calendarDate, wallTime } = timestamp;
      const newValue = given(value);
      if (lenient && typeof newValue === 'number') {
        // Minute 90 set at 23:20 adds 70 minutes and gives 00:30 on the next day.
        const amount = count(newValue) - count(rule.getValue(wallTime) as number);
        return timestamp.plus(amount, timestamp.getChronology().getBaseUnit(element));
      }
      if (!timestampRule.isValid(timestamp, newValue)) throw new IllegalArgumentException(`Out of range: ${newValue}`);
      // Lenient values that are not numbers, such as decimals, also get here. They are checked and
      // set strictly, since a time alone cannot pass an overflow on to the date.
      return PlainTimestamp.of(calendarDate, rule.withValue(wallTime, newValue, false));
    },
    getChildAtFloor: ({ wallTime }) => rule.getChildAtFloor(wallTime),
    getChildAtCeiling: ({ wallTime }) => rule.getChildAtCeiling(wallTime),
  });
  return timestampRule;
}
