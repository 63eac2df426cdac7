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
import { type Given, type PropertyClass, parametersOf, valueOf } from './kinds.ts';

/** A property that holds a time in UTC, and begins with the current one. */
export abstract class UtcProperty extends DateProperty {
  get dateTime(): DateTime | null {
    const date = this.getDate();
    return date instanceof DateTime ? date : null;
  }

  /** Keeps a copy. */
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

/** Made from a time, such a property puts that very time in UTC, and keeps it. */
const utcDated = (name: string): PropertyClass<UtcProperty, Given<DateTime | string>> =>
  class extends UtcProperty {
    constructor(...given: Given<DateTime | string>) {
      super(name, parametersOf(given), new.target);
      this.setNow();
      const time = valueOf(given);
      if (typeof time === 'string') this.value = time;
      else if (time) this.setDate(inUtc(time));
    }
  };

export class Completed extends utcDated(Property.COMPLETED) {}

export class Created extends utcDated(Property.CREATED) {}

/** When the calendar text of a component was made. Its zone is none of a reader's business. */
export class DtStamp extends utcDated(Property.DTSTAMP) {
  override setTimeZone(_zone: ICalTimeZone | null): void {}
}

export class LastModified extends utcDated(Property.LAST_MODIFIED) {}

/** When an alarm goes off: so long before or after its component, or at a time. */
export class Trigger extends UtcProperty {
  private duration: Dur | null = null;

  constructor(...given: Given<Dur | DateTime | string>) {
    super(Property.TRIGGER, parametersOf(given), new.target);
    this.setNow();
    const value = valueOf(given);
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

  /** What is no date is taken for a duration, also without its "P", if only it has an amount. */
  override set value(text: string | null) {
    if (!/^-?P/.test(text ?? '')) {
      try {
        super.value = text;
        this.duration = null;
        return;
      } catch (failure) {
        if (!/\d[WDHMS]/.test(text ?? '')) throw failure;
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
