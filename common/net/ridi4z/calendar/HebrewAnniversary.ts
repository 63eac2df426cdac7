import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarDate } from '../engine/CalendarDate.ts';
import { CalendarDays } from '../engine/CalendarDays.ts';
import { ChronoFunction } from '../engine/ChronoFunction.ts';
import { PlainDate } from '../PlainDate.ts';
import { HebrewCalendar } from './HebrewCalendar.ts';
import { HebrewMonth } from './HebrewMonth.ts';

/**
 * The yearly recurrence of an event in the Hebrew calendar. The two kinds differ only for dates that some years lack:
 * the 30th of Heshvan and of Kislev, and the two Adars.
 */
export class HebrewAnniversary extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.HebrewAnniversary';
  static readonly BIRTHDAY = new HebrewAnniversary('BIRTHDAY', 0, birthday);
  /** The anniversary of a death. */
  static readonly YAHRZEIT = new HebrewAnniversary('YAHRZEIT', 1, yahrzeit);

  private constructor(
    name: string,
    ordinal: number,
    private readonly recurrence: (event: HebrewCalendar, year: number) => HebrewCalendar,
  ) {
    super(name, ordinal);
  }

  static convert(date: CalendarDate): HebrewCalendar {
    return date instanceof HebrewCalendar ? date : date.transform(HebrewCalendar);
  }

  /** Finds the anniversary of an event, given in any calendar, in a Hebrew year. */
  inHebrewYear(hyear: number): ChronoFunction<CalendarDate, HebrewCalendar> {
    return new ChronoFunction((event) => this.recurrence(HebrewAnniversary.convert(event), hyear));
  }

  /** Finds the anniversaries of an event in a Gregorian year: none, one or two, in ascending order. */
  inGregorianYear(gyear: number): ChronoFunction<CalendarDate, PlainDate[]> {
    return new ChronoFunction((date) => {
      const event = HebrewAnniversary.convert(date);
      const { year } = PlainDate.of(gyear, 1, 1).transform(HebrewCalendar);
      return [year, year + 1]
        .map((hyear) => this.recurrence(event, hyear).transform(PlainDate))
        .filter((anniversary) => anniversary.getYear() === gyear);
    });
  }
}

/** Creates a date. Day 30 of a 29-day month overflows to the first of the next month. */
function dayOrNext(year: number, month: HebrewMonth, day: number): HebrewCalendar {
  if (day < 30) return HebrewCalendar.of(year, month, day);
  return HebrewCalendar.of(year, month, 1).plus(CalendarDays.of(day - 1));
}

function birthday({ month, dayOfMonth }: HebrewCalendar, year: number): HebrewCalendar {
  const isAdar = month === HebrewMonth.ADAR_I || month === HebrewMonth.ADAR_II;
  return dayOrNext(year, isAdar && !HebrewCalendar.isLeapYear(year) ? HebrewMonth.ADAR_II : month, dayOfMonth);
}

function yahrzeit(death: HebrewCalendar, year: number): HebrewCalendar {
  const { HESHVAN, KISLEV, SHEVAT, ADAR_I, ADAR_II } = HebrewMonth;
  const { month, dayOfMonth } = death;
  // If the year after the death has no 30th in this month, every anniversary is on the month's last day.
  const variesInLength = month === HESHVAN || month === KISLEV;
  if (variesInLength && dayOfMonth === 30 && HebrewCalendar.lengthOfMonth(death.year + 1, month) === 29) {
    return HebrewCalendar.of(year, HebrewMonth.valueOf(month.value + 1), 1).minus(CalendarDays.ONE);
  }
  if (month === ADAR_II && death.isLeapYear) return HebrewCalendar.of(year, ADAR_II, dayOfMonth);
  const leapYear = HebrewCalendar.isLeapYear(year);
  if (month === ADAR_I && dayOfMonth === 30 && !leapYear) return HebrewCalendar.of(year, SHEVAT, 30);
  // A death in Adar I, or in the Adar of a standard year, is observed in Adar I in leap years and otherwise in Adar.
  return dayOrNext(year, HebrewMonth.valueOfBiblical(month.getBiblicalValue(false), leapYear), dayOfMonth);
}
