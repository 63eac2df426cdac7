import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { Dur } from '../Dur.ts';
import type { DateTime } from '../dateValues.ts';
import type { Validator } from '../exceptions.ts';
import { Property } from '../Property.ts';
import { PropertyList } from '../PropertyList.ts';
import { Trigger } from '../property/utcDates.ts';
import type { Method } from '../property/words.ts';
import { CalendarComponent } from './CalendarComponent.ts';
import { checkCounts } from './counts.ts';
import { withGetters } from './withGetters.ts';

/** The properties that each ACTION requires, in the notation of `checkCounts`. */
const COUNTS_BY_ACTION = new Map([
  ['AUDIO', '? ATTACH'],
  ['DISPLAY', '1 DESCRIPTION'],
  ['EMAIL', '1 DESCRIPTION SUMMARY + ATTENDEE'],
  ['PROCEDURE', '1 ATTACH ? DESCRIPTION'],
]);

/** A reminder for an event or a task. */
export class VAlarm extends withGetters(CalendarComponent, [
  ...(['action', 'trigger', 'propertyDuration', 'repeat', 'attachment', 'description', 'summary'] as const),
]) {
  constructor(properties?: PropertyList);
  /** Triggers at an absolute time, or at an offset from the start of its event. */
  constructor(trigger: DateTime | Dur);
  constructor(given: PropertyList | DateTime | Dur = new PropertyList()) {
    const properties = given instanceof PropertyList ? given : new PropertyList();
    if (given !== properties) properties.add(new Trigger(given as DateTime | Dur));
    super(Component.VALARM, properties, ComponentFactory.instance);
  }

  /** The rules are the same for every method. */
  override getValidator(_method: Method): Validator {
    return {
      validate: () => checkCounts(this.properties, '1 ACTION TRIGGER ? DESCRIPTION DURATION REPEAT SUMMARY'),
    };
  }

  protected override validateStructure(): void {
    const { properties } = this;
    checkCounts(properties, '1 ACTION TRIGGER ? DURATION REPEAT');
    if (this.getProperty(Property.DURATION) || this.getProperty(Property.REPEAT)) {
      checkCounts(properties, '1 DURATION REPEAT');
    }
    const { action } = this;
    const counts = action.getParameters().isEmpty && COUNTS_BY_ACTION.get(action.value ?? '');
    if (counts) checkCounts(properties, counts);
  }
}
