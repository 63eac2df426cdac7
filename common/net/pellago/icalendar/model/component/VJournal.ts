import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { ICalDate } from '../dateValues.ts';
import type { PropertyList } from '../PropertyList.ts';
import { DtEnd } from '../property/dates.ts';
import { CalendarComponent } from './CalendarComponent.ts';
import { checkCounts } from './counts.ts';
import { type Given, propertiesOf } from './given.ts';
import { withGetters } from './withGetters.ts';

/** Notes on a day. */
export class VJournal extends withGetters(CalendarComponent, [
  ...(['classification', 'created', 'description', 'startDate', 'lastModified', 'organizer', 'dateStamp'] as const),
  ...(['sequence', 'status', 'summary', 'url', 'recurrenceId', 'uid'] as const),
]) {
  constructor();
  constructor(properties: PropertyList);
  constructor(start: ICalDate, summary: string);
  constructor(...given: Given) {
    super(Component.VJOURNAL, propertiesOf(given, DtEnd), ComponentFactory.instance);
  }

  protected override validateStructure(): void {
    checkCounts(
      this.properties,
      `1 UID* DTSTAMP*
       ? CLASS CREATED DESCRIPTION DTSTART DTSTAMP LAST-MODIFIED ORGANIZER RECURRENCE-ID SEQUENCE STATUS SUMMARY UID URL`,
    );
    this.assertStatus(['DRAFT', 'FINAL', 'CANCELLED']);
  }
}
