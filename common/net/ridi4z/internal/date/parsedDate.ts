/*
 * Turns the loose elements of a parsed text into one date. Combinations are tried in a fixed
 * order: a complete date, the year with finer fields, the ISO week date, and last the modified
 * Julian day number. A helper returns null if its combination is absent, which lets the search go
 * on, or an attempt, which ends it even when the date inside is null.
 */
import { isLeapYear, lengthOfMonth } from '#core/gregorian.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import { MISSING } from '../../engine/ChronoDisplay.ts';
import { EpochDays } from '../../engine/EpochDays.ts';
import { PlainDate } from '../../PlainDate.ts';
import { Weekmodel } from '../../Weekmodel.ts';
import { type Field, flagOutOfRange, type Parsed } from '../parsedFields.ts';
import { weeksIn } from './isoWeeks.ts';

/** Merges parsed elements into a date. Returns null if they are incomplete or invalid. */
export function parsedDate(entity: Parsed, _attributes: AttributeQuery, lenient: boolean): PlainDate | null {
  if (entity.contains(PlainDate.CALENDAR_DATE)) return entity.get(PlainDate.CALENDAR_DATE);
  // The operator skips only a null result. An attempt with a null date, such as 31 April in strict
  // mode, therefore keeps the week date and the day number from being tried.
  const attempt = fromYear(entity, lenient) ?? fromWeekYear(entity);
  if (attempt) return attempt.date;
  if (!entity.contains(EpochDays.MODIFIED_JULIAN_DATE)) return null;
  return PlainDate.of(entity.get(EpochDays.MODIFIED_JULIAN_DATE), EpochDays.MODIFIED_JULIAN_DATE);
}

/** The result of trying one combination of elements. A null date means invalid or incomplete, and ends the search. */
interface Attempt {
  readonly date: PlainDate | null;
}

/**
 * Month with day of month wins over day of year, which wins over quarter with day of quarter.
 * Lower-ranked fields are not compared with the chosen ones.
 */
function fromYear(entity: Parsed, lenient: boolean): Attempt | null {
  const year = entity.getInt(PlainDate.YEAR);
  if (year === MISSING) return null;
  const month = monthIn(entity);
  const dayOfMonth = entity.getInt(PlainDate.DAY_OF_MONTH);
  const dayOfYear = entity.getInt(PlainDate.DAY_OF_YEAR);
  const dayOfQuarter = entity.getInt(PlainDate.DAY_OF_QUARTER);
  const yearField: Field = ['YEAR', year, PlainDate.MIN_YEAR, PlainDate.MAX_YEAR];
  if (month !== MISSING && dayOfMonth !== MISSING) {
    const fields: Field[] = [
      yearField,
      ['MONTH_OF_YEAR', month, 1, 12],
      ['DAY_OF_MONTH', dayOfMonth, 1, lengthOfMonth(year, month)],
    ];
    return build(entity, lenient, fields, year, month, dayOfMonth);
  }
  if (dayOfYear !== MISSING) {
    const length = isLeapYear(year) ? 366 : 365;
    // The day of year is passed as a day of January, and `build` carries it forward: day 60 of
    // 2023 is 59 days after 1 January, so 1 March.
    return build(entity, lenient, [yearField, ['DAY_OF_YEAR', dayOfYear, 1, length]], year, 1, dayOfYear);
  }
  if (dayOfQuarter === MISSING || !entity.contains(PlainDate.QUARTER_OF_YEAR)) return null;
  const quarter = entity.get(PlainDate.QUARTER_OF_YEAR).value;
  const length = quarter === 1 ? (isLeapYear(year) ? 91 : 90) : quarter === 2 ? 91 : 92;
  const fields: Field[] = [yearField, ['DAY_OF_QUARTER', dayOfQuarter, 1, length]];
  // The first month of quarter 3 is 3 * 3 - 2 = 7, July.
  return build(entity, lenient, fields, year, quarter * 3 - 2, dayOfQuarter);
}

/** Adds the month and day to 1 January, so that out-of-range values carry over in lenient mode. */
function build(
  entity: Parsed,
  lenient: boolean,
  fields: readonly Field[],
  year: number,
  month: number,
  day: number,
): Attempt {
  if (!lenient && flagOutOfRange(entity, fields)) return { date: null };
  // Months are added while the day is still the first, so no day has to be shortened. In lenient
  // mode, month 14 of 2023 gives 1 February 2024.
  const start = PlainDate.of(year, 1, 1).plus(month - 1, CalendarUnit.MONTHS);
  return { date: start.plus(day - 1, CalendarUnit.DAYS) };
}

function fromWeekYear(entity: Parsed): Attempt | null {
  const year = entity.getInt(PlainDate.YEAR_OF_WEEKDATE);
  const week = entity.getInt(Weekmodel.ISO.weekOfYear());
  if (year === MISSING || week === MISSING) return null;
  const weekday = [PlainDate.DAY_OF_WEEK, Weekmodel.ISO.localDayOfWeek()].find((element) => entity.contains(element));
  // Year and week without a weekday end the search here.
  if (!weekday) return { date: null };
  const fields: Field[] = [
    ['YEAR_OF_WEEKDATE (ISO)', year, PlainDate.MIN_YEAR, PlainDate.MAX_YEAR],
    ['WEEK_OF_YEAR (ISO)', week, 1, weeksIn(year)],
  ];
  // The range check applies in lenient mode too, so week 53 of a year with 52 weeks gives no date.
  return { date: flagOutOfRange(entity, fields) ? null : PlainDate.of(year, week, entity.get(weekday)) };
}

/**
 * The numeric month takes precedence over the enum month. Returns `MISSING` if neither is present.
 */
function monthIn(entity: Parsed): number {
  const month = entity.getInt(PlainDate.MONTH_AS_NUMBER);
  if (month !== MISSING || !entity.contains(PlainDate.MONTH_OF_YEAR)) return month;
  return entity.get(PlainDate.MONTH_OF_YEAR).value;
}
