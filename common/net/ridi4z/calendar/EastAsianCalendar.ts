import { CyclicYear } from './CyclicYear.ts';
import type { EastAsianCS } from './EastAsianCS.ts';
import { EastAsianCY } from './EastAsianCY.ts';
import { EastAsianME } from './EastAsianME.ts';
import type { EastAsianMonth } from './EastAsianMonth.ts';
import { EastAsianST } from './EastAsianST.ts';
import { registeredElement } from './internal/dateMembers.ts';
import { cycleOf, yearOfCycleOf } from './internal/eastAsian/cycles.ts';
import { StdCalendarDate } from './internal/StdCalendarDate.ts';
import type { SolarTerm } from './SolarTerm.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

/** A date of the Chinese, Korean or Vietnamese lunisolar calendar. */
export abstract class EastAsianCalendar<T extends EastAsianCalendar<T>> extends StdCalendarDate<T> {
  protected constructor(
    /** The Gregorian year in which the date's year starts. */
    readonly relatedGregorianYear: number,
    readonly month: EastAsianMonth,
    readonly dayOfMonth: number,
    private readonly utcDays: number,
  ) {
    super();
  }

  static get CYCLE(): StdIntegerDateElement {
    return registeredElement(this, 'CYCLE');
  }
  static get YEAR_OF_CYCLE(): EastAsianCY {
    return EastAsianCY.SINGLETON;
  }
  static get SOLAR_TERM(): EastAsianST {
    return EastAsianST.SINGLETON;
  }
  static get MONTH_OF_YEAR(): EastAsianME {
    return EastAsianME.SINGLETON_EA;
  }
  /** The position of the month in its year, up to 13 in a year with a leap month. */
  static get MONTH_AS_ORDINAL(): StdIntegerDateElement {
    return registeredElement(this, 'MONTH_AS_ORDINAL');
  }

  abstract getCalendarSystem(): EastAsianCS<T>;

  /** The sexagesimal cycle: 78 from 1984 to 2043. */
  get cycle(): number {
    return cycleOf(this.relatedGregorianYear);
  }

  get year(): CyclicYear {
    return CyclicYear.of(yearOfCycleOf(this.relatedGregorianYear));
  }

  /** The number of the leap month in the date's year, or 0 if it has none. */
  get leapMonth(): number {
    return this.getCalendarSystem().getLeapMonth(this.cycle, this.year.number);
  }

  get isLeapYear(): boolean {
    return this.leapMonth > 0;
  }

  get dayOfYear(): number {
    return this.utcDays - this.newYear(0) + 1;
  }

  /** The solar term in effect at the end of the day. */
  get solarTerm(): SolarTerm {
    return this.get(EastAsianST.SINGLETON);
  }

  lengthOfMonth(): number {
    return this.dayOfMonth + this.getCalendarSystem().newMoonOnOrAfter(this.utcDays + 1) - this.utcDays - 1;
  }

  lengthOfYear(): number {
    return this.newYear(1) - this.newYear(0);
  }

  override getDaysSinceEpochUTC(): number {
    return this.utcDays;
  }

  /** "[gui-mao(2023)-*2-01]" */
  override toString(): string {
    const day = String(this.dayOfMonth).padStart(2, '0');
    return `[${this.year.getDisplayName('')}(${this.relatedGregorianYear})-${this.month}-${day}]`;
  }

  private newYear(yearsLater: number): number {
    const year = this.relatedGregorianYear + yearsLater;
    return this.getCalendarSystem().newYear(cycleOf(year), yearOfCycleOf(year));
  }
}
