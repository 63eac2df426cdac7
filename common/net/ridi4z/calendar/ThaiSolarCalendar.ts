/*
 * Wraps an ISO date and derives the Buddhist year, month and day from it at construction. Creation
 * from an era, year and month goes the other way: the era finds the ISO year, the ISO date is
 * built, and the fields are read back from that. The move of New Year from April to January is
 * known only to `ThaiSolarEra`, which the validation, year lengths, month order and parser all
 * consult. The elements and the time axis are built together in `statics`, on demand, because they
 * need the class and the calendar system to exist first.
 */
import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { GregorianMath } from '../base/GregorianMath.ts';
import { isWithin } from '../base/longs.ts';
import { utcDayOf } from '../base/utcDays.ts';
import { CalendarUnit } from '../CalendarUnit.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import { given } from '../engine/ElementRule.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { IsoDefaultPivotYear } from '../engine/IsoDefaultPivotYear.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import type { UnitRule } from '../engine/UnitRule.ts';
import { ValidationElement } from '../engine/ValidationElement.ts';
import { Month } from '../Month.ts';
import { PlainDate } from '../PlainDate.ts';
import { SystemClock } from '../SystemClock.ts';
import { Weekday } from '../Weekday.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { calendarMerger } from './internal/calendarMerger.ts';
import type { MonthOrder } from './internal/MonthArithmetic.ts';
import { parsedDate } from './internal/parsedDate.ts';
import { YearMonthDate } from './internal/YearMonthDate.ts';
import { yearMonthAxis, yearMonthElements } from './internal/yearMonthCalendar.ts';
import { eraRule } from './internal/yearMonthRules.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import { ThaiSolarEra } from './ThaiSolarEra.ts';

const { BUDDHIST } = ThaiSolarEra;
const MAX_YEAR = GregorianMath.MAX_YEAR + BUDDHIST.offset;

/**
 * A date of the Thai solar calendar: a Gregorian month and day in a year of the Buddhist era. Until 1940 the year began
 * on 1 April. Arithmetic is that of the ISO date, with the units of `CalendarUnit`.
 */
export class ThaiSolarCalendar extends YearMonthDate<ThaiSolarCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.ThaiSolarCalendar';

  private constructor(private readonly iso: PlainDate) {
    // Checked before `BUDDHIST.getYear`, which would refuse such a date with a less specific
    // message.
    if (iso.isBefore(ThaiSolarCalendar.MIN_ISO)) throw new IllegalArgumentException(`Before buddhist era: ${iso}`);
    super(BUDDHIST.getYear(iso), iso.getMonth(), iso.getDayOfMonth());
  }

  /** The first day of the Buddhist year 1. */
  static get MIN_ISO(): PlainDate {
    return firstDate();
  }
  /**
   * A getter, because the class `Transformer` is declared further down and can't be read yet while
   * this class is being set up.
   */
  static get Transformer(): typeof Transformer {
    return Transformer;
  }
  static get ERA(): StdEnumDateElement<ThaiSolarEra> {
    return statics().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return statics().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): StdEnumDateElement<Month> {
    return statics().MONTH_OF_YEAR;
  }

  static ofBuddhist(yearOfEra: number, month: Month | number, dayOfMonth: number): ThaiSolarCalendar {
    return ThaiSolarCalendar.of(BUDDHIST, yearOfEra, month, dayOfMonth);
  }

  /** The result's `era` and `year` are always Buddhist, whichever era is passed. */
  static of(era: ThaiSolarEra, yearOfEra: number, month: Month | number, dayOfMonth: number): ThaiSolarCalendar {
    const number = typeof month === 'number' ? month : month.value;
    // The era decides which ISO year the month lies in. Buddhist 2482-02 is in 2482 + 1 - 543 =
    // 1940, as February came late in a year that began in April. Rattanakosin 159-01 is in 159 + 1
    // + 1781 = 1941, so the result reads as Buddhist 2484.
    return new ThaiSolarCalendar(PlainDate.of(era.toIsoYear(yearOfEra, number), number, dayOfMonth));
  }

  static fromISO(iso: PlainDate): ThaiSolarCalendar {
    return new ThaiSolarCalendar(iso);
  }

  static isValid(era: CalendarEra, yearOfEra: number, month: number, dayOfMonth: number): boolean {
    return system.isValid(era, yearOfEra, month, dayOfMonth);
  }

  static nowInSystemTime(): ThaiSolarCalendar {
    return SystemClock.inLocalView().now(ThaiSolarCalendar.axis());
  }

  static axis(): TimeAxis<ThaiSolarCalendar> {
    return statics().axis;
  }

  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of(Weekday.SUNDAY, 1);
  }

  get era(): ThaiSolarEra {
    return BUDDHIST;
  }

  get month(): Month {
    return Month.valueOf(this.monthNumber);
  }

  override get dayOfYear(): number {
    // Counts from the true start of the year, which is not 1 January before 2484. In 2483, which
    // began on 1 April 1940, 31 December is day 275.
    return this.getDaysSinceEpochUTC() - startOfYear(BUDDHIST, this.year) + 1;
  }

  toISO(): PlainDate {
    return this.iso;
  }

  override getChronology(): TimeAxis<ThaiSolarCalendar> {
    return ThaiSolarCalendar.axis();
  }

  getCalendarSystem(): EraYearMonthDaySystem<ThaiSolarCalendar> {
    return system;
  }

  override hashCode(): number {
    return this.iso.hashCode();
  }

  /** "BUDDHIST-2567-03-15" */
  override toString(): string {
    const [month, day] = [this.monthNumber, this.dayOfMonth].map((field) => String(field).padStart(2, '0'));
    return `${this.era}-${this.year}-${month}-${day}`;
  }
}

/** Unlike the other calendar systems, this one accepts two eras. */
class Transformer extends EraYearMonthDaySystem<ThaiSolarCalendar> {
  constructor() {
    super(BUDDHIST, 1, MAX_YEAR);
  }

  create(year: number, month: number, day: number): ThaiSolarCalendar {
    return ThaiSolarCalendar.ofBuddhist(year, month, day);
  }

  toDate(utcDays: number): ThaiSolarCalendar {
    // A day before the Buddhist year 1 is refused by the constructor of the date.
    return ThaiSolarCalendar.fromISO(PlainDate.of(utcDays, EpochDays.UTC));
  }

  toUtcDays(date: ThaiSolarCalendar): number {
    return date.toISO().getDaysSinceEpochUTC();
  }

  getMinimumSinceUTC(): number {
    return firstDate().getDaysSinceEpochUTC();
  }

  getMaximumSinceUTC(): number {
    return EpochDays.UTC.getDefaultMaximum();
  }

  override getEras(): readonly CalendarEra[] {
    return ThaiSolarEra.values();
  }

  override isValid(era: CalendarEra, year: number, month: number, day: number): boolean {
    if (!(era instanceof ThaiSolarEra) || !isWithin(year, 1, MAX_YEAR)) return false;
    // The skipped months must be tested first, since `toIsoYear` throws for them and this method
    // has to answer false.
    return !era.skips(year, month) && PlainDate.isValid(era.toIsoYear(year, month), month, day);
  }

  override getLengthOfMonth(era: CalendarEra, year: number, month: number): number {
    try {
      return this.daysInMonth(year, month, thaiEra(era));
    } catch (failure) {
      // An arithmetic failure is turned into the exception that callers get for other bad
      // arguments; its message is kept. Other failures pass unchanged.
      throw failure instanceof ArithmeticException ? new IllegalArgumentException(failure.message) : failure;
    }
  }

  override getLengthOfYear(era: CalendarEra, year: number): number {
    // Needed here because `startOfYear` subtracts the offset without checking the year, unlike
    // `toIsoYear`.
    if (!Number.isInteger(year) || year < 1) throw new IllegalArgumentException(`Out of bounds: ${year}`);
    return this.daysInYear(year, thaiEra(era));
  }

  protected daysInMonth(year: number, month: number, era = BUDDHIST): number {
    // February takes its length from the ISO year in which it lies: in Buddhist 2482 that is 1940,
    // so it has 29 days.
    return GregorianMath.getLengthOfMonth(era.toIsoYear(year, month), month);
  }

  protected daysInYear(year: number, era = BUDDHIST): number {
    // The distance between two New Year days covers all the irregular cases. 2482 runs from 1
    // April 1939 to 31 March 1940 and has 366 days; 2483 ends with December 1940 and has 275.
    return startOfYear(era, year + 1) - startOfYear(era, year);
  }
}

/**
 * The one instance that the dates, the axis and the parser share. It has to stand after the class,
 * which can't be used before its declaration.
 */
const system = new Transformer();

/**
 * Buddhist year 1 begins on 1 April of ISO year 1 - 543 = -542.
 */
const firstDate = once(() => PlainDate.of(1 - BUDDHIST.offset, 4, 1));

/** Only used by the month element, whose minimum and maximum are the first and last month of the Thai year. */
const monthOrder: MonthOrder<Month> = {
  // January is skipped only in 2483, which leaves April to December.
  count: (year) => (BUDDHIST.skips(year, 1) ? 9 : 12),
  // Positions count from the first month of the year, so position 10 of a year that begins in
  // April is April plus 9 months, January.
  monthAt: (year, position) => Month.valueOf(BUDDHIST.firstMonthOf(year)).roll(position - 1),
  // The inverse of `monthAt`. Adding 12 keeps the remainder from being negative: January in a year
  // that begins in April gives (1 - 4 + 12) % 12 + 1 = 10.
  positionOf: (year, month) => ((month.value - BUDDHIST.firstMonthOf(year) + 12) % 12) + 1,
  // A month that 2483 lacks is replaced by April, the first one it has.
  inYear: (year, month) => (BUDDHIST.skips(year, month.value) ? Month.APRIL : month),
};

const statics = once(() => {
  const { defaultWeekmodel } = ThaiSolarCalendar;
  const limits = { maxYear: MAX_YEAR, daysInMonth: 31, daysInYear: 365 };
  const elements = yearMonthElements(ThaiSolarCalendar, ThaiSolarEra, Month, defaultWeekmodel, limits);
  const units = CalendarUnit.values();
  const axis: TimeAxis<ThaiSolarCalendar> = yearMonthAxis(ThaiSolarCalendar, elements, {
    system,
    merger: calendarMerger(ThaiSolarCalendar, 'buddhist', {
      // Two-digit years are resolved on the Buddhist scale, so the ISO pivot moves by the same 543
      // years: 2050 would become 2593.
      getDefaultPivotYear: () => IsoDefaultPivotYear.VALUE + BUDDHIST.offset,
      fromEntity,
    }),
    months: monthOrder,
    monthMessage: (month) => `Out of range: ${month}`,
    rules: {
      ERA: {
        ...eraRule<ThaiSolarCalendar, ThaiSolarEra>(elements.YEAR_OF_ERA),
        // Replaces the setter from the spread above, so it must come after it. Either era is
        // accepted and the date stays as it is, because a date reports the Buddhist era whichever
        // one is set.
        withValue: (date, era) => {
          given(era, 'Out of range: null');
          return date;
        },
      },
    },
    units,
    unitRules: Object.fromEntries(units.map((unit) => [unit.name, isoUnitRule(unit)])),
    convertible: units.filter((unit) => unit.months > 0).map((unit) => unit.name),
  });
  return { ...elements, axis };
});

/**
 * Both directions go through the ISO date, so the change of New Year doesn't disturb the
 * arithmetic. One year after Buddhist 2482-01-15 (1940) is 2484-01-15 (1941), although the year
 * number grows by 2.
 */
function isoUnitRule(unit: CalendarUnit): UnitRule<ThaiSolarCalendar> {
  return {
    addTo: (date, amount) => ThaiSolarCalendar.fromISO(date.toISO().plus(amount, unit)),
    between: (start, end) => unit.between(start.toISO(), end.toISO()),
  };
}

function fromEntity(entity: ChronoEntity<unknown>, _: AttributeQuery, lenient: boolean): ThaiSolarCalendar | null {
  // A complete ISO date takes precedence; the Thai fields are then not looked at.
  if (entity.contains(PlainDate.COMPONENT)) return ThaiSolarCalendar.fromISO(entity.get(PlainDate.COMPONENT));
  const hasEra = entity.contains(ThaiSolarCalendar.ERA);
  // Without an era, strict parsing stops here, while lenient parsing assumes the Buddhist one.
  if (!hasEra && !lenient) return ValidationElement.flag(entity, 'Missing Thai era.');
  const era = hasEra ? entity.get(ThaiSolarCalendar.ERA) : BUDDHIST;
  return parsedDate(
    entity,
    ThaiSolarCalendar,
    {
      era,
      isValid: ThaiSolarCalendar.isValid,
      // Uses the parsed era instead of the one handed in, so that lengths, validity and creation
      // agree on how the year is counted.
      getLengthOfMonth: (_era, year, month) => system.getLengthOfMonth(era, year, month),
      create: (year, month, day) => ThaiSolarCalendar.of(era, year, month, day),
      firstMonthOf: (year) => era.firstMonthOf(year),
    },
    { missingYear: 'Missing Thai year.', invalidDate: 'Invalid Thai calendar date.' },
  );
}

function startOfYear(era: ThaiSolarEra, year: number): number {
  // The offset leads to the ISO year in which the Thai year begins: 2483 starts on 1 April 1940,
  // 2484 on 1 January 1941.
  return utcDayOf(year - era.offset, era.firstMonthOf(year), 1);
}

/**
 * Narrows the type for the length methods. An era of another calendar throws here, whereas
 * `isValid` returns false for it.
 */
function thaiEra(era: CalendarEra): ThaiSolarEra {
  if (era instanceof ThaiSolarEra) return era;
  throw new IllegalArgumentException(`Invalid calendar era: ${era}`);
}
