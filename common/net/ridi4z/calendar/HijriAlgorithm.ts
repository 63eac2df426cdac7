import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import type { VariantSource } from '../engine/VariantSource.ts';
import type { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { HijriAdjustment } from './HijriAdjustment.ts';
import { HijriCalendar } from './HijriCalendar.ts';
import { HijriSystem } from './internal/hijri/HijriSystem.ts';
import { lastIndexAtMost } from './internal/lastIndexAtMost.ts';

/** 1 Muharram 1, as days since 1972-01-01: Friday, 16 July 622 of the Julian calendar, or the Thursday before. */
const CIVIL = -492_878;
const ASTRO = -492_879;

/** The leap years within a cycle of 30 years. */
const EAST = [2, 5, 7, 10, 13, 15, 18, 21, 24, 26, 29];
const WEST = [2, 5, 7, 10, 13, 16, 18, 21, 24, 26, 29];
const FATIMID = [2, 5, 8, 10, 13, 16, 19, 21, 24, 27, 29];
const HABASH = [2, 5, 8, 11, 13, 16, 19, 21, 24, 27, 30];

const DAYS_IN_CYCLE = 10_631;
const MAX_YEAR = 1600;
/** From the epoch to 1600-12-29. Where 1600 is a leap year, its last day is a valid date but out of range. */
const DAYS_TO_LAST = 566_985;

/** The arithmetic variants of the Islamic calendar. They differ in their leap years and in their first day. */
export class HijriAlgorithm extends Enumeration implements VariantSource {
  static readonly typeName = 'net.ridi4z.calendar.HijriAlgorithm';
  static readonly EAST_ISLAMIC_CIVIL = new HijriAlgorithm('EAST_ISLAMIC_CIVIL', 0, 'islamic-eastc', EAST, CIVIL);
  static readonly EAST_ISLAMIC_ASTRO = new HijriAlgorithm('EAST_ISLAMIC_ASTRO', 1, 'islamic-easta', EAST, ASTRO);
  static readonly WEST_ISLAMIC_CIVIL = new HijriAlgorithm('WEST_ISLAMIC_CIVIL', 2, 'islamic-civil', WEST, CIVIL);
  static readonly WEST_ISLAMIC_ASTRO = new HijriAlgorithm('WEST_ISLAMIC_ASTRO', 3, 'islamic-tbla', WEST, ASTRO);
  static readonly FATIMID_CIVIL = new HijriAlgorithm('FATIMID_CIVIL', 4, 'islamic-fatimidc', FATIMID, CIVIL);
  static readonly FATIMID_ASTRO = new HijriAlgorithm('FATIMID_ASTRO', 5, 'islamic-fatimida', FATIMID, ASTRO);
  static readonly HABASH_AL_HASIB_CIVIL = new HijriAlgorithm(
    'HABASH_AL_HASIB_CIVIL',
    6,
    'islamic-habashalhasibc',
    HABASH,
    CIVIL,
  );
  static readonly HABASH_AL_HASIB_ASTRO = new HijriAlgorithm(
    'HABASH_AL_HASIB_ASTRO',
    7,
    'islamic-habashalhasiba',
    HABASH,
    ASTRO,
  );

  private readonly unadjusted = once(() => new Transformer(this.variant, this.leapYears, this.epoch));

  private constructor(
    name: string,
    ordinal: number,
    private readonly variant: string,
    private readonly leapYears: readonly number[],
    private readonly epoch: number,
  ) {
    super(name, ordinal);
  }

  static get Transformer(): typeof Transformer {
    return Transformer;
  }

  getVariant(): string {
    return this.variant;
  }

  /** `HijriCalendar` registers only the unadjusted systems. Convert adjusted dates with the system returned here. */
  getCalendarSystem(adjustment: number): EraYearMonthDaySystem<HijriCalendar> {
    if (adjustment === 0) return this.unadjusted();
    return new Transformer(HijriAdjustment.of(this, adjustment).getVariant(), this.leapYears, this.epoch - adjustment);
  }
}

/** Months have alternately 30 and 29 days; a leap year adds a day to the twelfth. */
class Transformer extends HijriSystem {
  /** For each year of the 30-year cycle, the number of days from the start of the cycle. */
  private readonly yearStarts: readonly number[];

  constructor(
    variant: string,
    private readonly leapYears: readonly number[],
    private readonly epoch: number,
  ) {
    super(variant, 1, MAX_YEAR);
    this.yearStarts = Array.from({ length: 30 }, (_, past) => 354 * past + leapYears.filter((y) => y <= past).length);
  }

  create(year: number, month: number, day: number): HijriCalendar {
    return HijriCalendar.of(this.variant, year, month, day);
  }

  toDate(utcDays: number): HijriCalendar {
    const days = utcDays - this.epoch;
    if (!(days >= 0 && days <= DAYS_TO_LAST)) throw new IllegalArgumentException(`Out of supported range: ${utcDays}`);
    const pastYears = 30 * Math.floor(days / DAYS_IN_CYCLE) + lastIndexAtMost(this.yearStarts, days % DAYS_IN_CYCLE);
    const inYear = days - this.daysBeforeYear(pastYears + 1);
    const month = Math.min(Math.floor(inYear / 29.5) + 1, 12);
    return this.create(pastYears + 1, month, inYear - daysBeforeMonth(month) + 1);
  }

  toUtcDays(date: HijriCalendar): number {
    const { year, month, dayOfMonth } = date;
    if (year < 1 || year > MAX_YEAR || dayOfMonth < 1 || dayOfMonth > 30) {
      throw new IllegalArgumentException(`Out of supported range: ${date}`);
    }
    if (dayOfMonth > this.daysInMonth(year, month.value)) {
      throw new IllegalArgumentException(`Invalid day-of-month: ${date}`);
    }
    return this.epoch + this.daysBeforeYear(year) + daysBeforeMonth(month.value) + dayOfMonth - 1;
  }

  getMinimumSinceUTC(): number {
    return this.epoch;
  }

  getMaximumSinceUTC(): number {
    return this.epoch + DAYS_TO_LAST;
  }

  protected daysInMonth(year: number, month: number): number {
    return month % 2 === 1 || (month === 12 && this.daysInYear(year) === 355) ? 30 : 29;
  }

  protected daysInYear(year: number): number {
    return this.leapYears.includes(((year - 1) % 30) + 1) ? 355 : 354;
  }

  protected override monthRangeMessage(year: number, month: number): string {
    return `Out of bounds: ${year}/${month}`;
  }

  private daysBeforeYear(year: number): number {
    return Math.floor((year - 1) / 30) * DAYS_IN_CYCLE + (this.yearStarts[(year - 1) % 30] as number);
  }
}

function daysBeforeMonth(month: number): number {
  return Math.ceil(29.5 * (month - 1));
}
