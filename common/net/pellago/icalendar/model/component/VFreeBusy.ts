/*
 * Builds and checks free/busy components. A request holds a UTC window and perhaps a minimum
 * length. A reply copies that window, gathers the periods that the given events consume, merges
 * them, and then lists either these busy periods or the gaps between them. The presence of a
 * duration in the request decides which of the two is listed.
 */
import { required } from '#core/required.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import type { ComponentList } from '../ComponentList.ts';
import { DateRange } from '../DateRange.ts';
import { Dur } from '../Dur.ts';
import { DateTime } from '../dateValues.ts';
import { ValidationException } from '../exceptions.ts';
import { Period, PeriodList } from '../Period.ts';
import { Property } from '../Property.ts';
import { PropertyList } from '../PropertyList.ts';
import { FbType } from '../parameter/parameters.ts';
import { DtEnd, DtStart } from '../property/dates.ts';
import { PropertyDuration } from '../property/PropertyDuration.ts';
import { FreeBusy } from '../property/structured.ts';
import { DtStamp } from '../property/utcDates.ts';
import { CalendarComponent } from './CalendarComponent.ts';
import { checkCounts } from './counts.ts';
import type { VEvent } from './VEvent.ts';
import { withGetters } from './withGetters.ts';

const { DTEND, DTSTART } = Property;

/** A request for free or busy times, a reply to one, or published busy times. */
export class VFreeBusy extends withGetters(CalendarComponent, [
  ...(['contact', 'startDate', 'endDate', 'propertyDuration', 'dateStamp', 'organizer', 'url', 'uid'] as const),
]) {
  constructor(properties?: PropertyList);
  /**
   * Creates a request and converts the dates to UTC. With a duration, it asks for free times of at least that length.
   */
  constructor(start: DateTime, end: DateTime, duration?: Dur);
  /** Creates the reply to a request: the events' busy times or, if the request has a duration, the free times. */
  constructor(request: VFreeBusy, components: ComponentList);
  constructor(first?: PropertyList | DateTime | VFreeBusy, second?: DateTime | ComponentList, third?: Dur) {
    super(Component.VFREEBUSY, first instanceof PropertyList ? first : undefined, ComponentFactory.instance);
    // A given list is used as it stands, without an added DTSTAMP; the other forms, including the
    // one without arguments, get one.
    if (first instanceof PropertyList) return;
    this.properties.add(new DtStamp());
    if (first instanceof VFreeBusy)
      this.answer(first, required(second as ComponentList, 'There are no components to answer from.'));
    else if (first) this.addWindow(first, second as DateTime, third);
  }

  protected override validateStructure(): void {
    // In relaxed validation the starred UID and DTSTAMP may be missing, but the second line still
    // allows each at most once. The last line bans recurrence properties altogether.
    checkCounts(
      this.properties,
      `1 UID* DTSTAMP*
       ? CONTACT DTSTART DTEND DURATION DTSTAMP ORGANIZER UID URL
       0 RRULE EXRULE RDATE EXDATE`,
    );
    const [start, end] = [DTSTART, DTEND].map((name) => this.getProperty(name) as DtStart | DtEnd | null);
    for (const date of [start, end]) {
      if (date && !date.isUtc) throw new ValidationException(`${date.name} must be specified in UTC time`);
    }
    // The comparison is strict, so a window whose start equals its end is rejected. The check
    // applies only when both properties exist.
    if (start && end && !start.getDate()?.before(end.getDate())) {
      throw new ValidationException(`Property [${DTEND}] must be later in time than [${DTSTART}]`);
    }
  }

  private addWindow(start: DateTime, end: DateTime, duration?: Dur | null): void {
    // The flag asks for UTC, which `validateStructure` requires of both dates.
    this.properties.add(new DtStart(start, true));
    this.properties.add(new DtEnd(end, true));
    if (duration) this.properties.add(new PropertyDuration(duration));
  }

  private answer(request: VFreeBusy, components: ComponentList): void {
    // These getters throw if the request lacks DTSTART or DTEND, so a reply can't be built from an
    // incomplete window.
    const [start, end] = [request.startDate.getDate(), request.endDate.getDate()] as [DateTime, DateTime];
    // The lookup comes first because the `propertyDuration` getter throws when there is no
    // DURATION, which here just means that busy times are wanted.
    const duration = request.getProperty(Property.DURATION) && request.propertyDuration.duration;
    this.addWindow(start, end, duration);
    const range = new DateRange(start && new DateTime(start), end && new DateTime(end));
    const busy = busyPeriods(components, range);
    const times = duration ? freeTimes(busy, range, duration) : new FreeBusy(busy);
    // When the list of periods is empty, no FREEBUSY is added and the reply carries just the
    // stamp, the window and any duration.
    if (!times.periods?.isEmpty()) this.properties.add(times);
  }
}

/** The merged periods of the events that overlap the range, in UTC. */
function busyPeriods(components: ComponentList, range: DateRange): PeriodList {
  const consumed = new PeriodList();
  for (const event of components.getComponents(Component.VEVENT).toArrayList() as VEvent[]) {
    // Merging is off for each event because one pass over the periods of all events follows, which
    // also joins overlaps between different events.
    consumed.addAll(event.getConsumedTime(range.rangeStart, range.rangeEnd, false));
  }
  const busy = new PeriodList();
  for (const period of consumed.normalise()) if (range.intersects(period)) busy.add(period);
  return busy;
}

/** The gaps between the busy periods within the range that are at least as long as the duration. */
function freeTimes(busy: PeriodList, { rangeStart, rangeEnd }: DateRange, duration: Dur): FreeBusy {
  const times = new FreeBusy();
  times.getParameters().add(FbType.FREE);
  // `free` is the earliest moment not yet covered by a busy period. It only moves forward, so a
  // period that began before the range can't pull it back.
  let free = new DateTime(rangeStart);
  const end = new DateTime(rangeEnd);
  // The extra entry at the end of the range makes the loop test the gap after the last busy period
  // too. With no busy periods, it tests the whole range.
  for (const { start, end: next } of [...busy, { start: end, end }]) {
    // A gap of exactly the requested length counts. For a range of 9:00-17:00, busy times
    // 10:00-11:00 and 12:00-13:00 and a duration of 90 minutes, the first two gaps are too short
    // and the result is 13:00-17:00.
    if (!duration.getTime(free).after(start)) times.periods?.add(new Period(free, new Dur(free, start)));
    if (next.after(free)) free = next;
  }
  return times;
}
