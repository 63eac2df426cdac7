/*
 * Builds the axis of `PlainTimestamp` out of the date axis and the time axis. Elements are
 * registered again with rules that adapt them to a timestamp, while base units, lengths and
 * extensions are carried over. `once` delays the work until the first call, which then needs both
 * other axes.
 */
import { truncDiv } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import { type UnitRule, wholeUnits } from '../../engine/UnitRule.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';
import { CalendarUnitRule } from '../date/CalendarUnitRule.ts';
import { plainDateChronology } from '../date/plainDateChronology.ts';
import { isoMerger } from '../isoMerger.ts';
import { NANOS_PER_DAY } from '../time/clockArithmetic.ts';
import { parsedTimestamp } from './parsedTimestamp.ts';
import { dateRule, timeRule } from './plainTimestampRules.ts';

/** The axis of `PlainTimestamp`, which has all elements and units of both `PlainDate` and `PlainTime`. */
export const plainTimestampAxis = once(() => {
  const [dates, times] = [PlainDate.axis(), PlainTime.axis()];
  const minimum = PlainTimestamp.of(PlainDate.MIN, PlainTime.MIN);
  // `PlainTime.MAX` is 24:00, which is out of range in a timestamp, so the default maximum of the
  // wall time is used.
  const maximum = PlainTimestamp.of(PlainDate.MAX, PlainTime.WALL_TIME.getDefaultMaximum());
  const builder = TimeAxis.Builder.setUp(PlainTimestamp, isoMerger(PlainTimestamp, parsedTimestamp), minimum, maximum);
  for (const element of plainDateChronology().byName.values()) {
    builder.appendElement(element, dateRule(element), dates.getBaseUnit(element));
  }
  for (const element of times.registeredElements) {
    builder.appendElement(
      element,
      timeRule(element),
      times.hasBaseUnit(element) ? times.getBaseUnit(element) : undefined,
    );
  }
  for (const unit of CalendarUnit.values()) {
    // Not all calendar units have a fixed ratio, such as months and days, so the date axis decides
    // which pairs are convertible.
    const convertible = CalendarUnit.values().filter((other) => dates.isConvertible(unit, other));
    builder.appendUnit(unit, new CalendarUnitRule(unit), unit.getLength(), convertible);
  }
  for (const unit of ClockUnit.values()) {
    builder.appendUnit(unit, clockUnitRule(unit), unit.getLength(), ClockUnit.values());
  }
  for (const extension of [...dates.getExtensions(), ...times.getExtensions()]) builder.appendExtension(extension);
  return builder.build();
});

function clockUnitRule(unit: ClockUnit): UnitRule<PlainTimestamp> {
  return {
    addTo: (timestamp, amount) => timestamp.plus(amount, unit),
    between: (start, end) => {
      const nanos = end.wallTime.nanoOfDay - start.wallTime.nanoOfDay;
      const days = end.calendarDate.daysSinceUTC - start.calendarDate.daysSinceUTC;
      // Give the days and the remainder the same sign, so that the sum overflows only if the result does.
      const whole = wholeUnits(days, -nanos);
      // From 23:00 to 01:00 two days later, `nanos` is -22 hours and `days` is 2. With one whole
      // day the rest is -22 + 24 = 2 hours, and the sum is 24 + 2 = 26 hours.
      const rest = nanos + (days - whole) * NANOS_PER_DAY;
      return addLong(multiplyLong(whole, NANOS_PER_DAY / unit.nanos), truncDiv(rest, unit.nanos));
    },
  };
}
