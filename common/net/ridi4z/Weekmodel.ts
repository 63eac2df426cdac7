import { IllegalArgumentException } from '#core/errors.ts';
import { monthIn, yearIn } from '#core/gregorian.ts';
import { textHash } from '#core/hash.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import type { GregorianDate } from './base/GregorianDate.ts';
import { dateOfUtcDay, utcDayOf } from './base/utcDays.ts';
import { Predicate } from './custom/Predicate.ts';
import { EnumElement } from './EnumElement.ts';
import type { ChronoCondition } from './engine/ChronoCondition.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { Chronology } from './engine/Chronology.ts';
import type { ElementRule } from './engine/ElementRule.ts';
import { INTEGER } from './engine/ValueType.ts';
import { type DayAccess, type Period, weekdayOf, weekdayRule, weekRule } from './internal/date/weekRules.ts';
import { PlainDate } from './PlainDate.ts';
import { PlainTime } from './PlainTime.ts';
import { Weekday } from './Weekday.ts';

/** The rules for weeks: the first day of the week, which week of a year or month is week 1, and the weekend days. */
export class Weekmodel {
  /** ISO weeks start on Monday, and week 1 contains the year's first Thursday. */
  private static readonly iso = once(() => new Weekmodel(Weekday.MONDAY, 4, Weekday.SATURDAY, Weekday.SUNDAY));

  private readonly weeks = {
    ofYear: new CalendarWeekElement('WEEK_OF_YEAR', this, yearAround, false, 'w'),
    ofMonth: new CalendarWeekElement('WEEK_OF_MONTH', this, monthAround, false, 'W'),
    boundedOfYear: new CalendarWeekElement('BOUNDED_WEEK_OF_YEAR', this, yearAround, true),
    boundedOfMonth: new CalendarWeekElement('BOUNDED_WEEK_OF_MONTH', this, monthAround, true),
  };
  private readonly dayOfWeek: DayOfWeekElement;

  private constructor(
    readonly firstDayOfWeek: Weekday,
    /** How many days of week 1 must be in the new year or month: 1 to 7. */
    readonly minimalDaysInFirstWeek: number,
    readonly startOfWeekend: Weekday,
    readonly endOfWeekend: Weekday,
  ) {
    this.dayOfWeek = new DayOfWeekElement(this);
  }

  static get ISO(): Weekmodel {
    return Weekmodel.iso();
  }

  /** Returns the host's week model for any locale string, and the ISO model for null. */
  static of(locale: string | null): Weekmodel;
  /** The weekend defaults to Saturday and Sunday. */
  static of(
    firstDayOfWeek: Weekday,
    minimalDaysInFirstWeek: number,
    startOfWeekend?: Weekday,
    endOfWeekend?: Weekday,
  ): Weekmodel;
  static of(
    first: Weekday | string | null,
    minimalDays?: number,
    startOfWeekend = Weekday.SATURDAY,
    endOfWeekend = Weekday.SUNDAY,
  ): Weekmodel {
    if (minimalDays === undefined) return typeof first === 'string' ? Weekmodel.ofHost() : Weekmodel.ISO;
    required(first, 'Missing first day of week.');
    if (!(Number.isInteger(minimalDays) && minimalDays >= 1 && minimalDays <= 7)) {
      throw new IllegalArgumentException(`Minimal days in first week out of range: ${minimalDays}`);
    }
    required(startOfWeekend, 'Missing start of weekend.');
    required(endOfWeekend, 'Missing end of weekend.');
    const model = new Weekmodel(first as Weekday, minimalDays, startOfWeekend, endOfWeekend);
    return model.equals(Weekmodel.ISO) ? Weekmodel.ISO : model;
  }

  static ofSystem(): Weekmodel {
    return Weekmodel.of(ToolsManager.getInstance().getDefaultLocale());
  }

  /** Returns the weekday of a day given as days since 1972-01-01. */
  static getDayOfWeek(utcDays: number): Weekday {
    return weekdayOf(utcDays);
  }

  private static ofHost(): Weekmodel {
    // The host numbers weekdays from Sunday = 1.
    const day = CalendarWrapperUtils.now().firstDayOfWeek;
    return Weekmodel.of(Weekday.valueOf(day === 1 ? 7 : day - 1), 1);
  }

  get firstWorkday(): Weekday {
    return this.endOfWeekend.next();
  }

  /** Early January can be in the last week of the previous year, and late December in week 1 of the next. */
  weekOfYear(): CalendarWeekElement {
    return this.weeks.ofYear;
  }

  weekOfMonth(): CalendarWeekElement {
    return this.weeks.ofMonth;
  }

  /** Like `weekOfYear`, but weeks never count toward another year: days before week 1 are in week 0. */
  boundedWeekOfYear(): CalendarWeekElement {
    return this.weeks.boundedOfYear;
  }

  boundedWeekOfMonth(): CalendarWeekElement {
    return this.weeks.boundedOfMonth;
  }

  /** Returns the weekday element of this model. Setting it moves a date within the model's week. */
  localDayOfWeek(): DayOfWeekElement {
    return this.dayOfWeek;
  }

  get elements(): ReadonlySet<ChronoElement<unknown>> {
    return new Set([...Object.values(this.weeks), this.dayOfWeek]);
  }

  weekend(): ChronoCondition<GregorianDate> {
    return new Predicate((date) => this.startOfWeekend.test(date) || this.endOfWeekend.test(date));
  }

  equals(other: unknown): boolean {
    return (
      other instanceof Weekmodel &&
      other.firstDayOfWeek === this.firstDayOfWeek &&
      other.minimalDaysInFirstWeek === this.minimalDaysInFirstWeek &&
      other.startOfWeekend === this.startOfWeekend &&
      other.endOfWeekend === this.endOfWeekend
    );
  }

  hashCode(): number {
    return (Math.imul(17, textHash(this.firstDayOfWeek.name)) + 37 * this.minimalDaysInFirstWeek) | 0;
  }

  toString(): string {
    const fields = ['firstDayOfWeek', 'minimalDaysInFirstWeek', 'startOfWeekend', 'endOfWeekend'] as const;
    return `Weekmodel[${fields.map((field) => `${field}=${this[field]}`).join()}]`;
  }
}

/** The week of a year or month. It is lenient: setting any number moves the date by whole weeks. */
class CalendarWeekElement extends AbstractDateElement<number> {
  constructor(
    name: string,
    private readonly model: Weekmodel,
    private readonly periodAround: (day: number) => Period,
    private readonly bounded: boolean,
    symbol?: string,
  ) {
    super(name, INTEGER, 1, periodAround === yearAround ? 52 : 5, symbol);
  }

  getModel(): Weekmodel {
    return this.model;
  }

  isYearRelated(): boolean {
    return this.periodAround === yearAround;
  }

  override isLenient(): boolean {
    return true;
  }

  override getDisplayName(): string {
    return '';
  }

  override getParent(): ChronoElement<unknown> {
    return PlainDate.WEEKDAY_IN_MONTH;
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, number> | null {
    if (!chronology.isRegistered(PlainDate.CALENDAR_DATE)) return null;
    const { model, bounded } = this;
    return weekRule<T>({
      model,
      bounded,
      access: isoDays(),
      periodAt: (_context, day) => this.periodAround(day),
      child: (isPartial) => {
        if (!isPartial) return model.localDayOfWeek();
        return this.isYearRelated() ? PlainDate.DAY_OF_YEAR : PlainDate.DAY_OF_MONTH;
      },
    });
  }

  protected override doEquals(other: this): boolean {
    return other.model.equals(this.model);
  }
}

class DayOfWeekElement extends EnumElement<Weekday> {
  constructor(private readonly model: Weekmodel) {
    super('LOCAL_DAY_OF_WEEK', Weekday, model.firstDayOfWeek, model.firstDayOfWeek.roll(6), 'e');
  }

  getModel(): Weekmodel {
    return this.model;
  }

  override getParent(): ChronoElement<unknown> {
    return PlainDate.DAY_OF_WEEK;
  }

  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return Math.sign(this.numerical(first.get(this)) - this.numerical(second.get(this)));
  }

  override numerical(value: Weekday): number {
    return value.getValue(this.model);
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, Weekday> | null {
    if (!chronology.isRegistered(PlainDate.CALENDAR_DATE)) return null;
    const child = chronology.isRegistered(PlainTime.WALL_TIME) ? PlainTime.WALL_TIME : null;
    return weekdayRule(this.model, isoDays(), 'Missing weekday.', child);
  }

  protected override doEquals(other: this): boolean {
    return other.model.equals(this.model);
  }
}

/** The `DayAccess` of any type that has an ISO date. Changing the day of a timestamp preserves its time. */
export function isoDays<T extends ChronoEntity<T>>(): DayAccess<T> {
  return {
    day: (context) => context.get(PlainDate.CALENDAR_DATE).daysSinceUTC,
    onDay: (context, day) => context.with(PlainDate.CALENDAR_DATE, PlainDate.MIN.withDaysSinceUTC(day)),
    firstDay: () => PlainDate.MIN.daysSinceUTC,
    lastDay: () => PlainDate.MAX.daysSinceUTC,
  };
}

function yearAround(day: number): Period {
  const year = yearIn(dateOfUtcDay(day));
  const start = utcDayOf(year, 1, 1);
  return { start, length: utcDayOf(year + 1, 1, 1) - start };
}

function monthAround(day: number): Period {
  const date = dateOfUtcDay(day);
  const [year, month] = [yearIn(date), monthIn(date)];
  const start = utcDayOf(year, month, 1);
  return { start, length: utcDayOf(year, month + 1, 1) - start };
}
