/*
 * Defines how elements and units read and change a `PlainTime`, with the arithmetic done on the
 * nanoseconds since midnight. Strict writes of integer fields are range-checked and replace the
 * field, while lenient ones add the difference to the current value, so that any excess spills
 * into larger fields. The end of the day is recognized by comparing with `PlainTime.MAX` by
 * identity, which relies on 24:00 being represented by that one instance.
 */
import { IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import { truncDiv } from '#core/Int64.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import type { UnitRule } from '../../engine/UnitRule.ts';
import { Meridiem } from '../../Meridiem.ts';
import { PlainTime } from '../../PlainTime.ts';
import { NANOS_PER_DAY } from './clockArithmetic.ts';

export const wallTimeRule: ElementRule<PlainTime, PlainTime> = elementRule({
  getValue: (time) => time,
  getMinimum: () => PlainTime.MIN,
  getMaximum: () => PlainTime.MAX,
  withValue: (_time, value) => given(value, 'Missing time value.'),
});

export function meridiemRule(child: ChronoElement<unknown>): ElementRule<PlainTime, Meridiem> {
  const half = NANOS_PER_DAY / 2;
  return elementRule(
    {
      getValue: (time) => Meridiem.ofHour(time.getHour()),
      getMinimum: () => Meridiem.AM,
      getMaximum: () => Meridiem.PM,
      // The position within the half day is kept: 15:20 set to AM is 03:20. As 24:00 leaves no
      // remainder, it becomes 00:00 or 12:00.
      withValue: ({ nanoOfDay }, value) =>
        PlainTime.createFromNanos((nanoOfDay % half) + given(value, 'Missing am/pm-value.').ordinal * half),
    },
    child,
  );
}

export const precisionRule: ElementRule<PlainTime, ClockUnit> = elementRule({
  // The units must come in order from hours to nanoseconds, since the first match is taken as the
  // coarsest one: 10:30 gives minutes. Nanoseconds divide every time, so a unit is always found.
  getValue: ({ nanoOfDay }) => ClockUnit.values().find(({ nanos }) => nanoOfDay % nanos === 0) as ClockUnit,
  getMinimum: () => ClockUnit.HOURS,
  getMaximum: () => ClockUnit.NANOS,
  withValue: ({ nanoOfDay }, value) =>
    PlainTime.createFromNanos(nanoOfDay - (nanoOfDay % given(value, 'Missing precision value.').nanos)),
});

/** Creates the rule of an integer time element that counts `unit`. `child` is the element for floor and ceiling. */
export type NumberRule = (
  element: ChronoElement<number>,
  unit: ClockUnit,
  child: ChronoElement<unknown> | null,
) => ElementRule<PlainTime, number>;

/** The rule of a field that wraps around, such as the minute of the hour. */
export const cyclicRule: NumberRule = (element, unit, child) => {
  const { nanos } = unit;
  const [first, last] = [element.getDefaultMinimum(), element.getDefaultMaximum()];
  const cycle = last - first + 1;
  // For an hour from 1 to 12 the cycle is 12, so 15:00 counts as 3 and 12:00 as 0, which
  // `getValue` then shows as 12.
  const count = (time: PlainTime) => Math.floor(time.nanoOfDay / nanos) % cycle;
  /** At 24:00 the fields below the hour can only be 0. */
  const isFixedAtZero = (time: PlainTime) => time === PlainTime.MAX && unit !== ClockUnit.HOURS;
  const rule: ElementRule<PlainTime, number> = elementRule(
    {
      // Hours that count from 1 use their maximum (12 or 24) instead of 0.
      getValue: (time) => (count(time) < first ? last : count(time)),
      getMinimum: () => first,
      getMaximum: (time) => (isFixedAtZero(time) ? 0 : last),
      withValue: (time, value, lenient) => {
        if (lenient && first > 0) throw new UnsupportedOperationException(element.elementName());
        const newValue = checked(rule, time, value, lenient);
        // Minute 75 set at 10:20 adds 55 minutes and gives 11:15.
        if (lenient) return time.plus(newValue - count(time), unit);
        if (isFixedAtZero(time)) return time;
        // Hours are set from 00:00 if the time is 24:00, because any hour added to the end of the
        // day would exceed it.
        const start = time === PlainTime.MAX ? 0 : time.nanoOfDay;
        // The remainder turns an hour of 12 or 24 back into 0. Adding only the difference
        // preserves the other fields: minute 45 at 10:20:30 adds 25 minutes and gives 10:45:30.
        return PlainTime.createFromNanos(start + ((newValue % cycle) - count(time)) * nanos);
      },
    },
    child,
  );
  return rule;
};

/** The rule of a count since midnight. Finer fields are preserved, so it can reach 24:00 only if they are all zero. */
export const totalRule: NumberRule = (element, unit, child) => {
  const { nanos } = unit;
  const total = (time: PlainTime) => Math.floor(time.nanoOfDay / nanos);
  const rule: ElementRule<PlainTime, number> = elementRule(
    {
      getValue: total,
      getMinimum: () => 0,
      // At 10:00 the hour may be set to 24, but at 10:30 only to 23, as there is no 24:30.
      getMaximum: ({ nanoOfDay }) => element.getDefaultMaximum() + (nanoOfDay % nanos === 0 ? 1 : 0),
      withValue: (time, value, lenient) => {
        const newValue = checked(rule, time, value, lenient);
        if (lenient) return time.plus(newValue - total(time), unit);
        return PlainTime.createFromNanos(newValue * nanos + (time.nanoOfDay % nanos));
      },
    },
    child,
  );
  return rule;
};

function checked(
  rule: ElementRule<PlainTime, number>,
  time: PlainTime,
  value: number | null,
  lenient: boolean,
): number {
  const newValue = given(value);
  if (lenient || rule.isValid(time, newValue)) return newValue;
  throw new IllegalArgumentException(`Value out of range: ${newValue}`);
}

export function clockUnitRule(unit: ClockUnit): UnitRule<PlainTime> {
  return {
    addTo: (time, amount) => time.plus(amount, unit),
    // Only complete units count, and the result is cut towards zero: from 10:00 to 11:59 is 1
    // hour, and backwards it is -1.
    between: (start, end) => truncDiv(end.nanoOfDay - start.nanoOfDay, unit.nanos),
  };
}
