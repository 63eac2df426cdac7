import { IllegalArgumentException } from '#core/errors.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';

/** An element of the date, which is followed by the time of day. */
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
    getChildAtFloor: ({ calendarDate }) => rule.getChildAtFloor(calendarDate) ?? PlainTime.WALL_TIME,
    getChildAtCeiling: ({ calendarDate }) => rule.getChildAtCeiling(calendarDate) ?? PlainTime.WALL_TIME,
  };
}

/** An element of the time of day. It never reaches 24:00, which is 00:00 of the next date. */
export function timeRule<V>(element: ChronoElement<V>): ElementRule<PlainTimestamp, V> {
  const rule = PlainTime.axis().getRule(element);
  const [minimum, maximum] = [element.getDefaultMinimum(), element.getDefaultMaximum()];
  /** Clocks that count from 1 show their last number for 0. */
  const count = (value: number) => (minimum === 1 && value === maximum ? 0 : value);
  const own: ElementRule<PlainTimestamp, V> = elementRule({
    getValue: ({ wallTime }) => rule.getValue(wallTime),
    getMinimum: () => minimum,
    getMaximum: () => maximum,
    withValue: (timestamp, value, lenient) => {
      const { calendarDate, wallTime } = timestamp;
      const wanted = given(value);
      if (lenient && typeof wanted === 'number') {
        const amount = count(wanted) - count(rule.getValue(wallTime) as number);
        return timestamp.plus(amount, timestamp.getChronology().getBaseUnit(element));
      }
      if (!own.isValid(timestamp, wanted)) throw new IllegalArgumentException(`Out of range: ${wanted}`);
      return PlainTimestamp.of(calendarDate, rule.withValue(wallTime, wanted, false));
    },
    getChildAtFloor: ({ wallTime }) => rule.getChildAtFloor(wallTime),
    getChildAtCeiling: ({ wallTime }) => rule.getChildAtCeiling(wallTime),
  });
  return own;
}
