import { IllegalArgumentException } from '#core/errors.ts';
import { isLeapYear } from '#core/gregorian.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { CalendarSystem } from '../engine/CalendarSystem.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { Leniency } from '../format/Leniency.ts';
import { SystemClock } from '../SystemClock.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { DateUnit } from './DateUnit.ts';
import type { EastAsianME } from './EastAsianME.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';
import { japaneseChronology } from './internal/japanese/chronology.ts';
import {
  findBestNengo,
  isDividedYear,
  isNorthern,
  lastYearOf,
  relatedYearOf,
  yearOfEra,
} from './internal/japanese/eras.ts';
import * as years from './internal/japanese/years.ts';
import { StdCalendarDate } from './internal/StdCalendarDate.ts';
import { Nengo } from './Nengo.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

class Unit extends DateUnit {
  static readonly typeName = 'net.ridi4z.calendar.JapaneseCalendar.Unit';
  /** Eras have no typical length; this one only makes them the longest unit. */
  static readonly ERAS = new Unit('ERAS', 0, 2 ** 31 - 1);
  static readonly YEARS = new Unit('YEARS', 1, 31_556_952);
  static readonly MONTHS = new Unit('MONTHS', 2, 30 * 86_400);
  static readonly WEEKS = new Unit('WEEKS', 3, 604_800);
  static readonly DAYS = new Unit('DAYS', 4, 86_400);
}

/**
 * A Japanese date: a year of an era, a month and a day. Months are lunisolar from 701 to 1872 and Gregorian from 1873.
 * Some 50 of the lunisolar month starts may be a day off. The last era is Heisei; all later dates use it.
 */
export class JapaneseCalendar extends StdCalendarDate<JapaneseCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.JapaneseCalendar';
  static readonly Unit = Unit;

  /** Converting from a day number always gives an era of the official line. */
  static readonly Transformer = class extends CalendarSystem<JapaneseCalendar> {
    toDate(utcDays: number): JapaneseCalendar {
      if (!Number.isInteger(utcDays) || utcDays < this.getMinimumSinceUTC()) {
        throw new IllegalArgumentException(`Out of bounds: ${utcDays}`);
      }
      const year = years.yearOfDay(utcDays);
      if (year > years.LAST_YEAR) throw new IllegalArgumentException(`Year out of range: ${year}`);
      const dayOfYear = utcDays - years.startOfYear(year) + 1;
      const [month, day] = years.getMonthAndDay(year, dayOfYear);
      return new JapaneseCalendar(findBestNengo(false, year, utcDays), year, dayOfYear, month, day);
    }

    toUtcDays(date: JapaneseCalendar): number {
      return date.getDaysSinceEpochUTC();
    }

    getMinimumSinceUTC(): number {
      return years.FIRST_DAY;
    }

    getMaximumSinceUTC(): number {
      return EpochDays.UTC.getDefaultMaximum();
    }

    override getEras(): readonly CalendarEra[] {
      return Nengo.list();
    }

    check(utcDays: number): void {
      if (utcDays >= this.getMinimumSinceUTC() && utcDays <= this.getMaximumSinceUTC()) return;
      throw new IllegalArgumentException('Japanese calendar out of supported range.');
    }
  };

  private constructor(
    readonly era: Nengo,
    /** The Gregorian year in which this date's year begins. */
    readonly relgregyear: number,
    readonly dayOfYear: number,
    readonly month: EastAsianMonth,
    readonly dayOfMonth: number,
  ) {
    super();
  }

  /** The first Gregorian day, 1873-01-01, in days since 1972-01-01. */
  static get EPOCH_1873(): number {
    return years.EPOCH_1873;
  }
  static get CALSYS(): InstanceType<typeof JapaneseCalendar.Transformer> {
    return system;
  }
  static get ERA(): typeof Nengo.Element.SINGLETON {
    return Nengo.Element.SINGLETON;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return japaneseChronology().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): EastAsianME {
    return japaneseChronology().MONTH_OF_YEAR;
  }
  /** The position of the month in its year, where a leap month counts too. */
  static get MONTH_AS_ORDINAL(): StdIntegerDateElement {
    return japaneseChronology().MONTH_AS_ORDINAL;
  }
  /** The imperial year, counted from 660 BCE. */
  static get KOKI_YEAR(): StdIntegerDateElement {
    return japaneseChronology().KOKI_YEAR;
  }

  /**
   * An era begins and ends in the middle of a year. If the day lies outside the given era, `STRICT` throws,
   * `SMART` uses the era in effect on that day, and `LAX` keeps the given one.
   */
  static of(
    nengo: Nengo,
    yearOfNengo: number,
    month: EastAsianMonth,
    dayOfMonth: number,
    leniency: Leniency = Leniency.SMART,
  ): JapaneseCalendar {
    checkFields(nengo, yearOfNengo, month, dayOfMonth);
    const year = relatedYearOf(nengo, yearOfNengo);
    const length = years.getLengthOfMonth(year, month);
    if (dayOfMonth > length) {
      // Only month 12 of 1872 gets here: the calendar reform ended it after two days, and the rest became January 1873.
      if (leniency.isStrict) throw new IllegalArgumentException('Last month of lunisolar calendar had only 2 days.');
      const day = dayOfMonth - length;
      return new JapaneseCalendar(Nengo.MEIJI, year + 1, day, EastAsianMonth.valueOf(1), day);
    }
    const dayOfYear = years.getDayOfYear(year, month, dayOfMonth);
    const utcDays = years.startOfYear(year) + dayOfYear - 1;
    system.check(utcDays);
    const era = leniency.isLax ? nengo : findBestNengo(isNorthern(nengo), year, utcDays);
    if (leniency.isStrict && era !== nengo) {
      throw new IllegalArgumentException(`Nengo should be: ${era}, but was: ${nengo}`);
    }
    return new JapaneseCalendar(era, year, dayOfYear, month, dayOfMonth);
  }

  /** A date from Meiji 6 (1873) on. */
  static ofGregorian(nengo: Nengo, yearOfNengo: number, month: number, dayOfMonth: number): JapaneseCalendar {
    if (!nengo.isModern || (nengo === Nengo.MEIJI && yearOfNengo < 6)) {
      throw new IllegalArgumentException('Cannot create modern calendar with lunisolar calendar year.');
    }
    return JapaneseCalendar.of(nengo, yearOfNengo, EastAsianMonth.valueOf(month), dayOfMonth);
  }

  static nowInSystemTime(): JapaneseCalendar {
    return SystemClock.inLocalView().now(JapaneseCalendar.axis());
  }

  static axis(): TimeAxis<JapaneseCalendar> {
    return japaneseChronology().axis;
  }

  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.ISO;
  }

  /** The year of the era, from 1. */
  get year(): number {
    return yearOfEra(this.era, this.relgregyear);
  }

  /** An alias of `relgregyear`, named as in the other lunisolar calendars. */
  get relatedGregorianYear(): number {
    return this.relgregyear;
  }

  /** Before 1873 a leap year is one with 13 months. */
  get isLeapYear(): boolean {
    const year = this.relgregyear;
    return years.isGregorian(year) ? isLeapYear(year) : years.monthOrder.count(year) > 12;
  }

  lengthOfMonth(): number {
    return years.getLengthOfMonth(this.relgregyear, this.month);
  }

  lengthOfYear(): number {
    return years.getLengthOfYear(this.relgregyear);
  }

  /** The same day with the era of the northern court, or this date if it lies outside the years 1332 to 1393. */
  tryWithNorthernCourt(): JapaneseCalendar {
    if (!isDividedYear(this.relgregyear)) return this;
    const era = findBestNengo(true, this.relgregyear, this.getDaysSinceEpochUTC());
    return new JapaneseCalendar(era, this.relgregyear, this.dayOfYear, this.month, this.dayOfMonth);
  }

  override getDaysSinceEpochUTC(): number {
    return years.startOfYear(this.relgregyear) + this.dayOfYear - 1;
  }

  override getChronology(): TimeAxis<JapaneseCalendar> {
    return JapaneseCalendar.axis();
  }

  /** Dates on the same day are ordered by era value. If those are equal too, the official era comes first. */
  override compareTo(other: JapaneseCalendar): number {
    return (
      super.compareTo(other) ||
      this.era.getValue() - other.era.getValue() ||
      Number(isNorthern(this.era)) - Number(isNorthern(other.era))
    );
  }

  override equals(other: unknown): boolean {
    return other instanceof JapaneseCalendar && other.era === this.era && this.isSimultaneous(other);
  }

  override hashCode(): number {
    return (17 * this.relgregyear + 31 * this.dayOfYear) | 0;
  }

  /** "Ansei-4(1857)-*5-01". Modern eras have no display name: "-36(2024)-05-01". */
  override toString(): string {
    const month = `${this.month}`.padStart(years.isGregorian(this.relgregyear) ? 2 : 1, '0');
    const day = String(this.dayOfMonth).padStart(2, '0');
    return `${this.era.getDisplayName(null)}-${this.year}(${this.relgregyear})-${month}-${day}`;
  }
}

const system = new JapaneseCalendar.Transformer();

/** Accepts days 3 to 30 of the last month of 1872, which the calendar reform removed. `of` handles them. */
function checkFields(nengo: Nengo, yearOfNengo: number, month: EastAsianMonth, day: number): void {
  const fail = (message: string): never => {
    throw new IllegalArgumentException(message);
  };
  if (!nengo || yearOfNengo < 1) fail(`Year of nengo smaller than 1: ${yearOfNengo}`);
  if (day < 1) fail(`Day of month smaller than 1: ${day}`);
  const year = relatedYearOf(nengo, yearOfNengo);
  if (!Number.isInteger(yearOfNengo) || (nengo !== Nengo.NEWEST && yearOfNengo > lastYearOf(nengo))) {
    fail(`Year of nengo out of range: ${nengo}/${yearOfNengo}`);
  }
  if (month.isLeap && years.isGregorian(year)) fail(`Lunisolar leap month not valid in modern times: ${month}`);
  if (!years.monthOrder.has(year, month)) fail(`Invalid leap month: ${month}`);
  if (!Number.isInteger(day) || day > years.plannedLengthAt(year, years.monthOrder.positionOf(year, month))) {
    fail(`Day of month out of range: ${day}`);
  }
}
