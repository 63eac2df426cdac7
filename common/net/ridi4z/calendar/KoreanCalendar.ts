/*
 * Implements Korean lunisolar dates by configuring the shared East Asian calendar code with Korean
 * leap months, time offsets and the Dangi era. Two lazily built objects carry the work: the
 * calendar system creates and validates dates, and the chronology builds on it to supply the time
 * axis. Factory methods go to the system, while reading the clock goes through the axis.
 */
import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
import { MISSING } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { SystemClock } from '../SystemClock.ts';
import { OffsetSign } from '../tz/OffsetSign.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { EastAsianCalendar } from './EastAsianCalendar.ts';
import { EastAsianCS } from './EastAsianCS.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';
import { EastAsianYear } from './EastAsianYear.ts';
import { KOREAN_LEAP_MONTHS } from './internal/data/leapMonths.ts';
import { eastAsianAxis } from './internal/eastAsian/axis.ts';
import { cyclicFields, type DateFields } from './internal/eastAsian/dateFields.ts';
import { dangiYearRule, koreanEraRule } from './internal/eastAsian/eraRules.ts';
import { unitEnumeration } from './internal/eastAsian/units.ts';
import { KoreanEra } from './KoreanEra.ts';

/** A date of the Korean lunisolar calendar, from 1645-01-28 to 3000-01-27. */
export class KoreanCalendar extends EastAsianCalendar<KoreanCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.KoreanCalendar';
  static readonly Unit = unitEnumeration('net.ridi4z.calendar.KoreanCalendar.Unit');

  /**
   * Built on first use. The offset decides on which local day an instant falls: 15:10 UTC is 23:40
   * at +08:30 but 00:10 of the next day at +09:00. The longitude 126°58' gives about +08:27:52,
   * which applies until the first change. The changes are listed in ascending order of their start
   * day.
   */
  private static readonly system = once(
    () =>
      new EastAsianCS<KoreanCalendar>({
        leapMonths: KOREAN_LEAP_MONTHS,
        firstOffset: ZonalOffset.atLongitude(OffsetSign.AHEAD_OF_UTC, 126, 58, 0), // Seoul
        offsetChanges: [
          [utcDayOf(1908, 4, 1), ZonalOffset.ofHoursMinutes(OffsetSign.AHEAD_OF_UTC, 8, 30)],
          [utcDayOf(1912, 1, 1), ZonalOffset.ofHours(OffsetSign.AHEAD_OF_UTC, 9)],
          [utcDayOf(1954, 3, 21), ZonalOffset.ofHoursMinutes(OffsetSign.AHEAD_OF_UTC, 8, 30)],
          [utcDayOf(1961, 8, 10), ZonalOffset.ofHours(OffsetSign.AHEAD_OF_UTC, 9)],
        ],
        eras: KoreanEra.values(),
        create: (year, month, day, utcDays) => new KoreanCalendar(year, month, day, utcDays),
      }),
  );

  /**
   * Calls `system` while being built, so the system must never depend on the chronology in turn.
   */
  private static readonly chronology = once(() => {
    const { ERA, YEAR_OF_ERA, Unit } = KoreanCalendar;
    const system = KoreanCalendar.system();
    // The rule is bounded by the year range of the system, reads the year through
    // `relatedGregorianYear` and changes it by adding whole `YEARS` units.
    const yearRule = dangiYearRule<KoreanCalendar>(
      [system.minYear, system.maxYear],
      (date) => date.relatedGregorianYear,
      (date, years) => date.plus(years, Unit.YEARS),
    );
    return eastAsianAxis(KoreanCalendar, system, {
      era: [ERA, koreanEraRule(KoreanEra.DANGI)],
      yearOfEra: [YEAR_OF_ERA, yearRule, Unit.YEARS],
      // Parsed input may lack a year of era. The `MISSING` marker is turned into null here so that
      // it is never taken for a real Dangi year.
      parsedYear: (entity) => {
        const year = entity.getInt(YEAR_OF_ERA);
        return year === MISSING ? null : EastAsianYear.forDangi(year);
      },
    });
  });

  static get ERA(): ChronoElement<KoreanEra> {
    return KoreanEra.DANGI.era();
  }
  static get YEAR_OF_ERA(): ChronoElement<number> {
    return KoreanEra.DANGI.yearOfEra();
  }

  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of('ko_KR');
  }

  static of(...fields: DateFields): KoreanCalendar {
    // `cyclicFields` brings the accepted argument forms into the one form that the system takes.
    return KoreanCalendar.system().of(...cyclicFields(fields));
  }

  /** The first day of the year that starts in the given Gregorian year. */
  static ofNewYear(gregorianYear: number): KoreanCalendar {
    return KoreanCalendar.of(EastAsianYear.forGregorian(gregorianYear), EastAsianMonth.valueOf(1), 1);
  }

  static isValid(year: EastAsianYear, month: EastAsianMonth | null, dayOfMonth: number): boolean {
    // Uses the same conversion as `of`, so both hand the system fields of the same form.
    return KoreanCalendar.system().isValid(...cyclicFields([year, month, dayOfMonth]));
  }

  static nowInSystemTime(): KoreanCalendar {
    return SystemClock.inLocalView().now(KoreanCalendar.axis());
  }

  static axis(): TimeAxis<KoreanCalendar> {
    return KoreanCalendar.chronology();
  }

  override getChronology(): TimeAxis<KoreanCalendar> {
    return KoreanCalendar.axis();
  }

  override getCalendarSystem(): EastAsianCS<KoreanCalendar> {
    return KoreanCalendar.system();
  }
}
