/*
 * Moves Japanese dates by eras, years, months and days, and counts those units between two dates.
 * Years and months are reckoned on the related Gregorian year, so era boundaries play no part
 * until `create` looks up an era for the result. Eras are reckoned by their index on the official
 * line, and `inEra` then fits the year, month and day to the target era. `inLineOf` puts the
 * results of `create` and of day arithmetic back on the northern line if the date came from there;
 * era arithmetic doesn't use it.
 */
import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { Math as ExactMath } from '#task/Math.ts';
import { MathUtils } from '../../../base/MathUtils.ts';
import { type UnitRule, wholeUnits } from '../../../engine/UnitRule.ts';
import { Leniency } from '../../../format/Leniency.ts';
import type { EastAsianMonth } from '../../EastAsianMonth.ts';
import { JapaneseCalendar } from '../../JapaneseCalendar.ts';
import { Nengo } from '../../Nengo.ts';
import { daysRule } from '../commonParts.ts';
import { MonthArithmetic } from '../MonthArithmetic.ts';
import { isNorthern, lastYearOf, relatedYearOf, yearOfEra } from './eras.ts';
import { getLengthOfMonth, monthOrder } from './years.ts';

const MONTH_LIMIT = 25_000;

export const monthArithmetic = once(
  () =>
    new MonthArithmetic<JapaneseCalendar, EastAsianMonth>(monthOrder, {
      yearOf: (date) => date.relgregyear,
      // Day 30 becomes 29 in a month of 29 days, and 2 in the twelfth month of 1872.
      inMonth: (date, year, month) =>
        create(date, year, month, Math.min(date.dayOfMonth, getLengthOfMonth(year, month))),
    }),
);

/** Creates a date with the era in effect on that day, from the same line (official or northern) as `context`. */
export function create(context: JapaneseCalendar, year: number, month: EastAsianMonth, day: number): JapaneseCalendar {
  const era = Nengo.ofRelatedGregorianYear(year);
  return inLineOf(context, JapaneseCalendar.of(era, yearOfEra(era, year), month, day));
}

/** The date's month and day in a year of another era, or in that era's last year if it is shorter. */
export function inEra(date: JapaneseCalendar, era: Nengo, wantedYear: number, leniency: Leniency): JapaneseCalendar {
  // For an era that began in 1989 and whose successor began in 2019, the last year is 31, so a
  // wanted year of 40 becomes 31. The newest era has no successor and isn't capped here.
  const year = era.findNext() ? Math.min(wantedYear, lastYearOf(era)) : wantedYear;
  const relgregyear = relatedYearOf(era, year);
  const month = monthOrder.inYear(relgregyear, date.month);
  const day = Math.min(date.dayOfMonth, getLengthOfMonth(relgregyear, month));
  return JapaneseCalendar.of(era, year, month, day, leniency);
}

export function unitRules(): Record<string, UnitRule<JapaneseCalendar>> {
  const arithmetic = monthArithmetic();
  const days = daysRule<JapaneseCalendar>();
  return {
    ERAS: { addTo: (date, amount) => plusEras(date, MathUtils.safeCast(amount)), between: erasBetween },
    YEARS: {
      addTo: (date, amount) => arithmetic.inYear(date, MathUtils.safeAdd(date.relgregyear, MathUtils.safeCast(amount))),
      between: arithmetic.years.between,
    },
    MONTHS: {
      addTo: (date, amount) => arithmetic.months.addTo(date, withinMonthLimit(Number(amount))),
      between: monthsBetween,
    },
    DAYS: { addTo: (date, amount) => inLineOf(date, days.addTo(date, amount)), between: days.between },
  };
}

/** Gives the date an era of the northern court if `context` has one. */
function inLineOf(context: JapaneseCalendar, date: JapaneseCalendar): JapaneseCalendar {
  return isNorthern(context.era) ? date.tryWithNorthernCourt() : date;
}

/** Eras are added and counted along the official line only. */
function officialEraAndYear(date: JapaneseCalendar): [era: Nengo, year: number] {
  const era = isNorthern(date.era) ? Nengo.ofRelatedGregorianYear(date.relgregyear) : date.era;
  return [era, yearOfEra(era, date.relgregyear)];
}

/**
 * Keeps the year number where it can: year 5 of one era leads to year 5 of the era that lies
 * `amount` places further on.
 */
function plusEras(date: JapaneseCalendar, amount: number): JapaneseCalendar {
  const [era, year] = officialEraAndYear(date);
  const index = ExactMath.addExact(era.indexOfficial, amount);
  if (index < 0 || index > Nengo.NEWEST.indexOfficial) throw new IllegalArgumentException(`No era at index: ${index}`);
  return inEra(date, Nengo.ofIndexOfficial(index), year, Leniency.SMART);
}

function erasBetween(start: JapaneseCalendar, end: JapaneseCalendar): number {
  const [startEra, startYear] = officialEraAndYear(start);
  const [endEra, endYear] = officialEraAndYear(end);
  const position = (date: JapaneseCalendar) => monthOrder.positionOf(date.relgregyear, date.month);
  // `||` moves on to the next criterion only at 0, so year 5 against year 3 gives 2, whatever the
  // months and days are.
  const excess = startYear - endYear || position(start) - position(end) || start.dayOfMonth - end.dayOfMonth;
  return wholeUnits(endEra.indexOfficial - startEra.indexOfficial, excess);
}

/**
 * Dates n calendar years apart have n − 1 full years between them, of at least 12 months each. A
 * difference of 2,085 years gives 2,084 × 12 = 25,008 and throws before the counting starts.
 */
function monthsBetween(start: JapaneseCalendar, end: JapaneseCalendar): number {
  // Counting iterates year by year, so reject distances that are clearly too large first.
  withinMonthLimit((Math.abs(end.relgregyear - start.relgregyear) - 1) * 12);
  // With both dates on day 1, the count depends on the months alone. The days are compared
  // separately at the end.
  const [from, to] = [start, end].map((date) => create(date, date.relgregyear, date.month, 1));
  const count = withinMonthLimit(Number(monthArithmetic().months.between(from, to)));
  return wholeUnits(count, start.dayOfMonth - end.dayOfMonth);
}

function withinMonthLimit(months: number): number {
  if (Math.abs(months) < MONTH_LIMIT) return months;
  throw new ArithmeticException(`Month arithmetic limited to delta smaller than ${MONTH_LIMIT}.`);
}
