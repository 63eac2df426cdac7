import { IllegalArgumentException } from '#core/errors.ts';
import { isLeapYear } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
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
import { fieldsText } from './internal/dateMembers.ts';
import { parsedDate } from './internal/parsedDate.ts';
import { YearMonthDate } from './internal/YearMonthDate.ts';
import { yearMonthAxis, yearMonthElements } from './internal/yearMonthCalendar.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

/** Add this to a Saka year to get the Gregorian year in whose March it starts. */
const TO_GREGORIAN = 78;
/** The last year ends early, in its tenth month, on `PlainDate.MAX`. */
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

  static get Transformer(): typeof Transformer {
    return Transformer;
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

  /** Weeks start on Sunday, which is also the only weekend day. */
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

  /** Returns the full length even for `MAX_YEAR`, which ends early. */
  override lengthOfYear(): number {
    return this.isLeapYear ? 366 : 365;
  }

  override getChronology(): TimeAxis<IndianCalendar> {
    return IndianCalendar.axis();
  }

  /** Returns a string such as "Saka-1944-07-04". */
  override toString(): string {
    return `Saka-${fieldsText(this.year, this.monthNumber, this.dayOfMonth)}`;
  }

  getCalendarSystem(): EraYearMonthDaySystem<IndianCalendar> {
    return system;
  }
}

/** The first month has 30 days (31 in leap years), the next five have 31, and the rest have 30. */
class Transformer extends EraYearMonthDaySystem<IndianCalendar> {
  constructor() {
    super(IndianEra.SAKA, 1, MAX_YEAR);
  }

  create(year: number, month: number, day: number): IndianCalendar {
    return IndianCalendar.of(year, month, day);
  }

  toDate(utcDays: number): IndianCalendar {
    // Estimate from the mean year length, which is off by under two days: never too low, and at most one too high.
    let year = Math.floor((utcDays - FIRST_DAY + 2) / 365.2425) + 1;
    let day = utcDays - newYear(year + TO_GREGORIAN);
    if (day < 0) day = utcDays - newYear(--year + TO_GREGORIAN);
    // The day of the year, counted as if the first month always had 31 days.
    const paddedDay = (day < 30 || isLeapYear(year + TO_GREGORIAN) ? day : day + 1) | 0;
    if (paddedDay < 186) return IndianCalendar.of(year, ((paddedDay / 31) | 0) + 1, (paddedDay % 31) + 1);
    return IndianCalendar.of(year, (((paddedDay - 186) / 30) | 0) + 7, ((paddedDay - 186) % 30) + 1);
  }

  toUtcDays({ year, monthNumber: month, dayOfMonth }: IndianCalendar): number {
    const missing = month === 1 || isLeapYear(year + TO_GREGORIAN) ? 0 : 1;
    const before = month <= 7 ? (month - 1) * 31 : 186 + (month - 7) * 30;
    return newYear(year + TO_GREGORIAN) + before - missing + dayOfMonth - 1;
  }

  getMinimumSinceUTC(): number {
    return FIRST_DAY;
  }

  getMaximumSinceUTC(): number {
    return EpochDays.UTC.getDefaultMaximum();
  }

  protected override hasMonth(year: number, month: number): boolean {
    return month <= (year === MAX_YEAR ? 10 : 12);
  }

  protected daysInMonth(year: number, month: number): number {
    if (year === MAX_YEAR && month === 10) return 10;
    return month === 1 ? (isLeapYear(year + TO_GREGORIAN) ? 31 : 30) : month <= 6 ? 31 : 30;
  }

  protected daysInYear(year: number): number {
    if (year === MAX_YEAR) return 285;
    return isLeapYear(year + TO_GREGORIAN) ? 366 : 365;
  }
}

const system = new Transformer();

const statics = once(() => {
  const limits = { maxYear: MAX_YEAR, daysInMonth: 31, daysInYear: 365 };
  const elements = yearMonthElements(IndianCalendar, IndianEra, IndianMonth, IndianCalendar.defaultWeekmodel, limits);
  const messages = { missingYear: 'Missing Indian year.', invalidDate: 'Invalid Indian date.' };
  const merger = calendarMerger(IndianCalendar, 'indian', {
    getDefaultPivotYear: () => IsoDefaultPivotYear.VALUE - TO_GREGORIAN,
    fromEntity: (entity) => parsedDate(entity, elements, system, messages),
  });
  return { ...elements, axis: yearMonthAxis(IndianCalendar, elements, { system, merger, units: Unit.values() }) };
});

/** The first day of year 1, as days since 1972-01-01. */
const FIRST_DAY = newYear(1 + TO_GREGORIAN);

/** The year starts on 22 March, or on 21 March in leap years. */
function newYear(gregorianYear: number): number {
  return utcDayOf(gregorianYear, 3, isLeapYear(gregorianYear) ? 21 : 22);
}
