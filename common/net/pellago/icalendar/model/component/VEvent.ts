/*
 * Models an event and works out when it takes up time. Its end comes from DTEND or is calculated
 * from the start and DURATION, and its busy periods come from the inherited recurrence
 * calculation, limited to a window. Looking up a single occurrence builds on those busy periods,
 * as does the free/busy reply in `VFreeBusy`. Getters in the first list throw when their property
 * is missing, while those in the second return null, which the end calculation relies on.
 */
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Dates, utcTime } from '../../util/Dates.ts';
import { PropertyValidator } from '../../util/validators.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import { ComponentList } from '../ComponentList.ts';
import { Dur } from '../Dur.ts';
import { DateTime, type ICalDate } from '../dateValues.ts';
import { ValidationException } from '../exceptions.ts';
import { Period, PeriodList } from '../Period.ts';
import { Property } from '../Property.ts';
import type { PropertyList } from '../PropertyList.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import { DtEnd, RecurrenceId } from '../property/dates.ts';
import { Transp } from '../property/words.ts';
import { AlarmedComponent } from './AlarmedComponent.ts';
import { type ComponentArgs, propertiesOf } from './constructorArgs.ts';
import { checkCounts } from './counts.ts';
import { withGetters } from './withGetters.ts';

const { DTEND, DTSTART, DURATION } = Property;
const { VALUE } = AbstractParameter;

/** An event, which may recur. */
export class VEvent extends withGetters(
  AlarmedComponent,
  [
    ...(['classification', 'created', 'geographicPos', 'lastModified', 'organizer', 'priority'] as const),
    ...(['dateStamp', 'status', 'transparency', 'url', 'recurrenceId', 'uid'] as const),
  ],
  ['description', 'startDate', 'location', 'sequence', 'summary', 'propertyDuration'],
) {
  constructor();
  constructor(properties: PropertyList, alarms?: ComponentList);
  constructor(start: ICalDate, summary: string);
  constructor(start: ICalDate, end: ICalDate | Dur, summary: string);
  constructor(...args: ComponentArgs) {
    // The second argument is a component list only in the form that starts with a property list;
    // in the other forms it is a date, a duration or the summary, which `propertiesOf` sorts out
    // by type.
    const alarms = args[1] instanceof ComponentList ? args[1] : undefined;
    super(Component.VEVENT, ComponentFactory.instance, propertiesOf(args, DtEnd), alarms);
  }

  get endDate(): DtEnd | null {
    return this.getEndDate(true);
  }

  /** Returns DTEND or, optionally, a new property derived from the start and DURATION. */
  getEndDate(deriveFromDuration: boolean): DtEnd | null {
    const explicit = this.getProperty(DTEND) as DtEnd | null;
    // Nothing is derived when DTEND exists, so the next line returns the event's own property
    // rather than a new one.
    const end = explicit || !deriveFromDuration ? null : this.deriveEnd();
    if (!end) return explicit;
    if (this.startDate?.isUtc) return new DtEnd(utcTime(end.getTimeInMillis()));
    // The start's VALUE parameter is passed on so that the derived end can match the start's type,
    // as `validateStructure` demands of a written DTEND.
    return new DtEnd(Dates.getInstance(end, this.startDate?.getParameter(VALUE) as ICalValue | null));
  }

  /** The start plus DURATION, in the start's zone. Without a DURATION, an all-day event lasts one day. */
  deriveEnd(): OVCalendar | null {
    const start = this.startDate?.getDate();
    if (!start) return null;
    // With no DURATION, an all-day start on 1 March gives an end on 2 March, whereas a start with
    // a time gives an end equal to the start.
    const length = this.propertyDuration?.duration ?? new Dur(start instanceof DateTime ? 0 : 1, 0, 0, 0);
    return length.getTime(start);
  }

  /** The periods that the event occupies within the range; none if it is transparent. `normalise` merges overlaps. */
  getConsumedTime(rangeStart: ICalDate, rangeEnd: ICalDate, normalise = true): PeriodList {
    if (this.getProperty(Property.TRANSP)?.equals(Transp.TRANSPARENT)) return new PeriodList();
    const window = new Period(rangeStart && new DateTime(rangeStart), rangeEnd && new DateTime(rangeEnd));
    const consumed = this.calculateRecurrenceSet(window);
    return normalise ? consumed.normalise() : consumed;
  }

  /** A copy of the event with a RECURRENCE-ID for the occurrence that starts at the date, or null if there is none. */
  getOccurrence(date: ICalDate): VEvent | null {
    const isWholeDay = !(date instanceof DateTime);
    // A whole-day date can't name an occurrence of an event that starts at a time of day.
    if (isWholeDay && this.startDate?.getDate() instanceof DateTime) return null;
    const instant = date.getTimeInMillis();
    // The window is one second long, and merging is off because it would hide starts: occurrences
    // at 9:00-11:00 and 10:00-12:00 would become 9:00-12:00, and the one at 10:00 would not be
    // found.
    const consumed = this.getConsumedTime(utcTime(instant), utcTime(instant + 1000), false);
    // Overlapping the window is not enough, since an occurrence that began earlier may still be
    // running. Only an exact match of the start in milliseconds counts.
    if (![...consumed].some(({ start }) => start.getTimeInMillis() === instant)) return null;
    const occurrence = this.copy() as VEvent;
    occurrence.properties.add(new RecurrenceId(date));
    return occurrence;
  }

  protected override validateStructure(recurse: boolean): void {
    super.validateStructure(recurse);
    // UID and DTSTAMP are listed twice on purpose. Relaxed validation skips the starred names, so
    // they may then be missing, but the plain names still forbid duplicates.
    checkCounts(
      this.properties,
      `1 UID* DTSTAMP*
       ? CLASS CREATED DESCRIPTION DTSTART GEO LAST-MODIFIED LOCATION ORGANIZER PRIORITY DTSTAMP SEQUENCE STATUS SUMMARY
         TRANSP UID URL RECURRENCE-ID`,
    );
    this.assertStatus(['TENTATIVE', 'CONFIRMED', 'CANCELLED'], 'is not applicable for VEVENT');
    const [start, end] = [this.getProperty(DTSTART), this.getProperty(DTEND)];
    if (end) PropertyValidator.instance.assertNone(DURATION, this.properties);
    // A date without a VALUE parameter counts as DATE-TIME, so it matches one that states this
    // type explicitly.
    const typeOf = (date: Property) => date.getParameter(VALUE) ?? ICalValue.DATE_TIME;
    if (start && end && !typeOf(start).equals(typeOf(end))) {
      throw new ValidationException(`Property [${DTEND}] must have the same [${VALUE}] as [${DTSTART}]`);
    }
  }
}
