import { Dur } from '../Dur.ts';
import { ICalDate } from '../dateValues.ts';
import { Property } from '../Property.ts';
import { type Given, NamedProperty, parametersOf } from './kinds.ts';

/** How long something takes, in place of its end. */
export class PropertyDuration extends NamedProperty {
  duration: Dur | null = null;

  constructor(...given: Given<Dur | string> | [start: ICalDate, end: ICalDate]) {
    super(Property.DURATION, parametersOf(given), new.target);
    const [start, end] = given;
    const value = start instanceof ICalDate ? new Dur(start, end as ICalDate) : given.at(-1);
    if (value instanceof Dur) this.duration = value;
    else if (typeof value === 'string') this.value = value;
  }

  get value(): string {
    return String(this.duration);
  }

  set value(text: string | null) {
    this.duration = new Dur(text);
  }

  override validate(): void {}
}
