/*
 * Models a journal entry, built from a property list or from a start and a summary, and checks its
 * property counts and status. Every getter it adds throws if its property is missing.
 */
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { ICalDate } from '../dateValues.ts';
import type { PropertyList } from '../PropertyList.ts';
import { DtEnd } from '../property/dates.ts';
import { CalendarComponent } from './CalendarComponent.ts';
import { type ComponentArgs, propertiesOf } from './constructorArgs.ts';
import { checkCounts } from './counts.ts';
import { withGetters } from './withGetters.ts';

/** A journal entry. */
export class VJournal extends withGetters(CalendarComponent, [
  ...(['classification', 'created', 'description', 'startDate', 'lastModified', 'organizer', 'dateStamp'] as const),
  ...(['sequence', 'status', 'summary', 'url', 'recurrenceId', 'uid'] as const),
]) {
  constructor();
  constructor(properties: PropertyList);
  constructor(start: ICalDate, summary: string);
  constructor(...args: ComponentArgs) {
    // The overloads take no end date; `DtEnd` is passed because `propertiesOf` needs a class for
    // one.
    super(Component.VJOURNAL, propertiesOf(args, DtEnd), ComponentFactory.instance);
  }

  protected override validateStructure(): void {
    // Relaxed validation skips the starred names, so UID and DTSTAMP become optional but still may
    // not repeat.
    checkCounts(
      this.properties,
      `1 UID* DTSTAMP*
       ? CLASS CREATED DESCRIPTION DTSTART DTSTAMP LAST-MODIFIED ORGANIZER RECURRENCE-ID SEQUENCE STATUS SUMMARY UID URL`,
    );
    this.assertStatus(['DRAFT', 'FINAL', 'CANCELLED']);
  }
}
