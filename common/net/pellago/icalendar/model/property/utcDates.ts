import { UnsupportedOperationException } from '#core/errors.ts';
import { ParameterValidator } from '../../util/validators.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { Dur } from '../Dur.ts';
import { DateTime } from '../dateValues.ts';
import { ValidationException } from '../exceptions.ts';
import type { ICalTimeZone } from '../ICalTimeZone.ts';
import { Property } from '../Property.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { DateProperty } from './dates.ts';
import { type PropertyArgs, type PropertyClass, parametersOf, valueOf } from './kinds.ts';

/** A property that holds a date-time in UTC. It defaults to the current time. */
export abstract class UtcProperty extends DateProperty {
  get dateTime(): DateTime | null {
    const date = this.getDate();
    return date instanceof DateTime ? date : null;
  }

  /** Stores a copy, converted to UTC. */
  set dateTime(time: DateTime | null) {
    this.setDate(time && inUtc(new DateTime(time)));
  }

  override setTimeZone(_zone: ICalTimeZone | null): void {
    throw new UnsupportedOperationException('Cannot set timezone for UTC properties');
  }

  override validate(): void {
    super.validate();
    const date = this.getDate();
    if (!date) return;
    if (!(date instanceof DateTime)) throw new ValidationException('Property must have a DATE-TIME value');
    if (!date.isUtc) throw new ValidationException(`${this.name}: DATE-TIME value must be specified in UTC time`);
  }
}

function inUtc(time: DateTime): DateTime {
  time.isUtc = true;
  return time;
}

/** The constructor converts a given `DateTime` to UTC in place and stores it without copying. */
const utcProperty = (name: string): PropertyClass<UtcProperty, PropertyArgs<DateTime | string>> =>
  class extends UtcProperty {
    constructor(...args: PropertyArgs<DateTime | string>) {
      super(name, parametersOf(args), new.target);
      this.setNow();
      const time = valueOf(args);
      if (typeof time === 'string') this.value = time;
      else if (time) this.setDate(inUtc(time));
    }
  };

export class Completed extends utcProperty(Property.COMPLETED) {}

export class Created extends utcProperty(Property.CREATED) {}

/** When the component was serialised. A TZID on it is ignored instead of rejected. */
export class DtStamp extends utcProperty(Property.DTSTAMP) {
  override setTimeZone(_zone: ICalTimeZone | null): void {}
}

export class LastModified extends utcProperty(Property.LAST_MODIFIED) {}

/** When an alarm triggers: at an offset from its component, or at an absolute time. */
export class Trigger extends UtcProperty {
  private duration: Dur | null = null;

  constructor(...args: PropertyArgs<Dur | DateTime | string>) {
    super(Property.TRIGGER, parametersOf(args), new.target);
    this.setNow();
    const value = valueOf(args);
    if (typeof value === 'string') this.value = value;
    else if (value instanceof Dur) this.setDuration(value);
    else if (value) this.dateTime = value;
  }

  getDuration(): Dur | null {
    return this.duration;
  }

  setDuration(duration: Dur | null): void {
    this.duration = duration;
    super.dateTime = null;
    if (this.getParameter(AbstractParameter.VALUE)) this.parameters.replace(ICalValue.DURATION);
  }

  override get dateTime(): DateTime | null {
    return super.dateTime;
  }

  override set dateTime(time: DateTime | null) {
    super.dateTime = time;
    this.duration = null;
    this.parameters.replace(ICalValue.DATE_TIME);
  }

  override get value(): string {
    return this.duration ? String(this.duration) : super.value;
  }

  /** A value that isn't a date-time is parsed as a duration, even without a "P", if it has a number with a unit. */
  override set value(text: string | null) {
    if (!/^-?P/.test(text ?? '')) {
      try {
        super.value = text;
        this.duration = null;
        return;
      } catch (error) {
        if (!/\d[WDHMS]/.test(text ?? '')) throw error;
      }
    }
    this.duration = new Dur(text);
    super.dateTime = null;
  }

  override validate(): void {
    super.validate();
    const { instance } = ParameterValidator;
    const isTime = this.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.DATE_TIME);
    if (isTime && !this.getParameter(AbstractParameter.RELATED)) {
      if (!this.dateTime) throw new ValidationException('DATE-TIME value not specified');
      return;
    }
    instance.assertOneOrLess(AbstractParameter.RELATED, this.parameters);
    instance.assertNullOrEqual(ICalValue.DURATION, this.parameters);
    if (!this.duration) throw new ValidationException('Duration value not specified');
  }
}
