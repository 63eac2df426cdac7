import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import { dateOfUtcDay, utcDayOf } from '../../../base/utcDays.ts';
import { MEAN_SYNODIC_MONTH, nearestLunation, newMoonPosixTime } from '../../astro/internal/moonPhases.ts';
import { seasonPosixTime } from '../../astro/internal/seasons.ts';
import { solarLongitude } from '../../astro/internal/solarLongitude.ts';
import {
  checkJulianDay,
  JULIAN_DAY_OF_1972,
  jdeOfPosixTime,
  POSIX_TIME_OF_1972,
  SECONDS_PER_DAY,
} from '../../astro/internal/timeScales.ts';
import { memoize } from './memoize.ts';

/** In days. */
export const MEAN_TROPICAL_YEAR = 365.242189;

/** The caches have room for the whole range of the calendars, 1645 to 3000. */
const CACHED_YEARS = 1500;
const CACHED_MONTHS = 13 * CACHED_YEARS;

/** These caches hold POSIX seconds, which don't depend on the UTC offset, so all countries share them. */
const newMoon = memoize(CACHED_MONTHS, newMoonPosixTime);
const decemberSolstice = memoize(CACHED_YEARS, (year) => seasonPosixTime(year, 12));

export interface LunisolarDay {
  /** The related Gregorian year. */
  readonly year: number;
  readonly month: number;
  readonly isLeap: boolean;
  readonly dayOfMonth: number;
}

/**
 * The rules of the Chinese calendar, on local days counted from 1972-01-01. A month starts on the day of a new moon.
 * The December solstice falls in month 11. When a sui, the span from one such month to the next, has 13 months, the
 * first of them in which no major solar term starts is a leap month.
 *
 * A new moon or solstice is dated with the UTC offset of the day on which the search starts, not of its own day.
 */
export class Lunisolar {
  /** The major term, 1 to 12, in effect at the start of the day. Term 11 starts at 270°, the December solstice. */
  readonly majorTerm: (day: number) => number;

  /** Keyed by the day of a December solstice: the next month's first day, and the months from there to month 11. */
  private readonly afterSolstice = memoize(CACHED_YEARS, (solstice) => this.nextMonth(solstice));
  private readonly monthsToMonth11 = memoize(CACHED_YEARS, (solstice) =>
    lunations(this.afterSolstice(solstice), this.newMoonBefore(this.solsticeOnOrBefore(solstice + 370) + 1)),
  );

  /** `offsetOn` gives the country's offset from UTC on a day, in seconds with a fraction. */
  constructor(private readonly offsetOn: (day: number) => number) {
    this.majorTerm = memoize(CACHED_MONTHS, (day) => {
      const longitude = solarLongitude(jdeOfPosixTime(midnight(day, offsetOn(day))));
      return ((Math.floor(longitude / 30) + 1) % 12) + 1;
    });
  }

  dateOf(day: number): LunisolarDay {
    const start = this.newMoonBefore(day + 1);
    const solstice = this.solsticeOnOrBefore(day);
    const afterMonth11 = this.afterSolstice(solstice);
    const leapStart = this.leapMonthUpTo(start, solstice);
    // `count` is -1 in month 11, 0 in month 12, and the month number from New Year on.
    const count = lunations(afterMonth11, start) - (leapStart === null ? 0 : 1);
    const solsticeYear = yearIn(dateOfUtcDay(solstice));
    return {
      year: count > 0 ? solsticeYear + 1 : solsticeYear,
      month: count > 0 ? count : count + 12,
      isLeap: leapStart === start,
      dayOfMonth: day - start + 1,
    };
  }

  /** The first day of the year that starts in the given Gregorian year. */
  newYear(year: number): number {
    const solstice = this.solsticeOnOrBefore(utcDayOf(year, 8, 15));
    const second = this.nextMonth(this.afterSolstice(solstice));
    return this.leapMonthUpTo(second, solstice) === null ? second : this.nextMonth(second);
  }

  /** The first day of the month at a position from 1 to 13, where a leap month counts like any other. */
  monthStart(year: number, position: number): number {
    return this.newMoonOnOrAfter(this.newYear(year) + (position - 1) * 29);
  }

  /** The first day of the month after the one that contains the day. */
  nextMonth(day: number): number {
    return this.newMoonOnOrAfter(day + 1);
  }

  newMoonOnOrAfter(day: number): number {
    const offset = this.wholeOffsetOn(day);
    return localDay(newMoon(lunationBefore(midnight(day, offset)) + 1), offset);
  }

  /** Whether no major term starts in the month with this first day. */
  hasNoMajorTerm(monthStart: number): boolean {
    return this.majorTerm(monthStart) === this.majorTerm(this.nextMonth(monthStart));
  }

  private newMoonBefore(day: number): number {
    const offset = this.wholeOffsetOn(day);
    return localDay(newMoon(lunationBefore(midnight(day, offset))), offset);
  }

  private solsticeOnOrBefore(day: number): number {
    const date = dateOfUtcDay(day);
    const year = monthIn(date) === 12 && dayIn(date) >= 16 ? yearIn(date) : yearIn(date) - 1;
    const offset = this.wholeOffsetOn(day);
    const solstice = localDay(decemberSolstice(year), offset);
    return solstice <= day ? solstice : localDay(decemberSolstice(year - 1), offset);
  }

  /** The first day of the leap month in the sui after the solstice; null if it has none that starts by `lastDay`. */
  private leapMonthUpTo(lastDay: number, solstice: number): number | null {
    if (this.monthsToMonth11(solstice) !== 12) return null;
    for (let start = this.afterSolstice(solstice); start <= lastDay; start = this.nextMonth(start)) {
      if (this.hasNoMajorTerm(start)) return start;
    }
    return null;
  }

  /** New moons are whole seconds, so dropping the fraction keeps their day and avoids rounding errors. */
  private wholeOffsetOn(day: number): number {
    return Math.floor(this.offsetOn(day));
  }
}

/**
 * The POSIX time at which a local day starts. Every search calls this first, so it also checks the supported range. New
 * moons are not range-checked, because the one after a valid day may be just outside the range.
 */
function midnight(day: number, offset: number): number {
  checkJulianDay(day + JULIAN_DAY_OF_1972);
  return day * SECONDS_PER_DAY + POSIX_TIME_OF_1972 - offset;
}

function localDay(posixTime: number, offset: number): number {
  return Math.floor((posixTime - POSIX_TIME_OF_1972 + offset) / SECONDS_PER_DAY);
}

/** The last lunation that began before the instant. */
function lunationBefore(posixTime: number): number {
  const nearest = nearestLunation(posixTime);
  return newMoon(nearest) < posixTime ? nearest : nearest - 1;
}

/** The number of months between two month starts. */
function lunations(from: number, to: number): number {
  return Math.round((to - from) / MEAN_SYNODIC_MONTH);
}
