/*
 * Represents Persian dates as year, month and day and connects them to the calendar engine. The
 * shared `system` validates dates and converts them to and from day numbers by the `BORKOWSKI`
 * algorithm, while `statics` builds the elements and the time axis on first use. Another algorithm
 * can come in through `getDate`, which shows the same day under it, or through format attributes.
 * Parsing then goes through the day number back to a date of the default algorithm.
 * `PersianAlgorithm` imports this module in turn, so its constants are read inside functions and
 * not while the module loads.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { IsoDefaultPivotYear } from '../engine/IsoDefaultPivotYear.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { Attributes } from '../format/Attributes.ts';
import { SystemClock } from '../SystemClock.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';
import { Weekday } from '../Weekday.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { DateUnit } from './DateUnit.ts';
import { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { calendarMerger } from './internal/calendarMerger.ts';
import { weekElements } from './internal/commonParts.ts';
import { fieldsText } from './internal/dateMembers.ts';
import { type ParsedSystem, parsedDate } from './internal/parsedDate.ts';
import { PersianDateView } from './internal/persian/PersianDateView.ts';
import { daysInMonth, FIRST_DAY, LAST_DAY, MAX_YEAR, TO_GREGORIAN } from './internal/persian/persianArithmetic.ts';
import { YearMonthDate } from './internal/YearMonthDate.ts';
import { yearMonthAxis, yearMonthElements } from './internal/yearMonthCalendar.ts';
import { PersianAlgorithm } from './PersianAlgorithm.ts';
import { PersianEra } from './PersianEra.ts';
import { PersianMonth } from './PersianMonth.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import type { StdWeekdayElement } from './service/StdWeekdayElement.ts';

/** The mean year has 365.2424 days. */
class Unit extends DateUnit {
  static readonly typeName = 'net.ridi4z.calendar.PersianCalendar.Unit';
  /**
   * Lengths in seconds: 365.2424 × 86,400 = 31,556,943.36, and a month is one twelfth of that,
   * 2,629,745.28.
   */
  static readonly YEARS = new Unit('YEARS', 0, 31_556_943.36);
  static readonly MONTHS = new Unit('MONTHS', 1, 2_629_745.28);
  static readonly WEEKS = new Unit('WEEKS', 2, 604_800);
  static readonly DAYS = new Unit('DAYS', 3, 86_400);
}

/** A date of the Persian (solar Hijri) calendar, in the years 1 to 3000. Years begin at the March equinox. */
export class PersianCalendar extends YearMonthDate<PersianCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.PersianCalendar';
  static readonly Unit = Unit;

  static get Date(): typeof PersianDateView {
    return PersianDateView;
  }
  /**
   * A getter, because `Transformer` is declared further down. A static field would read the class
   * before it is initialized.
   */
  static get Transformer(): typeof Transformer {
    return Transformer;
  }
  static get DEFAULT_COMPUTATION(): PersianAlgorithm {
    return PersianAlgorithm.BORKOWSKI;
  }
  static get ERA(): StdEnumDateElement<PersianEra> {
    return statics().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return statics().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): StdEnumDateElement<PersianMonth> {
    return statics().MONTH_OF_YEAR;
  }
  static get LOCAL_DAY_OF_WEEK(): StdWeekdayElement {
    return statics().LOCAL_DAY_OF_WEEK;
  }
  static get WEEK_OF_YEAR(): StdIntegerDateElement {
    return statics().WEEK_OF_YEAR;
  }
  static get WEEK_OF_MONTH(): StdIntegerDateElement {
    return statics().WEEK_OF_MONTH;
  }
  static get BOUNDED_WEEK_OF_YEAR(): StdIntegerDateElement {
    return statics().BOUNDED_WEEK_OF_YEAR;
  }
  static get BOUNDED_WEEK_OF_MONTH(): StdIntegerDateElement {
    return statics().BOUNDED_WEEK_OF_MONTH;
  }

  static of(year: number, month: PersianMonth | number, dayOfMonth: number): PersianCalendar {
    // Both forms of the month become a number from 1 to 12 here, so the check, the constructor and
    // the error message work on the same value.
    const number = typeof month === 'number' ? month : month.value;
    if (PersianCalendar.isValid(year, number, dayOfMonth)) return new PersianCalendar(year, number, dayOfMonth);
    throw new IllegalArgumentException(`Invalid Persian date: year=${year}, month=${number}, day=${dayOfMonth}`);
  }

  /**
   * Creates a date without validation. A date of another algorithm may be invalid under the default one.
   * @internal
   */
  static unchecked(year: number, month: number, dayOfMonth: number): PersianCalendar {
    return new PersianCalendar(year, month, dayOfMonth);
  }

  static isValid(year: number, month: PersianMonth | number, dayOfMonth: number): boolean {
    return system.isValid(PersianEra.ANNO_PERSICO, year, typeof month === 'number' ? month : month.value, dayOfMonth);
  }

  static nowInSystemTime(): PersianCalendar {
    return SystemClock.inLocalView().now(PersianCalendar.axis());
  }

  static axis(): TimeAxis<PersianCalendar> {
    return statics().axis;
  }

  /** Weeks from Saturday; the weekend is Friday. */
  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of(Weekday.SATURDAY, 1, Weekday.FRIDAY, Weekday.FRIDAY);
  }

  get era(): PersianEra {
    return PersianEra.ANNO_PERSICO;
  }

  get month(): PersianMonth {
    return PersianMonth.valueOf(this.monthNumber);
  }

  /** This day's date under another algorithm. Passing an offset selects `ASTRONOMICAL` at that offset. */
  getDate(by: PersianAlgorithm | ZonalOffset): PersianDateView {
    // Must come before the `instanceof` test, which would send a missing argument down the offset
    // branch.
    required(by, 'Missing timezone offset.');
    const [algorithm, offset] =
      by instanceof PersianAlgorithm ? [by, PersianAlgorithm.STD_OFFSET] : [PersianAlgorithm.ASTRONOMICAL, by];
    // This date's own fields already follow `BORKOWSKI`. For the others the day number is the
    // common ground: `transform` reads it as that algorithm's fields and throws if the day is
    // outside the algorithm's range, for `ASTRONOMICAL` after 3000-03-20.
    const fields =
      algorithm === PersianAlgorithm.BORKOWSKI ? this : algorithm.transform(this.getDaysSinceEpochUTC(), offset);
    return new PersianDateView(fields, algorithm, offset);
  }

  override getChronology(): TimeAxis<PersianCalendar> {
    return PersianCalendar.axis();
  }

  /** Compares fields, because another algorithm's 30 Esfand can have the same day number as the next 1 Farvardin. */
  override equals(other: unknown): boolean {
    return (
      other instanceof PersianCalendar &&
      other.year === this.year &&
      other.monthNumber === this.monthNumber &&
      other.dayOfMonth === this.dayOfMonth
    );
  }

  /** "AP-1403-01-01" */
  override toString(): string {
    return `AP-${fieldsText(this.year, this.monthNumber, this.dayOfMonth)}`;
  }

  getCalendarSystem(): EraYearMonthDaySystem<PersianCalendar> {
    return system;
  }
}

/**
 * Merges with the class, so that `PersianCalendar.Date` can be written as a type as well as read
 * as a value through the static getter.
 */
export declare namespace PersianCalendar {
  type Date = PersianDateView;
}

class Transformer extends EraYearMonthDaySystem<PersianCalendar> {
  constructor() {
    super(PersianEra.ANNO_PERSICO, 1, MAX_YEAR);
  }

  create(year: number, month: number, day: number): PersianCalendar {
    return PersianCalendar.of(year, month, day);
  }

  /**
   * For `BORKOWSKI`, `transform` does no range check on the day number itself. It builds the
   * result with `PersianCalendar.of`, whose validation comes back to this system.
   */
  toDate(utcDays: number): PersianCalendar {
    return PersianAlgorithm.BORKOWSKI.transform(utcDays);
  }

  toUtcDays(date: PersianCalendar): number {
    return PersianAlgorithm.BORKOWSKI.transform(date);
  }

  getMinimumSinceUTC(): number {
    return FIRST_DAY;
  }

  getMaximumSinceUTC(): number {
    return LAST_DAY;
  }

  /**
   * Inside the body, the bare name refers to the imported function, so this does not call itself.
   * The leap year matters for Esfand, which has 30 days in a leap year and otherwise 29.
   */
  protected daysInMonth(year: number, month: number): number {
    return daysInMonth(month, () => PersianAlgorithm.BORKOWSKI.isLeapYear(year));
  }

  protected daysInYear(year: number): number {
    return PersianAlgorithm.BORKOWSKI.isLeapYear(year) ? 366 : 365;
  }

  protected override yearRangeMessage(year: number): string {
    return `Out of range: ${year}`;
  }
}

/**
 * Created while the module loads, so the constructor may depend on `PersianEra` but must not touch
 * `PersianAlgorithm`, which may not be initialized yet because of the circular import.
 */
const system = new Transformer();

/**
 * The order matters: the axis needs the elements and the merger, and the week elements need the
 * finished axis. The static getters of `PersianCalendar` read from this one object.
 */
const statics = once(() => {
  const weekmodel = PersianCalendar.defaultWeekmodel;
  const limits = { maxYear: MAX_YEAR, daysInMonth: 31, daysInYear: 365 };
  const elements = yearMonthElements(PersianCalendar, PersianEra, PersianMonth, weekmodel, limits);
  const messages = { missingYear: 'Missing Persian year.', invalidDate: 'Invalid Persian date.' };
  const merger = calendarMerger(PersianCalendar, 'persian', {
    // `TO_GREGORIAN` leads from a Persian year to the Gregorian year in which it begins, so
    // subtracting it gives the Persian year: 2024 becomes 1403.
    getDefaultPivotYear: () => IsoDefaultPivotYear.VALUE - TO_GREGORIAN,
    fromEntity: (entity, attributes) => parsedDate(entity, elements, parsingSystem(attributes), messages),
    preformat: (date, attributes) => {
      const { algorithm, offset } = selectedAlgorithm(attributes);
      if (algorithm === PersianAlgorithm.BORKOWSKI) return date;
      // Passing the offset selects `ASTRONOMICAL` and keeps the requested offset. Passing the
      // algorithm alone would fall back to `STD_OFFSET`.
      return date.getDate(algorithm === PersianAlgorithm.ASTRONOMICAL ? offset : algorithm);
    },
  });
  const axis = yearMonthAxis(PersianCalendar, elements, { system, merger, units: Unit.values() });
  return { ...elements, ...weekElements(axis, weekmodel), axis };
});

/** The algorithm that the format attributes ask for. A named zone has no single meridian and is ignored. */
function selectedAlgorithm(attributes: AttributeQuery): { algorithm: PersianAlgorithm; offset: ZonalOffset } {
  const zone = attributes.get(Attributes.TIMEZONE_ID, PersianAlgorithm.STD_OFFSET);
  return {
    algorithm: attributes.get(PersianAlgorithm.attribute(), PersianAlgorithm.BORKOWSKI),
    offset: zone instanceof ZonalOffset ? zone : PersianAlgorithm.STD_OFFSET,
  };
}

/** Interprets parsed values with the selected algorithm, and converts the result to the default algorithm. */
function parsingSystem(attributes: AttributeQuery): ParsedSystem<PersianCalendar> {
  // Read once and captured by the functions below, so validation, month length and conversion
  // agree on the same algorithm and offset.
  const { algorithm, offset } = selectedAlgorithm(attributes);
  return {
    era: PersianEra.ANNO_PERSICO,
    fixedMonthCount: 12,
    isValid: (_, year, month, day) => algorithm.isValid(year, month, day, offset),
    getLengthOfMonth: (_, year, month) => daysInMonth(month, () => algorithm.isLeapYear(year, offset)),
    // The fields are wrapped unchecked, because a day such as 30 Esfand can exist under the
    // selected algorithm but not under the default one. The day number then yields the default
    // date: 1404-01-01 under `BIRASHK` is 2025-03-20, which becomes 1403-12-30.
    create: (year, month, day) =>
      system.toDate(algorithm.transform(PersianCalendar.unchecked(year, month, day), offset)),
  };
}
