/*
 * Defines the Chinese calendar date by supplying its own data and rules to the machinery shared by
 * East Asian calendars. The calendar system checks fields and creates dates, and the time axis
 * connects the elements and units to that system. System, axis and era elements are each built on
 * demand and then shared. When text is parsed, `parsedYear` turns an era and a year into the
 * cyclic year that the rest of the code works with.
 */
import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
import { MISSING } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { SystemClock } from '../SystemClock.ts';
import { OffsetSign } from '../tz/OffsetSign.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { ChineseEra } from './ChineseEra.ts';
import { EastAsianCalendar } from './EastAsianCalendar.ts';
import { EastAsianCS } from './EastAsianCS.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';
import { EastAsianYear } from './EastAsianYear.ts';
import { CHINESE_LEAP_MONTHS } from './internal/data/leapMonths.ts';
import { eastAsianAxis } from './internal/eastAsian/axis.ts';
import { cyclicFields, type DateFields } from './internal/eastAsian/dateFields.ts';
import { chineseEraRule, chineseYearRule } from './internal/eastAsian/eraRules.ts';
import { unitEnumeration } from './internal/eastAsian/units.ts';
import { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

/** A date of the Chinese lunisolar calendar, from 1645-01-28 to 3000-01-27. */
export class ChineseCalendar extends EastAsianCalendar<ChineseCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.ChineseCalendar';
  static readonly Unit = unitEnumeration('net.ridi4z.calendar.ChineseCalendar.Unit');

  /**
   * Local days are reckoned at Beijing's longitude, about 7:45:40 ahead of UTC, until the fixed
   * offset of 8 hours replaces it from 1929-01-01. The offset matters because it decides on which
   * local day an astronomical event falls.
   */
  private static readonly system = once(
    () =>
      new EastAsianCS<ChineseCalendar>({
        leapMonths: CHINESE_LEAP_MONTHS,
        firstOffset: ZonalOffset.atLongitude(OffsetSign.AHEAD_OF_UTC, 116, 25, 0), // Beijing
        offsetChanges: [[utcDayOf(1929, 1, 1), ZonalOffset.ofHours(OffsetSign.AHEAD_OF_UTC, 8)]],
        eras: ChineseEra.values(),
        create: (year, month, day, utcDays) => new ChineseCalendar(year, month, day, utcDays),
      }),
  );

  /**
   * This must stay deferred: the callback uses `eraElements`, a constant that is initialized only
   * after the class body has run.
   */
  private static readonly chronology = once(() => {
    const { ERA, YEAR_OF_ERA } = eraElements();
    return eastAsianAxis(ChineseCalendar, ChineseCalendar.system(), {
      era: [ERA, chineseEraRule(YEAR_OF_ERA)],
      yearOfEra: [YEAR_OF_ERA, chineseYearRule(ChineseCalendar.Unit.YEARS)],
      parsedYear,
    });
  });

  /** Read-only. */
  static get ERA(): ChronoElement<ChineseEra> {
    return eraElements().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return eraElements().YEAR_OF_ERA;
  }

  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of('zh_CN');
  }

  static of(...fields: DateFields): ChineseCalendar {
    // `isValid` passes its fields through `cyclicFields` too, so both methods interpret a year in
    // the same way.
    return ChineseCalendar.system().of(...cyclicFields(fields));
  }

  /** The first day of the year that starts in the given Gregorian year. */
  static ofNewYear(gregorianYear: number): ChineseCalendar {
    return ChineseCalendar.of(EastAsianYear.forGregorian(gregorianYear), EastAsianMonth.valueOf(1), 1);
  }

  static isValid(year: EastAsianYear, month: EastAsianMonth | null, dayOfMonth: number): boolean {
    return ChineseCalendar.system().isValid(...cyclicFields([year, month, dayOfMonth]));
  }

  static nowInSystemTime(): ChineseCalendar {
    // The result depends on the system's time zone as well as its clock.
    return SystemClock.inLocalView().now(ChineseCalendar.axis());
  }

  static axis(): TimeAxis<ChineseCalendar> {
    return ChineseCalendar.chronology();
  }

  override getChronology(): TimeAxis<ChineseCalendar> {
    return ChineseCalendar.axis();
  }

  override getCalendarSystem(): EastAsianCS<ChineseCalendar> {
    return ChineseCalendar.system();
  }
}

/**
 * The getters, the axis and `parsedYear` all take the elements from here, so they work with the
 * same instances.
 */
const eraElements = once(() => ({
  ERA: new StdEnumDateElement('ERA', ChineseCalendar, ChineseEra, 'G'),
  YEAR_OF_ERA: new StdIntegerDateElement('YEAR_OF_ERA', ChineseCalendar, 1, 5636, 'y', null),
}));

/** Resolves the year from a parsed era. `YEAR_OF_CYCLE` takes precedence over `YEAR_OF_ERA`, and needs a Qing era. */
function parsedYear(entity: ChronoEntity<unknown>): EastAsianYear | null {
  const { ERA, YEAR_OF_ERA, YEAR_OF_CYCLE } = ChineseCalendar;
  if (!entity.contains(ERA)) return null;
  const era = entity.get(ERA);
  // A cyclic year recurs every 60 years, so it needs a reign to place it. The Yellow Emperor era
  // spans many cycles, hence the null, even if a year of era was parsed as well.
  if (entity.contains(YEAR_OF_CYCLE)) return era.isQingDynasty ? entity.get(YEAR_OF_CYCLE).inQingDynasty(era) : null;
  const year = entity.getInt(YEAR_OF_ERA);
  // Year 1 is the start year itself, hence the `- 1`: Kangxi 61 gives 1662 + 61 - 1 = 1722.
  return year === MISSING ? null : EastAsianYear.forGregorian(era.startAsGregorianYear + year - 1);
}
