/*
 * Assembles the axis of `PlainTime` by pairing each element with a rule and, for integer fields,
 * with the unit it counts, and then passing them to a single builder. `once` delays this until the
 * first call, and later calls share the result. That result offers the elements as properties and
 * through a map by name, next to the finished axis.
 */
import { Decimal } from '#core/Decimal.ts';
import { once } from '#core/once.ts';
import { AmPmElement } from '../../AmPmElement.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PrecisionElement } from '../../PrecisionElement.ts';
import { TimeElement } from '../../TimeElement.ts';
import { type AbstractTimeElement, DecimalTimeElement, IntegerTimeElement, LongElement } from '../../timeElements.ts';
import { isoMerger } from '../isoMerger.ts';
import { decimalRule } from './decimalTimeRules.ts';
import { parsedTime } from './parsedTime.ts';
import * as rules from './plainTimeRules.ts';

/** The elements, units and rules of `PlainTime`, created on first use. */
export const plainTimeChronology = once(() => {
  const { HOURS, MINUTES, SECONDS, MILLIS, MICROS, NANOS } = ClockUnit;
  const { createClockElement, createTimeElement } = IntegerTimeElement;
  // The fifteen decimal places match the scale to which `decimalRule` truncates its values, so
  // this is the largest such value below 60.
  const lastDecimal = Decimal.parse('59.999999999999999');
  // These are default bounds, which leave out 24:00. `totalRule` raises the maximum by one when
  // all finer fields are zero, which is why `HOUR_FROM_0_TO_24` is declared with 23 and
  // `MINUTE_OF_DAY` with 1439.
  const elements = {
    WALL_TIME: TimeElement.INSTANCE,
    AM_PM_OF_DAY: AmPmElement.AM_PM_OF_DAY,
    CLOCK_HOUR_OF_AMPM: createClockElement('CLOCK_HOUR_OF_AMPM', false),
    CLOCK_HOUR_OF_DAY: createClockElement('CLOCK_HOUR_OF_DAY', true),
    DIGITAL_HOUR_OF_AMPM: createTimeElement('DIGITAL_HOUR_OF_AMPM', 0, 11, 'K'),
    DIGITAL_HOUR_OF_DAY: createTimeElement('DIGITAL_HOUR_OF_DAY', 0, 23, 'H'),
    HOUR_FROM_0_TO_24: createTimeElement('HOUR_FROM_0_TO_24', 0, 23, 'H'),
    MINUTE_OF_HOUR: createTimeElement('MINUTE_OF_HOUR', 0, 59, 'm'),
    MINUTE_OF_DAY: createTimeElement('MINUTE_OF_DAY', 0, 1439),
    SECOND_OF_MINUTE: createTimeElement('SECOND_OF_MINUTE', 0, 59, 's'),
    SECOND_OF_DAY: createTimeElement('SECOND_OF_DAY', 0, 86_399),
    MILLI_OF_SECOND: createTimeElement('MILLI_OF_SECOND', 0, 999),
    MICRO_OF_SECOND: createTimeElement('MICRO_OF_SECOND', 0, 999_999),
    NANO_OF_SECOND: createTimeElement('NANO_OF_SECOND', 0, 999_999_999, 'S'),
    MILLI_OF_DAY: createTimeElement('MILLI_OF_DAY', 0, 86_399_999, 'A'),
    MICRO_OF_DAY: LongElement.create('MICRO_OF_DAY', 0, 86_399_999_999),
    NANO_OF_DAY: LongElement.create('NANO_OF_DAY', 0, 86_399_999_999_999),
    DECIMAL_HOUR: new DecimalTimeElement('DECIMAL_HOUR', Decimal.parse('23.999999999999999')),
    DECIMAL_MINUTE: new DecimalTimeElement('DECIMAL_MINUTE', lastDecimal),
    DECIMAL_SECOND: new DecimalTimeElement('DECIMAL_SECOND', lastDecimal),
  };
  const PRECISION = PrecisionElement.CLOCK_PRECISION;
  const { cyclicRule, totalRule } = rules;
  // Each row holds an element, the factory of its rule and its base unit. `HOUR_FROM_0_TO_24`
  // needs `totalRule` although it is an hour field, because a cyclic count could not tell 24 from
  // 0.
  const numbers: readonly (readonly [AbstractTimeElement, rules.NumberRule, ClockUnit])[] = [
    [elements.CLOCK_HOUR_OF_AMPM, cyclicRule, HOURS],
    [elements.CLOCK_HOUR_OF_DAY, cyclicRule, HOURS],
    [elements.DIGITAL_HOUR_OF_AMPM, cyclicRule, HOURS],
    [elements.DIGITAL_HOUR_OF_DAY, cyclicRule, HOURS],
    [elements.HOUR_FROM_0_TO_24, totalRule, HOURS],
    [elements.MINUTE_OF_HOUR, cyclicRule, MINUTES],
    [elements.MINUTE_OF_DAY, totalRule, MINUTES],
    [elements.SECOND_OF_MINUTE, cyclicRule, SECONDS],
    [elements.SECOND_OF_DAY, totalRule, SECONDS],
    [elements.MILLI_OF_SECOND, cyclicRule, MILLIS],
    [elements.MICRO_OF_SECOND, cyclicRule, MICROS],
    [elements.NANO_OF_SECOND, cyclicRule, NANOS],
    [elements.MILLI_OF_DAY, totalRule, MILLIS],
    [elements.MICRO_OF_DAY, totalRule, MICROS],
    [elements.NANO_OF_DAY, totalRule, NANOS],
  ];
  // Floor and ceiling continue with the element found here. Seconds lead straight to nanoseconds,
  // which cover the milliseconds and microseconds too. Units below a second have no entry, so
  // their elements get no child.
  const nextFiner = new Map([
    [HOURS, elements.MINUTE_OF_HOUR],
    [MINUTES, elements.SECOND_OF_MINUTE],
    [SECONDS, elements.NANO_OF_SECOND],
  ]);
  // The merger needs `parsedTime` to combine parsed elements. The upper bound is 24:00, so the end
  // of the day is a value of this axis.
  const builder = TimeAxis.Builder.setUp(PlainTime, isoMerger(PlainTime, parsedTime), PlainTime.MIN, PlainTime.MAX)
    .appendElement(elements.WALL_TIME, rules.wallTimeRule)
    .appendElement(elements.AM_PM_OF_DAY, rules.meridiemRule(elements.DIGITAL_HOUR_OF_AMPM));
  for (const [element, rule, unit] of numbers) {
    builder.appendElement(element, rule(element, unit, nextFiner.get(unit) ?? null), unit);
  }
  // These elements are registered without a base unit, which is why the timestamp axis asks
  // `hasBaseUnit` before it copies one.
  builder
    .appendElement(elements.DECIMAL_HOUR, decimalRule(HOURS, Decimal.of(24)))
    .appendElement(elements.DECIMAL_MINUTE, decimalRule(MINUTES, lastDecimal))
    .appendElement(elements.DECIMAL_SECOND, decimalRule(SECONDS, lastDecimal))
    .appendElement(PRECISION, rules.precisionRule);
  const units = ClockUnit.values();
  // Clock units have fixed lengths, so each is registered as convertible to all the others.
  for (const unit of units) builder.appendUnit(unit, rules.clockUnitRule(unit), unit.getLength(), units);
  // `PRECISION` is not among `elements`, so it is part of the axis and the result but cannot be
  // looked up by name.
  const byName = new Map<string, ChronoElement<unknown>>(Object.entries(elements));
  return { ...elements, PRECISION, byName, axis: builder.build() };
});
