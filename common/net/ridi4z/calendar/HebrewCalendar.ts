/*
 * Holds a Hebrew date as year, month value and day, and converts it to and from a count of days
 * since 1972-01-01. The factories lead to of, which asks the shared system whether the fields are
 * valid before it creates an object; system also converts, using the rules in hebrewYears.
 * Elements, parsing and the time axis are built together in statics on first use. Months are
 * numbered in two ways: the stored value runs from 1 to 13 and skips 6 in a standard year, while
 * month arithmetic counts gapless positions from Tishri.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { wholeNumber } from '../base/longs.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { StartOfDay } from '../engine/StartOfDay.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { SystemClock } from '../SystemClock.ts';
import { Weekday } from '../Weekday.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { DateUnit } from './DateUnit.ts';
import { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { HebrewAnniversary } from './HebrewAnniversary.ts';
import { HebrewEra } from './HebrewEra.ts';
import { HebrewMonth } from './HebrewMonth.ts';
import { calendarMerger } from './internal/calendarMerger.ts';
import { weekElements } from './internal/commonParts.ts';
import { fieldsText } from './internal/dateMembers.ts';
import { HebrewMonthElement } from './internal/hebrew/HebrewMonthElement.ts';
import * as years from './internal/hebrew/hebrewYears.ts';
import type { MonthOrder } from './internal/MonthArithmetic.ts';
import { parsedDate } from './internal/parsedDate.ts';
import { YearMonthDate } from './internal/YearMonthDate.ts';
import { yearMonthAxis, yearMonthElements } from './internal/yearMonthCalendar.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import type { StdWeekdayElement } from './service/StdWeekdayElement.ts';

/**
 * LAST_DAY is the end of this year, so the two constants must change together. The system,
 * hasAdarI and the element limits share this bound.
 */
const MAX_YEAR = 9999;
/** 29 Elul 9999, as days since 1972-01-01. */
const LAST_DAY = 1_558_757;

/**
 * Lengths are in seconds: a month counts as 30 days (2,592,000) and a year as 365.2468 days. Real
 * months have 29 or 30 days and real years 353 to 385, so these lengths can't replace date
 * arithmetic.
 */
class Unit extends DateUnit {
  static readonly typeName = 'net.ridi4z.calendar.HebrewCalendar.Unit';
  static readonly YEARS = new Unit('YEARS', 0, 31_557_323.52);
  static readonly MONTHS = new Unit('MONTHS', 1, 2_592_000);
  static readonly WEEKS = new Unit('WEEKS', 2, 604_800);
  static readonly DAYS = new Unit('DAYS', 3, 86_400);
}

/** A date of the fixed Hebrew calendar. Its day begins at 18:00 of the civil day before. */
export class HebrewCalendar extends YearMonthDate<HebrewCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.HebrewCalendar';
  static readonly Unit = Unit;

  /** 1 Tishri of the year 1, as a Rata Die day. */
  static get FIXED_EPOCH(): number {
    return EpochDays.RATA_DIE.transform(years.EPOCH, EpochDays.UTC);
  }
  /**
   * This and the following members are getters because Transformer, system and statics are
   * initialized further down the module. A static field would read them too early and throw while
   * the class is being defined.
   */
  static get Transformer(): typeof Transformer {
    return Transformer;
  }
  static get CALSYS(): EraYearMonthDaySystem<HebrewCalendar> {
    return system;
  }
  static get ERA(): StdEnumDateElement<HebrewEra> {
    return statics().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return statics().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): StdEnumDateElement<HebrewMonth> {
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

  /**
   * Stores month.value, not the civil number, so ADAR_II is stored as 7 in leap and standard years
   * alike. ADAR_I is refused in a standard year such as 5783.
   */
  static of(year: number, month: HebrewMonth, dayOfMonth: number): HebrewCalendar {
    if (HebrewCalendar.isValid(year, month, dayOfMonth)) return new HebrewCalendar(year, month.value, dayOfMonth);
    throw new IllegalArgumentException(`Invalid Hebrew date: year=${year}, month=${month}, day=${dayOfMonth}`);
  }

  /** Creates a date from a civil month number, where Tishri is 1. */
  static ofCivil(year: number, month: number, dayOfMonth: number): HebrewCalendar {
    // The leap status decides what the number means: month 6 is ADAR_II in 5783, a standard year,
    // but ADAR_I in 5784, a leap year. Month 13 exists only in a leap year and throws otherwise.
    return HebrewCalendar.of(year, HebrewMonth.valueOfCivil(month, years.isLeapYear(year)), dayOfMonth);
  }

  /** Creates a date from a biblical month number, where Nisan is 1. */
  static ofBiblical(year: number, month: number, dayOfMonth: number): HebrewCalendar {
    // Only the month is counted from Nisan; the year still begins with Tishri. Month 1 of 5784 is
    // therefore NISAN, stored as 8, in the second half of that year, and month 7 is TISHRI, stored
    // as 1.
    return HebrewCalendar.of(year, HebrewMonth.valueOfBiblical(month, years.isLeapYear(year)), dayOfMonth);
  }

  static isValid(year: number, month: HebrewMonth, dayOfMonth: number): boolean {
    return system.isValid(HebrewEra.ANNO_MUNDI, year, month.value, dayOfMonth);
  }

  static isLeapYear(year: number): boolean {
    return years.isLeapYear(Number(wholeNumber(year)));
  }

  /**
   * A length doesn't prove that the month exists: ADAR_I gives 30 even in a standard year. Call
   * isValid to find that out.
   */
  static lengthOfMonth(year: number, month: HebrewMonth): number {
    return years.lengthOfMonth(Number(wholeNumber(year)), month.value);
  }

  static lengthOfYear(year: number): number {
    return years.lengthOfYear(Number(wholeNumber(year)));
  }

  static nowInSystemTime(): HebrewCalendar {
    return SystemClock.inLocalView().now(HebrewCalendar.axis());
  }

  static axis(): TimeAxis<HebrewCalendar> {
    return statics().axis;
  }

  /** Weeks from Sunday, with the weekend on Friday and Saturday. */
  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of(Weekday.SUNDAY, 1, Weekday.FRIDAY, Weekday.SATURDAY);
  }

  get era(): HebrewEra {
    return HebrewEra.ANNO_MUNDI;
  }

  /**
   * monthNumber is the month's value from 1 to 13, so it must not go through valueOfCivil, which
   * would shift the months after Shevat in a standard year.
   */
  get month(): HebrewMonth {
    return HebrewMonth.valueOf(this.monthNumber);
  }

  override get isLeapYear(): boolean {
    return years.isLeapYear(this.year);
  }

  /**
   * The cycle is counted from year 1, so its seventh years are the multiples of 7: 5782 = 7 * 826
   * is one, 5783 is not.
   */
  get isSabbaticalYear(): boolean {
    return this.year % 7 === 0;
  }

  /** Whether this is the new-month festival: day 30 of a month, or day 1 of any month except Tishri. */
  get isRoshChodesh(): boolean {
    return this.dayOfMonth === 30 || (this.dayOfMonth === 1 && this.month !== HebrewMonth.TISHRI);
  }

  /** The thirteenth birthday of someone born on this date. */
  barMitzvah(): HebrewCalendar {
    // The month and day can't simply be copied, because the target year may lack them: a birth in
    // ADAR_I of 5784 leads to 5797, a standard year. BIRTHDAY is left to place the date.
    return HebrewAnniversary.BIRTHDAY.inHebrewYear(this.year + 13).apply(this);
  }

  /** The twelfth birthday of someone born on this date. */
  batMitzvah(): HebrewCalendar {
    return HebrewAnniversary.BIRTHDAY.inHebrewYear(this.year + 12).apply(this);
  }

  override getChronology(): TimeAxis<HebrewCalendar> {
    return HebrewCalendar.axis();
  }

  getCalendarSystem(): EraYearMonthDaySystem<HebrewCalendar> {
    return system;
  }

  /** "AM-5784-ADAR_I-05" */
  override toString(): string {
    return `AM-${fieldsText(this.year, this.month.name, this.dayOfMonth)}`;
  }
}

/**
 * Month numbers in this class are HebrewMonth values, not civil numbers, and day counts start from
 * 1972-01-01. It keeps no state beyond its bounds, so one instance serves the whole calendar.
 */
class Transformer extends EraYearMonthDaySystem<HebrewCalendar> {
  constructor() {
    super(HebrewEra.ANNO_MUNDI, 1, MAX_YEAR);
  }

  create(year: number, month: number, day: number): HebrewCalendar {
    return HebrewCalendar.of(year, HebrewMonth.valueOf(month), day);
  }

  /**
   * Has no range test of its own. The computed fields pass through create to HebrewCalendar.of,
   * which validates them like fields given by a caller.
   */
  toDate(utcDays: number): HebrewCalendar {
    const { year, month, day } = years.toFields(utcDays);
    return this.create(year, month, day);
  }

  toUtcDays({ year, monthNumber, dayOfMonth }: HebrewCalendar): number {
    return years.toDayCount(year, monthNumber, dayOfMonth);
  }

  getMinimumSinceUTC(): number {
    return years.EPOCH;
  }

  getMaximumSinceUTC(): number {
    return LAST_DAY;
  }

  /** Rejects Adar I in a standard year. The base class would accept it, because `daysInMonth` returns 30 for it. */
  override isValid(era: CalendarEra, year: number, month: number, day: number): boolean {
    // The base check comes first, so the leap rule is consulted only for fields that passed it.
    // Month 6 is then refused in 5783 and accepted in 5784.
    return super.isValid(era, year, month, day) && (month !== years.ADAR_I || years.isLeapYear(year));
  }

  /**
   * The limit is 13 even for a standard year of twelve months, because ELUL has the value 13 there
   * too. A limit of 12 would refuse it.
   */
  protected override hasMonth(_year: number, month: number): boolean {
    return month <= 13;
  }

  protected daysInMonth(year: number, month: number): number {
    return years.lengthOfMonth(year, month);
  }

  protected daysInYear(year: number): number {
    return years.lengthOfYear(year);
  }

  protected override monthRangeMessage(year: number, month: number): string {
    return `Out of bounds: year=${year}, month=${HebrewMonth.valueOf(month)}`;
  }
}

/**
 * Must stay below the Transformer class, which can't be instantiated before its declaration has
 * run.
 */
const system = new Transformer();

/** Also checks the range, so that adding a huge number of months stops at the calendar's end. */
function hasAdarI(year: number): boolean {
  if (year < 1 || year > MAX_YEAR) throw new IllegalArgumentException(`Resulting year out of bounds: ${year}`);
  return years.isLeapYear(year);
}

/**
 * Positions are civil numbers without a gap, so stepping by one reaches the next existing month.
 * After SHEVAT at position 5, position 6 is ADAR_II in 5783 and ADAR_I in 5784; in the other
 * direction, ADAR_II has position 6 in 5783 and 7 in 5784.
 */
const months: MonthOrder<HebrewMonth> = {
  count: (year) => (hasAdarI(year) ? 13 : 12),
  monthAt: (year, position) => HebrewMonth.valueOfCivil(position, hasAdarI(year)),
  positionOf: (year, month) => month.getCivilValue(hasAdarI(year)),
  // In a standard year Adar I becomes Shevat, the month before it, not Adar.
  inYear: (year, month) => (hasAdarI(year) || month !== HebrewMonth.ADAR_I ? month : HebrewMonth.SHEVAT),
  // Values rise through the year in leap and standard years alike, so the rank needs no leap-year
  // lookup.
  rankOf: (_, month) => month.value,
};

/**
 * The order matters: the merger uses the elements, the axis uses both, and the week elements need
 * the finished axis. Code that runs during this build must not call statics again.
 */
const statics = once(() => {
  const weekmodel = HebrewCalendar.defaultWeekmodel;
  const limits = { maxYear: MAX_YEAR, daysInMonth: 30, daysInYear: 355 };
  const standard = yearMonthElements(HebrewCalendar, HebrewEra, HebrewMonth, weekmodel, limits);
  // The later property wins, so this element replaces the standard month element for both the axis
  // and the parser. It is given the year element because a month's number depends on the year.
  const elements = { ...standard, MONTH_OF_YEAR: new HebrewMonthElement(HebrewCalendar, standard.YEAR_OF_ERA) };
  const messages = { missingYear: 'Missing Hebrew year.', invalidDate: 'Invalid Hebrew date.' };
  const merger = calendarMerger(HebrewCalendar, 'hebrew', {
    getDefaultStartOfDay: () => StartOfDay.EVENING,
    // Stays a callback because nowInSystemTime needs the axis, which doesn't exist until statics
    // has finished. In 5784 it gives 5804.
    getDefaultPivotYear: () => HebrewCalendar.nowInSystemTime().year + 20,
    fromEntity: (entity, attributes) => {
      // The month can be resolved only once the year is known, since a parsed 6 may mean ADAR_I or
      // ADAR_II. Hence parsedDate receives a function instead of a month.
      const monthIn = (year: number) => elements.MONTH_OF_YEAR.parsedMonth(entity, year, attributes);
      const date = parsedDate(entity, elements, system, messages, monthIn);
      // Unlike the other calendars, this one throws instead of returning null. The entity holds the error message.
      if (!date) throw new IllegalArgumentException();
      return date;
    },
  });
  const axis = yearMonthAxis(HebrewCalendar, elements, {
    system,
    merger,
    units: Unit.values(),
    months,
    // A month that is present but refused must be ADAR_I, the only one that some years lack.
    monthMessage: (month, date) => (month ? `ADAR-I cannot be set in a standard year: ${date}` : 'Missing month.'),
    numberMessage: (value) => (value === null ? 'Required value was null.' : `Out of range: ${value}`),
  });
  return { ...elements, ...weekElements(axis, weekmodel), axis };
});
