/*
 * Holds an Islamic date as a variant name with year, month and day, and leaves its meaning to the
 * calendar system registered under that name. The systems map is the link: validity, weekday and
 * conversion to a day count go through it, so equal fields can be different days in two variants.
 * Elements, parser and calendar family are built together in statics, while units add and subtract
 * through the shared month arithmetic or by counting days. The map, the arithmetic and statics are
 * each created on first use, which lets this module and HijriAlgorithm import each other.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { ArithmeticException, ChronoException, IllegalArgumentException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { truncDiv } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { wholeNumber } from '../base/longs.ts';
import { MathUtils } from '../base/MathUtils.ts';
import { CalendarDays } from '../engine/CalendarDays.ts';
import type { CalendarFamily } from '../engine/CalendarFamily.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';
import { StartOfDay } from '../engine/StartOfDay.ts';
import { ValidationElement } from '../engine/ValidationElement.ts';
import { type VariantSource, variantName } from '../engine/VariantSource.ts';
import { Attributes } from '../format/Attributes.ts';
import { weekdayOf } from '../internal/date/weekRules.ts';
import { SystemClock } from '../SystemClock.ts';
import { Weekday } from '../Weekday.ts';
import { Weekmodel } from '../Weekmodel.ts';
import { AstronomicalHijriData } from './AstronomicalHijriData.ts';
import type { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';
import { HijriAlgorithm } from './HijriAlgorithm.ts';
import { HijriEra } from './HijriEra.ts';
import { HijriMonth } from './HijriMonth.ts';
import { calendarMerger } from './internal/calendarMerger.ts';
import { dayElements, weekElements } from './internal/commonParts.ts';
import { fieldsText } from './internal/dateMembers.ts';
import { DIYANET, ICU4J, UMALQURA } from './internal/hijri/hijriVariants.ts';
import { fixedMonths } from './internal/MonthArithmetic.ts';
import { parsedDate } from './internal/parsedDate.ts';
import { YearMonthVariant } from './internal/YearMonthVariant.ts';
import { yearMonthFamily } from './internal/yearMonthCalendar.ts';
import { monthArithmetic } from './internal/yearMonthRules.ts';
import type { Steps } from './service/StdDateElement.ts';
import { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import type { StdWeekdayElement } from './service/StdWeekdayElement.ts';

type HijriCalendarSystem = EraYearMonthDaySystem<HijriCalendar>;

/** A calendar family registers no units, so these do their own arithmetic. */
class Unit extends Enumeration implements ChronoUnit {
  static readonly typeName = 'net.ridi4z.calendar.HijriCalendar.Unit';
  /**
   * A mean year has 354 11/30 days, since 11 years in a cycle of 30 have a 355th day. The mean
   * month below is a twelfth of it: 30,617,280 / 12 = 2,551,440.
   */
  static readonly YEARS = new Unit('YEARS', 0, 30_617_280);
  static readonly MONTHS = new Unit('MONTHS', 1, 2_551_440);
  static readonly WEEKS = new Unit('WEEKS', 2, 604_800);
  static readonly DAYS = new Unit('DAYS', 3, 86_400);

  private constructor(
    name: string,
    ordinal: number,
    /** In seconds. */
    private readonly length: number,
  ) {
    super(name, ordinal);
  }

  getLength(): number {
    return this.length;
  }

  isCalendrical(): boolean {
    return true;
  }

  /**
   * Years replace the year field, months go through the month arithmetic, and weeks become days,
   * so 2 weeks add 14. The safe operations throw on overflow instead of giving a wrong number.
   */
  addTo(date: HijriCalendar, amount: number): HijriCalendar {
    const count = whole(amount);
    if (this === Unit.YEARS) return date.with(HijriCalendar.YEAR_OF_ERA, MathUtils.safeAdd(date.year, count));
    if (this === Unit.MONTHS) return arithmetic().months.addTo(date, count);
    // Passing CalendarDays selects the branch of plus that goes to the base class. Passing a
    // number and a unit would come back here without end.
    return date.plus(CalendarDays.of(this === Unit.WEEKS ? MathUtils.safeMultiply(count, 7) : count));
  }

  /** The whole units from start to end. Years and months are those of the given variant. */
  between(start: HijriCalendar, end: HijriCalendar, variant: string | VariantSource): number {
    // Days and weeks count real days, so the variant plays no part. The division drops the
    // remainder toward zero: 13 days are 1 week, and -13 days are -1.
    if (this === Unit.WEEKS || this === Unit.DAYS) {
      return Number(truncDiv(CalendarDays.between(start, end).amount, this === Unit.WEEKS ? 7 : 1));
    }
    // Both dates are first expressed in the same variant, because years and months can be compared
    // field by field only within one calendar.
    const { years, months } = arithmetic();
    return Number((this === Unit.YEARS ? years : months).between(start.withVariant(variant), end.withVariant(variant)));
  }
}

/**
 * A date of the Islamic calendar in one of eleven variants: the eight of `HijriAlgorithm` and the three of
 * `AstronomicalHijriData`. Its day begins in the evening of the civil day before.
 */
export class HijriCalendar extends YearMonthVariant<HijriCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.HijriCalendar';
  static readonly Unit = Unit;
  /** The calendar of Saudi Arabia, 1300 to 1500. */
  static readonly VARIANT_UMALQURA = UMALQURA;
  /** The calendar of Turkey, 1318 to month 5 of 1444. Most of its table is computed and can be a day off. */
  static readonly VARIANT_DIYANET = DIYANET;
  /** An astronomical simulation, 1 to 1600. */
  static readonly VARIANT_ICU4J = ICU4J;

  /**
   * Stores the fields as given. Only the factory of calls it, after checking for integers, so an
   * instance may hold a day that its variant doesn't have.
   */
  private constructor(
    private readonly variant: string,
    readonly year: number,
    readonly monthNumber: number,
    readonly dayOfMonth: number,
  ) {
    super();
  }

  /** The calendar systems by the names of their variants. */
  static get CALSYS(): ReadonlyMap<string, HijriCalendarSystem> {
    return systems();
  }
  /**
   * The element getters read statics on each access, so loading the class doesn't yet build the
   * elements. Building them needs this class to be complete.
   */
  static get ERA(): StdEnumDateElement<HijriEra> {
    return statics().ERA;
  }
  static get YEAR_OF_ERA(): StdIntegerDateElement {
    return statics().YEAR_OF_ERA;
  }
  static get MONTH_OF_YEAR(): StdEnumDateElement<HijriMonth> {
    return statics().MONTH_OF_YEAR;
  }
  static get LOCAL_DAY_OF_WEEK(): StdWeekdayElement {
    return statics().LOCAL_DAY_OF_WEEK;
  }
  static get WEEK_OF_YEAR(): StdIntegerDateElement {
    return statics().WEEK_OF_YEAR;
  }
  static get WEEK_OF_MONTH(): StdIntegerDateElement {
    return statics().WEEK_OF_MONTH;
  }
  static get BOUNDED_WEEK_OF_YEAR(): StdIntegerDateElement {
    return statics().BOUNDED_WEEK_OF_YEAR;
  }
  static get BOUNDED_WEEK_OF_MONTH(): StdIntegerDateElement {
    return statics().BOUNDED_WEEK_OF_MONTH;
  }

  /** Only checks that the numbers are integers. An unknown variant or an invalid date throws when it is first used. */
  static of(variant: string | VariantSource, year: number, month: HijriMonth | number, day: number): HijriCalendar {
    // A HijriMonth contributes its value, while a plain number is kept without a range check, so
    // 13 is accepted at this point.
    const monthNumber = typeof month === 'number' ? whole(month) : month.value;
    return new HijriCalendar(variantName(variant), whole(year), monthNumber, whole(day));
  }

  static ofUmalqura(year: number, month: HijriMonth | number, day: number): HijriCalendar {
    return HijriCalendar.of(UMALQURA, year, month, day);
  }

  /**
   * An unknown variant gives false here, whereas systemOf throws for it.
   */
  static isValid(variant: string, yearOfEra: number, month: number, dayOfMonth: number): boolean {
    return systems().get(variant)?.isValid(HijriEra.ANNO_HEGIRAE, yearOfEra, month, dayOfMonth) ?? false;
  }

  /**
   * The start of day can change the result: at 20:00 a day that starts in the evening is already
   * the next one, while a day that starts at midnight is not.
   */
  static nowInSystemTime(variant: string | VariantSource, startOfDay: StartOfDay): HijriCalendar {
    return SystemClock.inLocalView().now(HijriCalendar.family(), variant, startOfDay).toDate();
  }

  static family(): CalendarFamily<HijriCalendar> {
    return statics().family;
  }

  /** The version of a variant's table; empty for the arithmetic variants. */
  static getVersion(variant: string): string {
    // An unknown variant throws here and doesn't count as a variant without a version.
    const system = systemOf(variant);
    return system instanceof AstronomicalHijriData ? system.version : '';
  }

  /** Weeks from Sunday, with the weekend on Friday and Saturday. */
  static get defaultWeekmodel(): Weekmodel {
    return Weekmodel.of(Weekday.SUNDAY, 1, Weekday.FRIDAY, Weekday.SATURDAY);
  }

  get era(): HijriEra {
    return HijriEra.ANNO_HEGIRAE;
  }

  get month(): HijriMonth {
    return HijriMonth.valueOf(this.monthNumber);
  }

  /**
   * The weekday comes from the variant's own day count. The same fields fall one day earlier in
   * islamic-tbla than in islamic-civil, because its epoch is a day earlier, so the weekday differs
   * too.
   */
  override get dayOfWeek(): Weekday {
    return weekdayOf(this.getCalendarSystem().toUtcDays(this));
  }

  /** Throws a `ChronoException` for a year that the variant doesn't cover in full. */
  override lengthOfYear(): number {
    try {
      return super.lengthOfYear();
    } catch (cause) {
      // Only an IllegalArgumentException is translated, with its message kept and the original
      // attached as the cause. Other errors pass through unchanged.
      throw cause instanceof IllegalArgumentException ? new ChronoException(cause.message, { cause }) : cause;
    }
  }

  /**
   * The increment of YEAR_OF_ERA is defined in statics as a step of 12 months, and that of
   * MONTH_OF_YEAR, used by nextMonth, as a step of 1.
   */
  nextYear(): HijriCalendar {
    return this.with(HijriCalendar.YEAR_OF_ERA.incremented());
  }

  nextMonth(): HijriCalendar {
    return this.with(HijriCalendar.MONTH_OF_YEAR.incremented());
  }

  nextDay(): HijriCalendar {
    return this.with(HijriCalendar.DAY_OF_MONTH.incremented());
  }

  override plus(days: CalendarDays): HijriCalendar;
  override plus(amount: number, unit: Unit): HijriCalendar;
  override plus(by: CalendarDays | number, unit?: Unit): HijriCalendar {
    // This branch returns before the try, so errors from adding CalendarDays keep their type. The
    // same number of days given with Unit.DAYS goes through the translation below.
    if (by instanceof CalendarDays) return super.plus(by);
    // Converted outside the try, so the error for a fractional amount isn't turned into an
    // ArithmeticException.
    const amount = whole(by);
    try {
      return required(unit, 'Missing unit.').addTo(this, amount);
    } catch (cause) {
      // Callers of unit arithmetic see a date that can't be reached as an ArithmeticException,
      // although the calendar systems report it as an IllegalArgumentException.
      throw cause instanceof IllegalArgumentException ? new ArithmeticException(cause.message, { cause }) : cause;
    }
  }

  override minus(days: CalendarDays): HijriCalendar;
  override minus(amount: number, unit: Unit): HijriCalendar;
  override minus(by: CalendarDays | number, unit?: Unit): HijriCalendar {
    // Subtracting is adding the negated amount, so both directions share the checks and error
    // translation in plus. The cast lets a missing unit through to plus, which reports it.
    return by instanceof CalendarDays ? super.minus(by) : this.plus(MathUtils.safeNegate(whole(by)), unit as Unit);
  }

  getVariant(): string {
    return this.variant;
  }

  /**
   * The name is looked up on each call, and this is where a date with an unsupported variant fails
   * with a ChronoException.
   */
  getCalendarSystem(): HijriCalendarSystem {
    return systemOf(this.variant);
  }

  getChronology(): CalendarFamily<HijriCalendar> {
    return HijriCalendar.family();
  }

  /** The same day in another variant is simultaneous, but not equal. */
  equals(other: unknown): boolean {
    // Only stored fields are compared and no system is looked up, so this also works for a date
    // whose variant is unknown.
    return (
      other instanceof HijriCalendar &&
      other.dayOfMonth === this.dayOfMonth &&
      other.monthNumber === this.monthNumber &&
      other.year === this.year &&
      other.variant === this.variant
    );
  }

  /**
   * The variant is mixed in because equals compares it too; otherwise the same fields in different
   * variants would share a hash.
   */
  override hashCode(): number {
    return super.hashCode() ^ textHash(this.variant);
  }

  /** "AH-1444-09-26[islamic-civil]" */
  override toString(): string {
    return `AH-${fieldsText(this.year, this.monthNumber, this.dayOfMonth)}[${this.variant}]`;
  }
}

function whole(value: number): number {
  return Number(wholeNumber(value));
}

/**
 * The keys are the plain variant names. Each algorithm supplies its own cached system for an
 * adjustment of 0, so the map and HijriAlgorithm share those instances.
 */
const systems = once(
  () =>
    new Map<string, HijriCalendarSystem>([
      [UMALQURA, AstronomicalHijriData.UMALQURA],
      ...HijriAlgorithm.values().map((algorithm) => [algorithm.getVariant(), algorithm.getCalendarSystem(0)] as const),
      [DIYANET, new AstronomicalHijriData(DIYANET)],
      [ICU4J, new AstronomicalHijriData(ICU4J)],
    ]),
);

/**
 * A name with an adjustment, such as islamic-civil:+1, is not a key of the map and throws here,
 * even though a date can be created with it.
 */
function systemOf(variant: string): HijriCalendarSystem {
  const system = systems().get(variant);
  if (!system) throw new ChronoException(`Unsupported calendar variant: ${variant}`);
  return system;
}

/**
 * Years have the same months in the same order, so the order is fixed and needs no leap-year rule,
 * unlike in the Hebrew calendar. Unit.addTo and Unit.between share this instance.
 */
const arithmetic = once(() => monthArithmetic<HijriCalendar, HijriMonth>(fixedMonths(HijriMonth.values())));

/**
 * The two operators are mirror images: 12 gives steps of -12 and +12 months, which move by a year.
 */
function monthSteps(months: number): Steps {
  return { decrementor: new HijriMonth.Operator(-months), incrementor: new HijriMonth.Operator(months) };
}

/**
 * Elements come first, then the merger that parses with them, then the family, and last the week
 * elements, which need the finished family.
 */
const statics = once(() => {
  const weekmodel = HijriCalendar.defaultWeekmodel;
  const elements = {
    ERA: new StdEnumDateElement('ERA', HijriCalendar, HijriEra, 'G'),
    // The real range of years depends on the variant.
    YEAR_OF_ERA: new StdIntegerDateElement('YEAR_OF_ERA', HijriCalendar, -(2 ** 31), 2 ** 31 - 1, 'y', monthSteps(12)),
    MONTH_OF_YEAR: new StdEnumDateElement('MONTH_OF_YEAR', HijriCalendar, HijriMonth, 'M', monthSteps(1)),
    ...dayElements(HijriCalendar, weekmodel, { daysInMonth: 30, daysInYear: 355 }),
  };
  const messages = { missingYear: 'Missing islamic year.', invalidDate: 'Invalid Hijri date.' };
  const merger = calendarMerger(HijriCalendar, 'islamic', {
    getDefaultStartOfDay: () => StartOfDay.EVENING,
    // Runs only when called, because nowInSystemTime needs the family that is still being built
    // here. A current year of 1444 gives 1464.
    getDefaultPivotYear: () =>
      HijriCalendar.nowInSystemTime(HijriAlgorithm.WEST_ISLAMIC_CIVIL, StartOfDay.MIDNIGHT).year + 20,
    fromEntity: (entity, attributes) => {
      const variant = attributes.get(Attributes.CALENDAR_VARIANT, '');
      if (variant === '') return ValidationElement.flag(entity, 'Missing Hijri calendar variant.');
      // Reads the map directly because systemOf would throw. Here an unknown variant is recorded
      // as a message on the entity instead.
      const system = systems().get(variant);
      if (!system) return ValidationElement.flag(entity, `Unknown Hijri calendar variant: ${variant}`);
      // The date is checked against the system of the parsed variant, so a day 30 can be valid in
      // one variant and invalid in another. No month function is passed, since a month's number
      // doesn't depend on the year.
      return parsedDate(entity, elements, system, messages);
    },
  });
  const family = yearMonthFamily(HijriCalendar, elements, { systems: systems(), merger });
  return { ...elements, ...weekElements(family, weekmodel), family };
});
