import { IllegalArgumentException } from '#core/errors.ts';
import { monthIn, yearIn } from '#core/gregorian.ts';
import { MathUtils } from '../base/MathUtils.ts';
import { dateOfUtcDay } from '../base/utcDays.ts';
import type { CalendarDate } from '../engine/CalendarDate.ts';
import { StdCalendarEra } from './internal/StdCalendarEra.ts';

const APRIL = 4;

/** An era of the Thai solar calendar. Its years are Gregorian years that begin in April or in January. */
export class ThaiSolarEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.ThaiSolarEra';
  /** Counts from April 1782. Its years always begin in April. */
  static readonly RATTANAKOSIN = new ThaiSolarEra('RATTANAKOSIN', 0, -1781, Number.POSITIVE_INFINITY);
  /** Its years begin in January from 2484 (1941) on, so 2483 has only the months April to December. */
  static readonly BUDDHIST = new ThaiSolarEra('BUDDHIST', 1, 543, 2484);

  private constructor(
    name: string,
    ordinal: number,
    /** The year of the era minus the ISO year in which it begins. */
    readonly offset: number,
    private readonly firstJanuaryYear: number,
  ) {
    super(name, ordinal);
  }

  override getValue(): number {
    return this.ordinal;
  }

  /** The year of this era in which a date of any calendar falls. */
  getYear(date: CalendarDate): number {
    const iso = dateOfUtcDay(date.getDaysSinceEpochUTC());
    const beginning = yearIn(iso) + this.offset;
    const year = monthIn(iso) < this.firstMonthOf(beginning) ? beginning - 1 : beginning;
    if (year < 1) throw new IllegalArgumentException(`Out of range: ${date}`);
    return year;
  }

  /** The ISO year in which a month of a year of this era lies. */
  toIsoYear(thaiYear: number, month: number): number {
    if (!Number.isInteger(thaiYear) || thaiYear < 1) throw new IllegalArgumentException(`Out of bounds: ${thaiYear}`);
    if (this.skips(thaiYear, month)) {
      throw new IllegalArgumentException(`Buddhist year ${thaiYear} does not know month: ${month}`);
    }
    return MathUtils.safeAdd(thaiYear, (month < this.firstMonthOf(thaiYear) ? 1 : 0) - this.offset);
  }

  /** The number of the month with which the year begins: 4 or 1. */
  firstMonthOf(thaiYear: number): number {
    return thaiYear < this.firstJanuaryYear ? APRIL : 1;
  }

  /** Whether the month is January to March of 2483, which were dropped when New Year moved to January. */
  skips(thaiYear: number, month: number): boolean {
    return thaiYear === this.firstJanuaryYear - 1 && month >= 1 && month < APRIL;
  }
}
