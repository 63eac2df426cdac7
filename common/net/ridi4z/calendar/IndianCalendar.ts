import { IllegalArgumentException } from '#core/errors.ts';
import { isLeapYear } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { IsoDefaultPivotYear } from '../engine/IsoDefaultPivotYear.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { SystemClock } from '../SystemClock.ts';
import { Weekday } from '../Weekday.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { DateUnit } from './DateUnit.ts';
import { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { IndianEra } from './IndianEra.ts';
import { IndianMonth } from './IndianMonth.ts';
import { calendarMerger } from './internal/calendarMerger.ts';
import { yearMonthAxis, yearMonthElements } from './internal/yearMonthCalendar.ts';
import { parsedDate } from './internal/yearMonthMerger.ts';
import * as rules from './internal/yearMonthRules.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import type { StdWeekdayElement } from './service/StdWeekdayElement.ts';
import type { WeekdayInMonthElement } from './WeekdayInMonthElement.ts';
import { YearMonthDate } from './YearMonthDate.ts';

/** A year begins in March of the Gregorian year with this much more. */
const TO_GREGORIAN = 78;
/** It ends with the last `PlainDate`, in its tenth month. */
const MAX_YEAR = 999_999_921;

class Unit extends DateUnit {
  static readonly typeName = 'net.ridi4z.calendar.IndianCalendar.Unit';
  static readonly YEARS = new Unit('YEARS', 0, 31_556_952);
  static readonly MONTHS = new Unit('MONTHS', 1, 2_629_746);
  static readonly WEEKS = new Unit('WEEKS', 2, 604_800);
  static readonly DAYS = new Unit('DAYS', 3, 86_400);
}

/** A date of the Indian national calendar, in the Saka era. */
export class IndianCalendar extends YearMonthDate<IndianCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.IndianCalendar';
  static readonly MAX_YEAR = MAX_YEAR;
  static readonly Unit = Unit;

  private constructor(
    year: number,
    private readonly monthNumber: number,
    dayOfMonth: number,
  ) {
    super(year, dayOfMonth);
  }

  static get ERA(): StdEnumDateElement<IndianEra> {
    return statics().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return statics().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): StdEnumDateElement<IndianMonth> {
    return statics().MONTH_OF_YEAR;
  }
  static get DAY_OF_MONTH(): StdIntegerDateElement {
    return statics().DAY_OF_MONTH;
  }
  static get DAY_OF_YEAR(): StdIntegerDateElement {
    return statics().DAY_OF_YEAR;
  }
  static get DAY_OF_WEEK(): StdWeekdayElement {
    return statics().DAY_OF_WEEK;
  }
  static get WEEKDAY_IN_MONTH(): WeekdayInMonthElement {
    return statics().WEEKDAY_IN_MONTH;
  }

  static of(year: number, month: IndianMonth | number, dayOfMonth: number): IndianCalendar {
    const number = typeof month === 'number' ? month : month.value;
    if (IndianCalendar.isValid(year, number, dayOfMonth)) return new IndianCalendar(year, number, dayOfMonth);
    throw new IllegalArgumentException(`Invalid Indian date: year=${year}, month=${number}, day=${dayOfMonth}`);
  }

  static isValid(year: number, month: IndianMonth | number, dayOfMonth: number): boolean {
    return system.isValid(IndianEra.SAKA, year, typeof month === 'number' ? month : month.value, dayOfMonth);
  }

  static nowInSystemTime(): IndianCalendar {
    return SystemClock.inLocalView().now(IndianCalendar.axis());
  }

  static axis(): TimeAxis<IndianCalendar> {
    return statics().axis;
  }

  /** Weeks from Sunday, which is also the whole weekend. */
  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of(Weekday.SUNDAY, 1, Weekday.SUNDAY, Weekday.SUNDAY);
  }

  get era(): IndianEra {
    return IndianEra.SAKA;
  }

  get month(): IndianMonth {
    return IndianMonth.valueOf(this.monthNumber);
  }

  override get isLeapYear(): boolean {
    return isLeapYear(this.year + TO_GREGORIAN);
  }

  /** Of a whole year, though the last one of the calendar is cut short. */
  override lengthOfYear(): number {
    return this.isLeapYear ? 366 : 365;
  }

  override getChronology(): TimeAxis<IndianCalendar> {
    return IndianCalendar.axis();
  }

  /** "Saka-1944-07-04" */
  override toString(): string {
    return `Saka-${this.fieldsText()}`;
  }

  protected get system(): EraYearMonthDaySystem<IndianCalendar> {
    return system;
  }

  protected create(year: number, month: number, day: number): IndianCalendar {
    return IndianCalendar.of(year, month, day);
  }
}

/** The first month has 30 days, in leap years 31; the next five have 31, the others 30. */
class Transformer extends EraYearMonthDaySystem<IndianCalendar> {
  toDate(utcDays: number): IndianCalendar {
    // By the mean length of a year, which leap days leave by less than two days: never too low, at most one too high.
    let year = Math.floor((utcDays - FIRST_DAY + 2) / 365.2425) + 1;
    let day = utcDays - newYear(year + TO_GREGORIAN);
    if (day < 0) day = utcDays - newYear(--year + TO_GREGORIAN);
    // Counted as if the first month always had 31 days.
    const even = (day < 30 || isLeapYear(year + TO_GREGORIAN) ? day : day + 1) | 0;
    if (even < 186) return IndianCalendar.of(year, ((even / 31) | 0) + 1, (even % 31) + 1);
    return IndianCalendar.of(year, (((even - 186) / 30) | 0) + 7, ((even - 186) % 30) + 1);
  }

  toUtcDays({ year, month: { value }, dayOfMonth }: IndianCalendar): number {
    const missing = value === 1 || isLeapYear(year + TO_GREGORIAN) ? 0 : 1;
    const before = value <= 7 ? (value - 1) * 31 : 186 + (value - 7) * 30;
    return newYear(year + TO_GREGORIAN) + before - missing + dayOfMonth - 1;
  }

  getMinimumSinceUTC(): number {
    return FIRST_DAY;
  }

  getMaximumSinceUTC(): number {
    return EpochDays.UTC.getDefaultMaximum();
  }

  override getEras(): readonly CalendarEra[] {
    return [IndianEra.SAKA];
  }

  isValid(era: CalendarEra, year: number, month: number, day: number): boolean {
    return (
      era === IndianEra.SAKA &&
      isWithinRange(year, month) &&
      Number.isInteger(day) &&
      day >= 1 &&
      day <= this.getLengthOfMonth(era, year, month)
    );
  }

  getLengthOfMonth(era: CalendarEra, year: number, month: number): number {
    checkEra(era);
    if (!isWithinRange(year, month)) throw new IllegalArgumentException(`Out of bounds: year=${year}, month=${month}`);
    if (year === MAX_YEAR && month === 10) return 10;
    return month === 1 ? (isLeapYear(year + TO_GREGORIAN) ? 31 : 30) : month <= 6 ? 31 : 30;
  }

  getLengthOfYear(era: CalendarEra, year: number): number {
    checkEra(era);
    if (!isWithinRange(year, 1)) throw new IllegalArgumentException(`Out of bounds: year=${year}`);
    if (year === MAX_YEAR) return 285;
    return isLeapYear(year + TO_GREGORIAN) ? 366 : 365;
  }
}

const system = new Transformer();

const statics = once(() => {
  const weekmodel = IndianCalendar.defaultWeekmodel;
  const limits = { maximumYear: MAX_YEAR, longestMonth: 31, shortestYear: 365 };
  const elements = yearMonthElements(IndianCalendar, IndianEra, IndianMonth, weekmodel, limits);
  const axis = yearMonthAxis(IndianCalendar, elements, {
    system,
    weekmodel,
    rules: {
      ERA: rules.eraRule(IndianEra.SAKA, elements.YEAR_OF_ERA),
      YEAR_OF_ERA: rules.yearRule(MAX_YEAR, elements.MONTH_OF_YEAR),
      MONTH_OF_YEAR: rules.monthRule(IndianMonth.values(), elements.DAY_OF_MONTH),
      DAY_OF_MONTH: rules.dayOfMonthRule(),
      DAY_OF_YEAR: rules.dayOfYearRule(({ era, year }) => system.getLengthOfYear(era, year)),
    },
    units: Unit,
    unitRule: rules.yearMonthUnitRule,
    merger: calendarMerger(IndianCalendar, 'indian', {
      getDefaultPivotYear: () => IsoDefaultPivotYear.VALUE - TO_GREGORIAN,
      fromEntity: (entity) =>
        parsedDate(entity, {
          elements,
          missingYear: 'Missing Indian year.',
          invalidDate: 'Invalid Indian date.',
          isValid: IndianCalendar.isValid,
          of: IndianCalendar.of,
        }),
    }),
  });
  return { ...elements, axis };
});

/** New year of the year 1, as days since 1972-01-01. */
const FIRST_DAY = newYear(1 + TO_GREGORIAN);

/** 22 March, in leap years 21 March. */
function newYear(gregorianYear: number): number {
  return utcDayOf(gregorianYear, 3, isLeapYear(gregorianYear) ? 21 : 22);
}

/** Whether the calendar has the month at all. */
function isWithinRange(year: number, month: number): boolean {
  if (!Number.isInteger(year) || !Number.isInteger(month)) return false;
  return year >= 1 && year <= MAX_YEAR && month >= 1 && month <= (year === MAX_YEAR ? 10 : 12);
}

function checkEra(era: CalendarEra): void {
  if (era !== IndianEra.SAKA) throw new IllegalArgumentException(`Invalid era: ${era}`);
}
