/*
 * Wraps a `Dur`, which can be given as it is, as text to parse or as the span between two dates.
 * The property keeps a null `duration` until one of these is supplied.
 */
import { Dur } from '../Dur.ts';
import { ICalDate } from '../dateValues.ts';
import { Property } from '../Property.ts';
import { NamedProperty, type PropertyArgs, parametersOf } from './kinds.ts';

/** The DURATION property, an alternative to DTEND or DUE. */
export class PropertyDuration extends NamedProperty {
  duration: Dur | null = null;

  constructor(...args: PropertyArgs<Dur | string> | [start: ICalDate, end: ICalDate]) {
    super(Property.DURATION, parametersOf(args), new.target);
    const [start, end] = args;
    // The value is the last argument, with or without a parameter list before it.
    const value = start instanceof ICalDate ? new Dur(start, end as ICalDate) : args.at(-1);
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
