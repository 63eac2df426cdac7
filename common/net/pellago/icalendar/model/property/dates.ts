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
import { NamedProperty, type PropertyArgs, type PropertyClass, parametersOf } from './kinds.ts';

type DateArgs =
  | PropertyArgs<ICalDate | string>
  | [zone: ICalTimeZone | null]
  | [text: string, zone: ICalTimeZone | null]
  | [time: DateTime, utc: boolean];

/** A property that holds one date or date-time. The setters keep the VALUE and TZID parameters consistent with it. */
export abstract class DateProperty extends NamedProperty {
  /** A number is a UTC instant, converted lazily: the default of "now" is usually replaced before anyone reads it. */
  private date: ICalDate | number | null = null;
  /** The zone in which a new string value is parsed. */
  private zone: ICalTimeZone | null = null;

  getDate(): ICalDate | null {
    if (typeof this.date === 'number') this.date = utcTime(this.date);
    return this.date;
  }

  /** Stores the date without copying it. */
  setDate(date: ICalDate | null): void {
    this.date = date;
    if (date instanceof DateTime) {
      if (this.isDateOnly) this.parameters.replace(ICalValue.DATE_TIME);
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
    if (this.isDateOnly) {
      this.date = new ICalDate(text);
      this.updateTimeZone(null);
    } else {
      this.date = new DateTime(text ?? '', this.zone);
    }
  }

  /** Converts the value to the zone, or to the user's if it is null. The instant stays the same. */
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

  /** Copies the date instead of reparsing it, because `zone` may differ from the zone it is in. */
  override copy(): Property {
    const date = this.getDate();
    return date ? this.copyWith({ date: copyOfDate(date) }) : super.copy();
  }

  /** Sets the value to the current time in UTC. */
  protected setNow(): void {
    if (this.isDateOnly) this.parameters.replace(ICalValue.DATE_TIME);
    this.parameters.removeAll(AbstractParameter.TZID);
    this.date = CalendarWrapperUtils.currentTimeMillis();
  }

  private get isDateOnly(): boolean {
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
      // The setter also clears the date's zone and the TZID parameter.
      const { isUtc } = this;
      this.isUtc = isUtc;
    }
  }
}

/** A zone without an ID is the user's. */
export function tzIdOf(zone: ICalTimeZone): TzId {
  return new TzId(zone.id ?? zone.getLocalId());
}

export function copyOfDate(date: ICalDate): ICalDate {
  return date instanceof DateTime ? new DateTime(date) : new ICalDate(date);
}

const dateProperty = (name: string): PropertyClass<DateProperty, DateArgs> =>
  class extends DateProperty {
    constructor(...args: DateArgs) {
      super(name, parametersOf(args), new.target);
      const [first, second] = args;
      const value = first instanceof ParameterList ? required(second, `The property ${name} needs a value.`) : first;
      const zone = [first, second].find((part) => part instanceof ICalTimeZone);
      if (zone) this.setTimeZone(zone);
      if (typeof value === 'string') this.value = value;
      else if (value instanceof ICalDate) this.setDate(value);
      if (typeof second === 'boolean') this.isUtc = second;
    }
  };

export class DtStart extends dateProperty(Property.DTSTART) {}

export class DtEnd extends dateProperty(Property.DTEND) {}

/** When a task is due. Defaults to the current time. */
export class Due extends dateProperty(Property.DUE) {
  constructor(...args: DateArgs) {
    super(...args);
    if (args.length === 0) this.setNow();
  }
}

/** Identifies the occurrence that a component overrides. Defaults to the current time in the user's zone. */
export class RecurrenceId extends dateProperty(Property.RECURRENCE_ID) {
  constructor(...args: DateArgs) {
    super(...args);
    if (args.length === 0) this.setDate(new DateTime());
  }

  override validate(): void {
    super.validate();
    this.assertOneOrLess(AbstractParameter.RANGE);
  }
}
