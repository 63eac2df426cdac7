/*
 * Assembles the time axis of `PlainDate`: the elements of a date, the rule that reads and changes
 * each one, the unit it counts in, and the units for date arithmetic. The elements are created
 * first because the builder needs them both as keys and as children of other rules. The limits of
 * `PlainDate` are read only inside functions, so loading this module does not require them to be
 * set up yet.
 */
import { once } from '#core/once.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { DateElement } from '../../DateElement.ts';
import { EnumElement } from '../../EnumElement.ts';
import { CalendarSystem } from '../../engine/CalendarSystem.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import { IntegerDateElement } from '../../IntegerDateElement.ts';
import { Month } from '../../Month.ts';
import { PlainDate } from '../../PlainDate.ts';
import { Quarter } from '../../Quarter.ts';
import { ZonalOffset } from '../../tz/ZonalOffset.ts';
import { Weekcycle } from '../../Weekcycle.ts';
import { Weekday } from '../../Weekday.ts';
import { WeekdayInMonthElement } from '../../WeekdayInMonthElement.ts';
import { WeekExtension } from '../../WeekExtension.ts';
import { isoDays, Weekmodel } from '../../Weekmodel.ts';
import { YOWElement } from '../../YOWElement.ts';
import { isoMerger } from '../isoMerger.ts';
import { CalendarUnitRule } from './CalendarUnitRule.ts';
import { parsedDate } from './parsedDate.ts';
import * as rules from './plainDateRules.ts';
import { weekdayRule } from './weekRules.ts';

/**
 * Maps dates to day numbers and back. The two directions must stay inverse to each other, and the
 * limits must be day numbers on the same count.
 */
class Transformer extends CalendarSystem<PlainDate> {
  toDate(utcDays: number): PlainDate {
    return PlainDate.MIN.withDaysSinceUTC(utcDays);
  }

  toUtcDays(date: PlainDate): number {
    return date.daysSinceUTC;
  }

  getMinimumSinceUTC(): number {
    return PlainDate.MIN.daysSinceUTC;
  }

  getMaximumSinceUTC(): number {
    return PlainDate.MAX.daysSinceUTC;
  }
}

/** The elements, units and rules of `PlainDate`, created on first use. */
export const plainDateChronology = once(() => {
  // The keys double as the names in `byName`, so renaming one changes what a lookup by name finds.
  const elements = {
    CALENDAR_DATE: DateElement.INSTANCE,
    YEAR: IntegerDateElement.create('YEAR', PlainDate.MIN_YEAR, PlainDate.MAX_YEAR, 'u'),
    YEAR_OF_WEEKDATE: YOWElement.INSTANCE,
    QUARTER_OF_YEAR: new EnumElement('QUARTER_OF_YEAR', Quarter, Quarter.Q1, Quarter.Q4, 'Q'),
    MONTH_OF_YEAR: new EnumElement('MONTH_OF_YEAR', Month, Month.JANUARY, Month.DECEMBER, 'M'),
    MONTH_AS_NUMBER: IntegerDateElement.create('MONTH_AS_NUMBER', 1, 12, 'M'),
    DAY_OF_MONTH: IntegerDateElement.create('DAY_OF_MONTH', 1, 31, 'd'),
    DAY_OF_WEEK: new EnumElement('DAY_OF_WEEK', Weekday, Weekday.MONDAY, Weekday.SUNDAY, 'E'),
    DAY_OF_YEAR: IntegerDateElement.create('DAY_OF_YEAR', 1, 365, 'D'),
    DAY_OF_QUARTER: IntegerDateElement.create('DAY_OF_QUARTER', 1, 92),
    WEEKDAY_IN_MONTH: WeekdayInMonthElement.INSTANCE,
  };
  const { MONTH_AS_NUMBER, DAY_OF_MONTH, DAY_OF_QUARTER } = elements;
  const { MONTHS, QUARTERS, WEEKS, DAYS } = CalendarUnit;
  // The element passed into a rule is its child, the finer element used for floor and ceiling. The
  // year leads to the month number and that to the day of month, while the quarter leads to the
  // day of quarter. A child should therefore restart at its first value whenever its parent
  // changes.
  const builder = TimeAxis.Builder.setUp(
    PlainDate,
    isoMerger(PlainDate, parsedDate, ZonalOffset.UTC),
    new Transformer(),
  )
    .appendElement(elements.CALENDAR_DATE, rules.dateRule, DAYS)
    .appendElement(
      elements.YEAR,
      rules.integerRule(rules.year, CalendarUnit.YEARS, MONTH_AS_NUMBER),
      CalendarUnit.YEARS,
    )
    .appendElement(elements.YEAR_OF_WEEKDATE, YOWElement.elementRule(), Weekcycle.YEARS)
    .appendElement(elements.QUARTER_OF_YEAR, rules.quarterRule(DAY_OF_QUARTER), QUARTERS)
    .appendElement(elements.MONTH_OF_YEAR, rules.monthRule(DAY_OF_MONTH), MONTHS)
    .appendElement(MONTH_AS_NUMBER, rules.integerRule(rules.month, MONTHS, DAY_OF_MONTH), MONTHS)
    .appendElement(DAY_OF_MONTH, rules.integerRule(rules.dayOfMonth, DAYS), DAYS)
    .appendElement(elements.DAY_OF_WEEK, weekdayRule(Weekmodel.ISO, isoDays(), 'Missing element value.'), DAYS)
    .appendElement(elements.DAY_OF_YEAR, rules.integerRule(rules.dayOfYear, DAYS), DAYS)
    .appendElement(DAY_OF_QUARTER, rules.integerRule(rules.dayOfQuarter, DAYS), DAYS)
    .appendElement(elements.WEEKDAY_IN_MONTH, rules.integerRule(rules.weekdayInMonth, WEEKS), WEEKS)
    .appendExtension(new WeekExtension());
  const units = CalendarUnit.values();
  for (const unit of units) {
    // Units convert only within their own group, those made of months or those made of days. A
    // year has 12 months and a week 7 days, but a month has no fixed number of days. The
    // comparisons with zero bind tighter than `===`, so this compares two booleans, and each unit
    // is in its own list.
    const convertible = units.filter((other) => other.months > 0 === unit.months > 0);
    builder.appendUnit(unit, new CalendarUnitRule(unit), unit.getLength(), convertible);
  }
  // Holds the same element objects as the returned properties, so both ways of access give
  // identical keys for the axis.
  const byName = new Map<string, ChronoElement<unknown>>(Object.entries(elements));
  return { ...elements, byName, axis: builder.build() };
});
