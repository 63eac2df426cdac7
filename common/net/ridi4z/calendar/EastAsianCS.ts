import { IllegalArgumentException } from '#core/errors.ts';
import { isWithin, wholeNumber } from '../base/longs.ts';
import { utcDayOf } from '../base/utcDays.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { CalendarSystem } from '../engine/CalendarSystem.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import type { Moment } from '../Moment.ts';
import { PlainDate } from '../PlainDate.ts';
import type { ZonalOffset } from '../tz/ZonalOffset.ts';
import { MEAN_SYNODIC_MONTH } from './astro/internal/moonPhases.ts';
import type { EastAsianCalendar } from './EastAsianCalendar.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';
import type { LeapMonthTable } from './internal/data/leapMonths.ts';
import { cycleOf, EPOCH_YEAR, relatedYear, yearOfCycleOf } from './internal/eastAsian/cycles.ts';
import { type LeapMonthOrder, TableMonthOrder } from './internal/eastAsian/LeapMonthOrder.ts';
import { Lunisolar, MEAN_TROPICAL_YEAR } from './internal/eastAsian/Lunisolar.ts';

/** The last year of all three calendars. */
const MAX_YEAR = 2999;

/** The country-specific parameters of a lunisolar calendar. */
export interface EastAsianCountry<D> {
  /** The calendar starts with the first year of this table. */
  readonly leapMonths: LeapMonthTable;
  /** The UTC offset used to date new moons and solar terms, until the first of `offsetChanges`. */
  readonly firstOffset: ZonalOffset;
  /** The later offsets in ascending order, each with its first day. */
  readonly offsetChanges: readonly (readonly [utcDays: number, offset: ZonalOffset])[];
  readonly eras: readonly CalendarEra[];
  /** Makes a date without validating it. */
  create(relatedGregorianYear: number, month: EastAsianMonth, dayOfMonth: number, utcDays: number): D;
}

/**
 * The calendar system of the Chinese, Korean and Vietnamese calendars. Day numbers are converted to dates
 * astronomically. Validation and month arithmetic use the country's leap-month table, which matches the astronomy
 * throughout the supported range.
 */
export class EastAsianCS<D extends EastAsianCalendar<D>> extends CalendarSystem<D> {
  /** The first day of the Chinese and Korean calendars. Like all days here, it counts from 1972-01-01. */
  static readonly CALENDAR_REFORM_1645 = utcDayOf(1645, 1, 28);
  /** The last day of all three calendars. */
  static readonly MAX_LIMIT = utcDayOf(3000, 1, 27);
  /** The first day of year 1 of cycle 1. */
  static readonly EPOCH_CHINESE = utcDayOf(EPOCH_YEAR, 2, 15);
  /** In days. */
  static readonly MEAN_SYNODIC_MONTH = MEAN_SYNODIC_MONTH;
  /** In days. */
  static readonly MEAN_TROPICAL_YEAR = MEAN_TROPICAL_YEAR;

  /** The first and the last related Gregorian year. */
  readonly minYear: number;
  readonly maxYear = MAX_YEAR;
  readonly monthOrder: LeapMonthOrder;
  private readonly lunisolar: Lunisolar;
  private readonly minDay: number;

  constructor(private readonly country: EastAsianCountry<D>) {
    super();
    this.minYear = country.leapMonths.firstYear;
    this.monthOrder = new TableMonthOrder(country.leapMonths);
    this.lunisolar = new Lunisolar((day) => {
      const { integralAmount, fractionalAmount } = this.getOffset(day);
      return integralAmount + fractionalAmount / 1e9;
    });
    this.minDay = this.lunisolar.newYear(this.minYear);
  }

  /** Also converts days outside the calendar's range, as long as the astronomical functions support them. */
  toDate(utcDays: number): D {
    const day = Number(wholeNumber(utcDays));
    const { year, month, isLeap, dayOfMonth } = this.lunisolar.dateOf(day);
    const ordinary = EastAsianMonth.valueOf(month);
    return this.country.create(year, isLeap ? ordinary.withLeap() : ordinary, dayOfMonth, day);
  }

  /** Throws for a date outside the calendar's range, which adding days can produce. */
  toUtcDays(date: D): number {
    const day = date.getDaysSinceEpochUTC();
    if (day >= this.minDay && day <= EastAsianCS.MAX_LIMIT) return day;
    throw invalidDate(date.cycle, date.year.number, date.month, date.dayOfMonth);
  }

  override transform(utcDays: number): D;
  override transform(date: D): number;
  /** Converts a date's fields to days since 1972-01-01. Throws if there is no such date. */
  override transform(cycle: number, yearOfCycle: number, month: EastAsianMonth, dayOfMonth: number): number;
  override transform(...args: [number | D] | [number, number, EastAsianMonth, number]): D | number {
    return args.length === 1 ? super.transform(args[0] as number) : this.of(...args).getDaysSinceEpochUTC();
  }

  /** The date with these fields. Throws if there is none. */
  of(cycle: number, yearOfCycle: number, month: EastAsianMonth, dayOfMonth: number): D {
    if (!this.isValid(cycle, yearOfCycle, month, dayOfMonth)) throw invalidDate(cycle, yearOfCycle, month, dayOfMonth);
    const year = relatedYear(cycle, yearOfCycle);
    return this.country.create(year, month, dayOfMonth, this.firstDayOfMonth(year, month) + dayOfMonth - 1);
  }

  /** Like `of`, but takes a related Gregorian year and clamps day 30 to the length of the month. */
  ofClamped(year: number, month: EastAsianMonth, dayOfMonth: number): D {
    if (dayOfMonth < 30) return this.of(cycleOf(year), yearOfCycleOf(year), month, dayOfMonth);
    const first = this.ofClamped(year, month, 1);
    const length = first.lengthOfMonth();
    return this.country.create(year, month, length, first.getDaysSinceEpochUTC() + length - 1);
  }

  isValid(cycle: number, yearOfCycle: number, month: EastAsianMonth | null, dayOfMonth: number): boolean {
    const year = relatedYear(cycle, yearOfCycle);
    const isYear = Number.isInteger(cycle) && isWithin(yearOfCycle, 1, 60) && isWithin(year, this.minYear, MAX_YEAR);
    if (!isYear || !month || !this.monthOrder.has(year, month) || !isWithin(dayOfMonth, 1, 30)) return false;
    if (dayOfMonth < 30) return true;
    const first = this.firstDayOfMonth(year, month);
    return this.lunisolar.nextMonth(first) - first === 30;
  }

  getMinimumSinceUTC(): number {
    return this.minDay;
  }

  getMaximumSinceUTC(): number {
    return EastAsianCS.MAX_LIMIT;
  }

  override getEras(): readonly CalendarEra[] {
    return this.country.eras;
  }

  /** The number of the year's leap month, or 0 if it has none. */
  getLeapMonth(cycle: number, yearOfCycle: number): number {
    return this.monthOrder.leapMonth(relatedYear(cycle, yearOfCycle));
  }

  /** The country's offset from UTC on a day. */
  getOffset(utcDays: number): ZonalOffset {
    const { firstOffset, offsetChanges } = this.country;
    return offsetChanges.findLast(([from]) => utcDays >= from)?.[1] ?? firstOffset;
  }

  /** The instant at which a day starts in the country. */
  midnight(utcDays: number): Moment {
    return PlainDate.of(utcDays, EpochDays.UTC).atStartOfDay().at(this.getOffset(utcDays));
  }

  /** The first day of a year. */
  newYear(cycle: number, yearOfCycle: number): number {
    return this.lunisolar.newYear(relatedYear(cycle, yearOfCycle));
  }

  newMoonOnOrAfter(utcDays: number): number {
    return this.lunisolar.newMoonOnOrAfter(utcDays);
  }

  /** The index, 1 to 12, of the major solar term in effect at the start of the day. */
  getMajorSolarTerm(utcDays: number): number {
    return this.lunisolar.majorTerm(utcDays);
  }

  /** Whether no major term starts in the month with this first day. */
  hasNoMajorSolarTerm(utcDays: number): boolean {
    return this.lunisolar.hasNoMajorTerm(utcDays);
  }

  private firstDayOfMonth(year: number, month: EastAsianMonth): number {
    return this.lunisolar.monthStart(year, this.monthOrder.positionOf(year, month));
  }
}

function invalidDate(cycle: number, yearOfCycle: number, month: EastAsianMonth | null, dayOfMonth: number): Error {
  return new IllegalArgumentException(
    `Invalid date.cycle:${cycle}, yearOfCycle:${yearOfCycle}, month:${month?.number ?? null}, dayOfMonth:${dayOfMonth}`,
  );
}
