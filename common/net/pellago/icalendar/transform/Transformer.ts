/*
 * Changes a calendar as a whole: the public method turns its argument into a calendar, and a
 * subclass supplies the actual edit. The publishing variant works on the object it receives and
 * returns that same object, so a caller who still needs the old state has to copy it first.
 */
import { Component } from '../model/Component.ts';
import type { ICalCalendar } from '../model/ICalCalendar.ts';
import { Property } from '../model/Property.ts';
import { ICalSequence } from '../model/property/structured.ts';
import { Method } from '../model/property/words.ts';
import { Calendars } from '../util/Calendars.ts';

/** Transforms a calendar. A single component is wrapped in a calendar first. */
export abstract class Transformer {
  transform(given: ICalCalendar | Component): ICalCalendar {
    return this.transformCalendar(given instanceof Component ? Calendars.wrap(given) : given);
  }

  protected abstract transformCalendar(calendar: ICalCalendar): ICalCalendar;
}

/** Sets METHOD:PUBLISH and increments each component's SEQUENCE, in place. */
export class PublishTransformer extends Transformer {
  protected override transformCalendar(calendar: ICalCalendar): ICalCalendar {
    const { properties, components } = calendar;
    const method = properties.getProperty(Property.METHOD);
    // The METHOD found goes first, or it would stand beside PUBLISH.
    if (method) properties.remove(method);
    properties.add(Method.PUBLISH);
    for (const component of components.toArrayList()) {
      const sequence = component.getProperty(Property.SEQUENCE) as ICalSequence | null;
      if (sequence) component.properties.remove(sequence);
      // Without a SEQUENCE the component gets 0, and a 2 becomes 3, so publishing the same
      // calendar twice counts up twice.
      component.properties.add(new ICalSequence(sequence ? sequence.sequenceNo + 1 : 0));
    }
    return calendar;
  }
}
