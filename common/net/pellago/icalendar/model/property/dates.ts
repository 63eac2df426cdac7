import { UnsupportedOperationException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { utcTime } from '../../util/Dates.ts';
import { Strings } from '../../util/Strings.ts';
import { ParameterValidator } from '../../util/validators.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { DateTime, ICalDate } from '../dateValues.ts';
import { ValidationException } from '../exceptions.ts';
import { ICalTimeZone } from '../ICalTimeZone.ts';
import { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { TzId } from '../parameter/parameters.ts';
import { type Given, NamedProperty, type PropertyClass, parametersOf } from './kinds.ts';

type GivenDate =
  | Given<ICalDate | string>
  | [zone: ICalTimeZone | null]
  | [text: string, zone: ICalTimeZone | null]
  | [time: DateTime, utc: boolean];

/**
 * A property that holds one date, with or without a time. What changes the date brings the parameters in step: VALUE
 * says whether there is a time, TZID names the zone whose clock shows it.
 */
export abstract class DateProperty extends NamedProperty {
  /** A number is an instant in UTC: most properties that begin with the current time get another before it is read. */
  private date: ICalDate | number | null = null;
  /** On whose clock the next text is read. */
  private zone: ICalTimeZone | null = null;

  getDate(): ICalDate | null {
    if (typeof this.date === 'number') this.date = utcTime(this.date);
    return this.date;
  }

  /** Keeps the very date that it is given. */
  setDate(date: ICalDate | null): void {
    this.date = date;
    if (date instanceof DateTime) {
      if (this.isForDates) this.parameters.replace(ICalValue.DATE_TIME);
      this.updateTimeZone(date.timeZone);
    } else {
      if (date) this.parameters.replace(ICalValue.DATE);
      this.updateTimeZone(null);
    }
  }

  get value(): string {
    return Strings.valueOf(this.getDate());
  }

  set value(text: string | null) {
    if (this.isForDates) {
      this.date = new ICalDate(text);
      this.updateTimeZone(null);
    } else {
      this.date = new DateTime(text ?? '', this.zone);
    }
  }

  /** Shows the same instant on the clock of the zone or, without one, of the user. */
  setTimeZone(zone: ICalTimeZone | null): void {
    this.updateTimeZone(zone);
  }

  getTimeZone(): ICalTimeZone | null {
    return this.zone;
  }

  get isUtc(): boolean {
    const date = this.getDate();
    return date instanceof DateTime && date.isUtc;
  }

  set isUtc(utc: boolean) {
    const date = this.getDate();
    if (date instanceof DateTime) date.isUtc = utc;
    this.parameters.removeAll(AbstractParameter.TZID);
  }

  override hashCode(): number {
    return this.getDate()?.hashCode() ?? 0;
  }

  override validate(): void {
    this.assertOneOrLess(AbstractParameter.VALUE);
    if (this.isUtc) ParameterValidator.instance.assertNone(AbstractParameter.TZID, this.parameters);
    else this.assertOneOrLess(AbstractParameter.TZID);
    const date = this.getDate();
    if (!date) return;
    const type = this.getParameter(AbstractParameter.VALUE);
    const isTime = date instanceof DateTime;
    if (!type && !isTime) {
      throw new ValidationException(`VALUE parameter [${ICalValue.DATE}] must be specified for DATE instance`);
    }
    if (type && !type.equals(isTime ? ICalValue.DATE_TIME : ICalValue.DATE)) {
      throw new ValidationException(
        `VALUE parameter [${type}] is invalid for ${isTime ? 'DATE-TIME' : 'DATE'} instance`,
      );
    }
    const zone = isTime ? date.timeZone : null;
    const tzId = this.getParameter(AbstractParameter.TZID);
    if (zone && (tzId?.value ?? null) !== zone.id) {
      throw new ValidationException(`TZID parameter [${tzId}] does not match the timezone [${zone.id}]`);
    }
  }

  /** By value, not by text: the next text may be read on another clock than this date's. */
  override copy(): Property {
    const date = this.getDate();
    return date ? this.copyWith({ date: copyOfDate(date) }) : super.copy();
  }

  /** Begins with the current time in UTC. */
  protected setNow(): void {
    if (this.isForDates) this.parameters.replace(ICalValue.DATE_TIME);
    this.parameters.removeAll(AbstractParameter.TZID);
    this.date = CalendarWrapperUtils.currentTimeMillis();
  }

  private get isForDates(): boolean {
    return this.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.DATE) ?? false;
  }

  private updateTimeZone(zone: ICalTimeZone | null): void {
    this.zone = zone;
    const date = this.getDate();
    if (zone && date && !(date instanceof DateTime)) {
      throw new UnsupportedOperationException('TimeZone is not applicable to current value');
    }
    if (zone) {
      if (date) (date as DateTime).timeZone = zone;
      this.parameters.replace(tzIdOf(zone));
    } else {
      // Set anew, even to what it is, it takes the zone off the date and its parameters.
      const { isUtc } = this;
      this.isUtc = isUtc;
    }
  }
}

/** A zone without a name of its own is the user's. */
export function tzIdOf(zone: ICalTimeZone): TzId {
  return new TzId(zone.id ?? zone.getLocalId());
}

export function copyOfDate(date: ICalDate): ICalDate {
  return date instanceof DateTime ? new DateTime(date) : new ICalDate(date);
}

const dated = (name: string): PropertyClass<DateProperty, GivenDate> =>
  class extends DateProperty {
    constructor(...given: GivenDate) {
      super(name, parametersOf(given), new.target);
      const [first, second] = given;
      const value = first instanceof ParameterList ? required(second, `The property ${name} needs a value.`) : first;
      const zone = [first, second].find((part) => part instanceof ICalTimeZone);
      if (zone) this.setTimeZone(zone);
      if (typeof value === 'string') this.value = value;
      else if (value instanceof ICalDate) this.setDate(value);
      if (typeof second === 'boolean') this.isUtc = second;
    }
  };

export class DtStart extends dated(Property.DTSTART) {}

export class DtEnd extends dated(Property.DTEND) {}

/** When a task has to be done. Begins with the current time. */
export class Due extends dated(Property.DUE) {
  constructor(...given: GivenDate) {
    super(...given);
    if (given.length === 0) this.setNow();
  }
}

/** Which occurrence of a series its component is about. Begins with the current time by the user's clock. */
export class RecurrenceId extends dated(Property.RECURRENCE_ID) {
  constructor(...given: GivenDate) {
    super(...given);
    if (given.length === 0) this.setDate(new DateTime());
  }

  override validate(): void {
    super.validate();
    this.assertOneOrLess(AbstractParameter.RANGE);
  }
}
