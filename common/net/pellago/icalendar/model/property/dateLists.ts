import { UnsupportedOperationException } from '#core/errors.ts';
import { Strings } from '../../util/Strings.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { DateList } from '../DateList.ts';
import { ValidationException } from '../exceptions.ts';
import type { ICalTimeZone } from '../ICalTimeZone.ts';
import { PeriodList } from '../Period.ts';
import { Property } from '../Property.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { copyOfDate, tzIdOf } from './dates.ts';
import { NamedProperty, type PropertyArgs, parametersOf, valueOf } from './kinds.ts';

/**
 * A property that holds a list of dates or date-times, without copying it. The VALUE parameter gives their type and
 * TZID their zone.
 */
export abstract class DateListProperty extends NamedProperty {
  dates: DateList | null = null;
  /** The zone in which a new string value is parsed. */
  protected zone: ICalTimeZone | null = null;

  get value(): string {
    return Strings.valueOf(this.dates);
  }

  set value(text: string | null) {
    this.dates = new DateList(text, this.getParameter(AbstractParameter.VALUE) as ICalValue | null, this.zone);
  }

  /** Converts the values to the zone, or to the user's if it is null. The instants stay the same. */
  setTimeZone(zone: ICalTimeZone | null): void {
    this.getTimes().setTimeZone(zone);
    this.setTzId(zone);
  }

  getTimeZone(): ICalTimeZone | null {
    return this.zone;
  }

  setUtc(utc: boolean): void {
    this.getTimes().setUtc(utc);
    this.parameters.removeAll(AbstractParameter.TZID);
  }

  /** Copies the dates instead of reparsing them, because `zone` may differ from the zone they are in. */
  override copy(): Property {
    return this.copyWith({ dates: this.dates && copyOfList(this.dates) });
  }

  protected setDates(dates: DateList): void {
    this.dates = dates;
    if (!dates.type.equals(ICalValue.DATE_TIME)) this.parameters.replace(dates.type);
    if (dates.getTimeZone()) this.setTzId(dates.getTimeZone());
  }

  protected setTzId(zone: ICalTimeZone | null): void {
    this.zone = zone;
    if (zone) this.parameters.replace(tzIdOf(zone));
    else this.parameters.removeAll(AbstractParameter.TZID);
  }

  protected validateType(...allowed: readonly ICalValue[]): void {
    this.assertOneOrLess(AbstractParameter.VALUE);
    const type = this.getParameter(AbstractParameter.VALUE);
    if (type && !allowed.some((one) => one.equals(type))) {
      throw new ValidationException('Parameter [{0}] is invalid', [AbstractParameter.VALUE]);
    }
    this.assertOneOrLess(AbstractParameter.TZID);
  }

  private getTimes(): DateList {
    if (this.dates?.type.equals(ICalValue.DATE_TIME)) return this.dates;
    throw new UnsupportedOperationException('TimeZone is not applicable to current value');
  }
}

function copyOfList(dates: DateList): DateList {
  const copy = new DateList(dates.type, dates.getTimeZone());
  if (dates.isUtc()) copy.setUtc(true);
  copy.addAll(dates.toArrayList().map(copyOfDate));
  return copy;
}

/** The occurrences that are excluded from a series. */
export class ExDate extends DateListProperty {
  constructor(...args: PropertyArgs<DateList | string>) {
    super(Property.EXDATE, parametersOf(args), new.target);
    const dates = valueOf(args) ?? new DateList();
    if (typeof dates === 'string') this.value = dates;
    else this.setDates(dates);
  }

  override validate(): void {
    this.validateType(ICalValue.DATE_TIME, ICalValue.DATE);
  }
}

/** Additional occurrences of a series, given as dates or as periods with their own lengths. */
export class RDate extends DateListProperty {
  /** An empty list that is marked as unmodifiable means that the property holds dates. */
  periods: PeriodList | null = noPeriods();

  constructor(...args: PropertyArgs<DateList | PeriodList | string>) {
    super(Property.RDATE, parametersOf(args), new.target);
    const dates = valueOf(args) ?? new DateList();
    this.dates = new DateList();
    if (typeof dates === 'string') this.value = dates;
    else if (dates instanceof PeriodList) this.setPeriods(dates);
    else this.setDates(dates);
  }

  override get value(): string {
    return this.hasPeriods ? String(this.periods) : super.value;
  }

  override set value(text: string | null) {
    if (this.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.PERIOD)) {
      this.periods = new PeriodList(text, this.zone);
    } else {
      super.value = text;
      this.periods = noPeriods();
    }
  }

  override setTimeZone(zone: ICalTimeZone | null): void {
    if (!this.periods || !this.hasPeriods) {
      super.setTimeZone(zone);
    } else {
      this.periods.timeZone = zone;
      this.setTzId(zone);
    }
  }

  override copy(): Property {
    const copy = super.copy() as RDate;
    if (this.periods) copy.periods = copyOfPeriods(this.periods);
    return copy;
  }

  override validate(): void {
    this.validateType(ICalValue.DATE_TIME, ICalValue.DATE, ICalValue.PERIOD);
  }

  private get hasPeriods(): boolean {
    return !!this.periods && !(this.periods.isEmpty() && this.periods.isUnmodifiable);
  }

  private setPeriods(periods: PeriodList): void {
    this.periods = periods;
    this.parameters.replace(ICalValue.PERIOD);
    if (periods.timeZone) this.setTzId(periods.timeZone);
  }
}

const noPeriods = () => new PeriodList(false, true);

function copyOfPeriods(periods: PeriodList): PeriodList {
  const copy = new PeriodList(periods.isUtc(), periods.isUnmodifiable);
  if (periods.timeZone) copy.timeZone = periods.timeZone;
  copy.addAll(periods);
  return copy;
}
