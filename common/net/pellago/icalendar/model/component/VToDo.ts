/*
 * Models a task, which is built like an event except that its second date becomes a DUE property.
 * Validation runs the inherited checks first, then the property counts, the status and the rule
 * that DUE and DURATION exclude each other. Every getter it adds throws if the property is
 * missing, so test with `getProperty` before reading an optional one.
 */
import { PropertyValidator } from '../../util/validators.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { Dur } from '../Dur.ts';
import type { ICalDate } from '../dateValues.ts';
import { Property } from '../Property.ts';
import type { PropertyList } from '../PropertyList.ts';
import { Due } from '../property/dates.ts';
import { AlarmedComponent } from './AlarmedComponent.ts';
import { type ComponentArgs, propertiesOf } from './constructorArgs.ts';
import { checkCounts } from './counts.ts';
import { withGetters } from './withGetters.ts';

/** A task. */
export class VToDo extends withGetters(AlarmedComponent, [
  ...(['classification', 'dateCompleted', 'created', 'description', 'startDate', 'geographicPos'] as const),
  ...(['lastModified', 'location', 'organizer', 'percentComplete', 'priority', 'dateStamp', 'sequence'] as const),
  ...(['status', 'summary', 'url', 'recurrenceId', 'propertyDuration', 'due', 'uid'] as const),
]) {
  constructor();
  constructor(properties: PropertyList);
  constructor(start: ICalDate, summary: string);
  constructor(start: ICalDate, due: ICalDate | Dur, summary: string);
  constructor(...args: ComponentArgs) {
    // A `Dur` in second place becomes a DURATION instead of a DUE.
    super(Component.VTODO, ComponentFactory.instance, propertiesOf(args, Due));
  }

  protected override validateStructure(recurse: boolean): void {
    super.validateStructure(recurse);
    // With relaxed validation, UID and DTSTAMP may be absent because the starred names are
    // skipped, but neither may occur twice.
    checkCounts(
      this.properties,
      `1 UID* DTSTAMP*
       ? CLASS COMPLETED CREATED DESCRIPTION DTSTAMP DTSTART GEO LAST-MODIFIED LOCATION ORGANIZER PERCENT-COMPLETE PRIORITY
         RECURRENCE-ID SEQUENCE STATUS SUMMARY UID URL`,
    );
    this.assertStatus(['NEEDS-ACTION', 'COMPLETED', 'IN-PROCESS', 'CANCELLED']);
    if (this.getProperty(Property.DUE)) PropertyValidator.instance.assertNone(Property.DURATION, this.properties);
  }
}
