import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { isWithin, wholeNumber } from '../base/longs.ts';
import type { AttributeKey } from '../engine/AttributeKey.ts';
import { Attributes } from '../format/Attributes.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';
import { AstronomicalSeason } from './astro/AstronomicalSeason.ts';
import { SolarTime } from './astro/SolarTime.ts';
import {
  birashkNewYear,
  borkowskiNewYear,
  daysBeforeMonth,
  daysInMonth,
  FIRST_DAY,
  khayyamNewYear,
  LAST_DAY,
  MAX_YEAR,
  persianDateOf,
  TO_GREGORIAN,
} from './internal/persian/persianArithmetic.ts';
import { PersianCalendar } from './PersianCalendar.ts';

/** Apparent solar time is known up to the Gregorian year 3000, whose equinox is on this day, 3000-03-20. */
const LAST_ASTRONOMICAL_DAY = 375_548;
const MAX_ASTRONOMICAL_YEAR = 2378;

const stdOffset = once(() => ZonalOffset.ofTotalSeconds(12_600));
const attribute = once(() => Attributes.createKey<PersianAlgorithm>('PERSIAN_ALGORITHM', PersianAlgorithm));

/**
 * The algorithms that determine the first day of a Persian year. `PersianCalendar` always uses `BORKOWSKI`; the others
 * are for `PersianCalendar.getDate` and the format attribute. Only `ASTRONOMICAL` uses the offset.
 */
export class PersianAlgorithm extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.PersianAlgorithm';
  /** 33-year cycles that restart in certain years, so that they follow the equinox at Tehran. */
  static readonly BORKOWSKI = new PersianAlgorithm('BORKOWSKI', 0, borkowskiNewYear);
  /** A fixed 33-year cycle. It agrees with `BORKOWSKI` from 1178 to 1634. */
  static readonly KHAYYAM = new PersianAlgorithm('KHAYYAM', 1, khayyamNewYear);
  /** A cycle of 2820 years. It departs from the official calendar in years such as 1404. */
  static readonly BIRASHK = new PersianAlgorithm('BIRASHK', 2, birashkNewYear);
  /** The day of the March equinox, or the next day if the equinox is not before apparent noon at the offset. */
  static readonly ASTRONOMICAL = new PersianAlgorithm(
    'ASTRONOMICAL',
    3,
    astronomicalNewYear,
    MAX_ASTRONOMICAL_YEAR,
    LAST_ASTRONOMICAL_DAY,
  );

  private constructor(
    name: string,
    ordinal: number,
    /** 1 Farvardin of a year, in days since 1972-01-01. */
    private readonly newYear: (year: number, offset: ZonalOffset) => number,
    private readonly maxYear = MAX_YEAR,
    private readonly lastDay = LAST_DAY,
  ) {
    super(name, ordinal);
  }

  /** +03:30, Iran's standard time, whose meridian is 52.5° east. */
  static get STD_OFFSET(): ZonalOffset {
    return stdOffset();
  }

  /** The format attribute that selects an algorithm for parsing and printing. */
  static attribute(): AttributeKey<PersianAlgorithm> {
    return attribute();
  }

  getMaxPersianYear(): number {
    return this.maxYear;
  }

  isLeapYear(persianYear: number, offset = stdOffset()): boolean {
    if (!isWithin(persianYear, 1, this.maxYear)) throw new IllegalArgumentException(`Out of range: ${persianYear}`);
    return this.newYear(persianYear + 1, offset) - this.newYear(persianYear, offset) === 366;
  }

  isValid(year: number, month: number, day: number, offset = stdOffset()): boolean {
    if (!isWithin(year, 1, this.maxYear) || !isWithin(month, 1, 12) || !isWithin(day, 1, 31)) return false;
    return day <= daysInMonth(month, () => this.isLeapYear(year, offset));
  }

  /** Converts days since 1972-01-01 to this algorithm's year, month and day. */
  transform(utcDays: number, offset?: ZonalOffset): PersianCalendar;
  /** Converts a year, month and day of this algorithm to days since 1972-01-01. */
  transform(date: PersianCalendar, offset?: ZonalOffset): number;
  transform(from: number | PersianCalendar, offset = stdOffset()): PersianCalendar | number {
    if (typeof from === 'number') return this.toDate(Number(wholeNumber(from)), offset);
    return this.newYear(from.year, offset) + daysBeforeMonth(from.monthNumber) + from.dayOfMonth - 1;
  }

  private toDate(utcDays: number, offset: ZonalOffset): PersianCalendar {
    // `PersianCalendar.of` validates by the default algorithm, so it would reject some dates of the others.
    const isDefault = this === PersianAlgorithm.BORKOWSKI;
    if (!isDefault && !isWithin(utcDays, FIRST_DAY, this.lastDay)) {
      throw new IllegalArgumentException(`Out of range: ${utcDays}`);
    }
    const date = persianDateOf(utcDays, (year) => this.newYear(year, offset));
    const create = isDefault ? PersianCalendar.of : PersianCalendar.unchecked;
    return create(yearIn(date), monthIn(date), dayIn(date));
  }
}

function astronomicalNewYear(year: number, offset: ZonalOffset): number {
  const sundial = SolarTime.apparentAt(required(offset, 'Missing timezone offset.'));
  const equinox = AstronomicalSeason.VERNAL_EQUINOX.inYear(year + TO_GREGORIAN).get(sundial);
  return equinox.calendarDate.getDaysSinceEpochUTC() + (equinox.getHour() >= 12 ? 1 : 0);
}
