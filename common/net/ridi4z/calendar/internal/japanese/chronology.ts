/*
 * Defines the elements of the Japanese calendar and registers them, with their rules and units, on
 * one time axis. A rule reads its value from the date and sets it by building a new date: a year
 * goes through `monthArithmetic`, a day of the month through `create` and an era through `inEra`.
 * Parsed input takes another path, from the merger to `parsedJapaneseDate`. The elements are
 * created before the builder chain because the rules take some of them as children.
 * `JapaneseCalendar` is first touched when `japaneseChronology` is called, not while this module
 * loads.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { type ChronoElement, NO_SYMBOL } from '../../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../../engine/ElementRule.ts';
import { TimeAxis } from '../../../engine/TimeAxis.ts';
import { Leniency } from '../../../format/Leniency.ts';
import { CommonElements } from '../../CommonElements.ts';
import { EastAsianME } from '../../EastAsianME.ts';
import { JapaneseCalendar } from '../../JapaneseCalendar.ts';
import { Nengo } from '../../Nengo.ts';
import { RelatedGregorianYearElement } from '../../RelatedGregorianYearElement.ts';
import { StdIntegerDateElement } from '../../service/StdIntegerDateElement.ts';
import { calendarMerger } from '../calendarMerger.ts';
import { appendCommonParts, dayElements } from '../commonParts.ts';
import { numberRule } from '../numberRule.ts';
import { create, inEra, monthArithmetic, unitRules } from './arithmetic.ts';
import { lastYearOf, relatedYearOf } from './eras.ts';
import { parsedJapaneseDate } from './parsedDate.ts';
import { FIRST_YEAR, getMonthAndDay, LAST_YEAR } from './years.ts';

type Rule<V> = ElementRule<JapaneseCalendar, V>;

const KOKI_OFFSET = 660;

/** A separate subclass, so that it doesn't equal the month element of the other lunisolar calendars. */
class MonthPrimitiveElement extends EastAsianME {
  static create(): EastAsianME {
    return new MonthPrimitiveElement();
  }
}

/** The elements and the time axis of `JapaneseCalendar`. */
export const japaneseChronology = once(() => {
  const integer = (name: string, minimum: number, maximum: number, symbol = NO_SYMBOL) =>
    new StdIntegerDateElement(name, JapaneseCalendar, minimum, maximum, symbol, null);
  // The newest era has no successor, so this maximum reaches to the end of the calendar. For a
  // given date, `yearOfEraRule` narrows it to the last year of that date's era.
  const YEAR_OF_ERA = integer('YEAR_OF_ERA', 1, lastYearOf(Nengo.NEWEST), 'y');
  const MONTH_OF_YEAR = MonthPrimitiveElement.create();
  const MONTH_AS_ORDINAL = integer('MONTH_AS_ORDINAL', 1, 12);
  // Runs from 701 + 660 = 1361 to 1,000,000,659.
  const KOKI_YEAR = integer('KOKI_YEAR', FIRST_YEAR + KOKI_OFFSET, LAST_YEAR + KOKI_OFFSET);
  // These limits describe the elements as such. For a given date the rules ask the date itself, as
  // a month can be shorter than 31 days and a year longer than 365.
  const days = dayElements(JapaneseCalendar, JapaneseCalendar.defaultWeekmodel, { daysInMonth: 31, daysInYear: 365 });
  const { DAY_OF_MONTH, DAY_OF_YEAR } = days;

  const { Unit } = JapaneseCalendar;
  const merger = calendarMerger(JapaneseCalendar, null, {
    fromEntity: parsedJapaneseDate,
    getDefaultPivotYear: () => 100,
  });
  const builder = TimeAxis.Builder.setUp(JapaneseCalendar, merger, JapaneseCalendar.CALSYS)
    .appendElement(JapaneseCalendar.ERA, eraRule(YEAR_OF_ERA), Unit.ERAS)
    .appendElement(YEAR_OF_ERA, notNullable(yearOfEraRule(MONTH_OF_YEAR)), Unit.YEARS)
    .appendElement(MONTH_OF_YEAR, monthArithmetic().monthRule(DAY_OF_MONTH), Unit.MONTHS)
    .appendElement(MONTH_AS_ORDINAL, notNullable(monthArithmetic().ordinalRule(DAY_OF_MONTH)), Unit.MONTHS)
    .appendElement(DAY_OF_MONTH, notNullable(dayOfMonthRule()), Unit.DAYS)
    .appendElement(DAY_OF_YEAR, notNullable(dayOfYearRule()), Unit.DAYS);
  appendCommonParts(builder, days, { units: Unit.values(), unitRules: unitRules(), weekEngine: false });
  const axis: TimeAxis<JapaneseCalendar> = builder
    .appendElement(KOKI_YEAR, notNullable(kokiYearRule()), Unit.YEARS)
    .appendElement(CommonElements.RELATED_GREGORIAN_YEAR, notNullable(RelatedGregorianYearElement.rule(DAY_OF_YEAR)))
    .build();
  return { YEAR_OF_ERA, MONTH_OF_YEAR, MONTH_AS_ORDINAL, KOKI_YEAR, axis };
});

function eraRule(child: ChronoElement<unknown>): Rule<Nengo> {
  return elementRule<JapaneseCalendar, Nengo>(
    {
      getValue: (date) => date.era,
      getMinimum: () => JapaneseCalendar.ERA.getDefaultMinimum(),
      getMaximum: () => JapaneseCalendar.ERA.getDefaultMaximum(),
      // Any era will do, whatever the date's year is, because `inEra` caps the year and the day to
      // fit.
      isValid: (_, era) => era !== null,
      withValue: (date, era, lenient) => {
        if (!era) throw new IllegalArgumentException(`Year of nengo smaller than 1: ${date.year}`);
        return inEra(date, era, date.year, lenient ? Leniency.LAX : Leniency.SMART);
      },
    },
    child,
  );
}

function yearOfEraRule(child: ChronoElement<unknown>): Rule<number> {
  return numberRule({
    get: (date) => date.year,
    maximum: (date) => lastYearOf(date.era),
    // Year 3 of an era that began in 1989 is 1989 + 3 − 1 = 1991. From there on, this is the same
    // step as adding years.
    set: (date, year) => monthArithmetic().inYear(date, relatedYearOf(date.era, year)),
    child,
  });
}

function kokiYearRule(): Rule<number> {
  return numberRule({
    get: (date) => date.relgregyear + KOKI_OFFSET,
    minimum: () => FIRST_YEAR + KOKI_OFFSET,
    maximum: () => LAST_YEAR + KOKI_OFFSET,
    set: (date, year) => monthArithmetic().inYear(date, year - KOKI_OFFSET),
  });
}

function dayOfMonthRule(): Rule<number> {
  return numberRule({
    get: (date) => date.dayOfMonth,
    maximum: (date) => date.lengthOfMonth(),
    // `create` looks up the era afresh from the related Gregorian year, whereas `dayOfYearRule`
    // passes the date's own era on.
    set: (date, day) => create(date, date.relgregyear, date.month, day),
  });
}

/** Keeps the era even if the new day lies outside it. */
function dayOfYearRule(): Rule<number> {
  return numberRule({
    get: (date) => date.dayOfYear,
    maximum: (date) => date.lengthOfYear(),
    // In a Gregorian year, day 32 exceeds the 31 days of January, which leaves day 1 of the second
    // month.
    set: (date, day) =>
      JapaneseCalendar.of(date.era, date.year, ...getMonthAndDay(date.relgregyear, day), Leniency.LAX),
  });
}

/**
 * Checks for null before the wrapped rule does, so that null gives this message and not the "Out
 * of range" of `numberRule`. The other parts of the rule are carried over unchanged.
 */
function notNullable(rule: Rule<number>): Rule<number> {
  return { ...rule, withValue: (date, value, lenient) => rule.withValue(date, given(value, 'Not nullable.'), lenient) };
}
