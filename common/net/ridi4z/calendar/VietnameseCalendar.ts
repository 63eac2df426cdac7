/*
 * Supplies the Vietnamese settings for the shared East Asian calendar code: a table of leap months
 * and the offsets from UTC that applied in different periods. The calendar system is made from
 * these, and the time axis is made from the system. Both are held in `once` wrappers, and the
 * static and instance methods go through them, so dates, validation and the axis work with the
 * same system.
 */
import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { SystemClock } from '../SystemClock.ts';
import { OffsetSign } from '../tz/OffsetSign.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { EastAsianCalendar } from './EastAsianCalendar.ts';
import { EastAsianCS } from './EastAsianCS.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';
import { EastAsianYear } from './EastAsianYear.ts';
import { VIETNAMESE_LEAP_MONTHS } from './internal/data/leapMonths.ts';
import { eastAsianAxis } from './internal/eastAsian/axis.ts';
import { cyclicFields, type DateFields } from './internal/eastAsian/dateFields.ts';
import { unitEnumeration } from './internal/eastAsian/units.ts';

/** A date of the Vietnamese lunisolar calendar, from 1813-02-01 to 3000-01-27. It has no eras. */
export class VietnameseCalendar extends EastAsianCalendar<VietnameseCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.VietnameseCalendar';
  static readonly Unit = unitEnumeration('net.ridi4z.calendar.VietnameseCalendar.Unit');

  /**
   * The offset decides on which local day an astronomical event falls, so it affects the dates. An
   * event at 16:30 UTC is at 00:30 on the next day with 8 hours, but at 23:30 on the same day with
   * 7. The longitudes stand for local mean time at 4 minutes per degree: 116°25' is 7:45:40 ahead
   * of UTC, and 107°35' is 7:10:20. The changes are listed in ascending order of their days.
   */
  private static readonly system = once(
    () =>
      new EastAsianCS<VietnameseCalendar>({
        leapMonths: VIETNAMESE_LEAP_MONTHS,
        firstOffset: ZonalOffset.atLongitude(OffsetSign.AHEAD_OF_UTC, 116, 25, 0), // Beijing
        offsetChanges: [
          [utcDayOf(1841, 1, 1), ZonalOffset.atLongitude(OffsetSign.AHEAD_OF_UTC, 107, 35, 0)], // Huế
          [utcDayOf(1954, 7, 1), ZonalOffset.ofHours(OffsetSign.AHEAD_OF_UTC, 8)],
          [utcDayOf(1968, 1, 1), ZonalOffset.ofHours(OffsetSign.AHEAD_OF_UTC, 7)],
        ],
        eras: [],
        create: (year, month, day, utcDays) => new VietnameseCalendar(year, month, day, utcDays),
      }),
  );

  /**
   * Kept behind a function because it needs both the finished class and its system.
   */
  private static readonly chronology = once(() => eastAsianAxis(VietnameseCalendar, VietnameseCalendar.system()));

  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of('vi_VN');
  }

  static of(...fields: DateFields): VietnameseCalendar {
    return VietnameseCalendar.system().of(...cyclicFields(fields));
  }

  /** Tết, the first day of the year that starts in the given Gregorian year. */
  static ofTet(gregorianYear: number): VietnameseCalendar {
    return VietnameseCalendar.of(EastAsianYear.forGregorian(gregorianYear), EastAsianMonth.valueOf(1), 1);
  }

  static isValid(year: EastAsianYear, month: EastAsianMonth | null, dayOfMonth: number): boolean {
    return VietnameseCalendar.system().isValid(...cyclicFields([year, month, dayOfMonth]));
  }

  static nowInSystemTime(): VietnameseCalendar {
    return SystemClock.inLocalView().now(VietnameseCalendar.axis());
  }

  static axis(): TimeAxis<VietnameseCalendar> {
    return VietnameseCalendar.chronology();
  }

  override getChronology(): TimeAxis<VietnameseCalendar> {
    return VietnameseCalendar.axis();
  }

  override getCalendarSystem(): EastAsianCS<VietnameseCalendar> {
    return VietnameseCalendar.system();
  }
}
