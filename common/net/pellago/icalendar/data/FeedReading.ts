import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { AbstractParameter } from '../model/AbstractParameter.ts';
import { Component } from '../model/Component.ts';
import { isSameName } from '../model/Content.ts';
import { VEvent } from '../model/component/VEvent.ts';
import { VTimeZone } from '../model/component/VTimeZone.ts';
import { XComponent } from '../model/component/XComponent.ts';
import { DateTime, ICalDate } from '../model/dateValues.ts';
import { ParameterFactoryRegistry } from '../model/ParameterFactoryImpl.ts';
import { Property } from '../model/Property.ts';
import { PropertyFactoryRegistry } from '../model/PropertyFactoryImpl.ts';
import { TzId } from '../model/parameter/parameters.ts';
import type { ExDate } from '../model/property/dateLists.ts';
import type { RecurrenceId } from '../model/property/dates.ts';
import type { RRule } from '../model/property/structured.ts';
import type { Recur } from '../model/Recur.ts';
import { TimeZoneRegistryFactory } from '../model/TimeZoneRegistryFactory.ts';
import { TzAliasContent } from '../model/TzAliasContent.ts';
import { utcTime } from '../util/Dates.ts';
import { CalendarEvent } from './CalendarEvent.ts';
import { ContentHandlerImpl } from './ContentHandlerImpl.ts';
import { isKnown, standInFor } from './standIn.ts';

const { DESCRIPTION, DTEND, DTSTART, DURATION, EXDATE, LOCATION, RDATE, RECURRENCE_ID, RRULE } = Property;
const { SEQUENCE, STATUS, SUMMARY, TZID, TZOFFSETFROM, TZOFFSETTO, UID } = Property;
const [NAME, TIME_ZONE, PLACE] = ['X-WR-CALNAME', 'X-WR-TIMEZONE', 'X-LIC-LOCATION'];
const WANTED = new Set([
  ...[NAME, TIME_ZONE, PLACE, TZID, UID, SUMMARY, DESCRIPTION, LOCATION, SEQUENCE, STATUS],
  ...[DTSTART, DTEND, DURATION, RRULE, EXDATE, RECURRENCE_ID],
]);

/** What tells when and how the clocks of a zone are changed. */
const CHANGES = new Set([DTSTART, TZOFFSETFROM, TZOFFSETTO, RRULE, RDATE]);

const PARAMETERS = [AbstractParameter.VALUE, AbstractParameter.TZID];
/** More than there are on earth. To look for one that doesn't exist takes the host a while. */
const MOST_ZONES = 1000;
/** A zone tells its whole history in some hundred; to compare it with others takes time as well. */
const MOST_CHANGE_LINES = 3000;

/**
 * Makes records of a feed's events as they come, so that no more than one event is held. Nobody can mend the feeds of
 * others: what can't be read in an event is left out, and the rest shows.
 * @internal
 */
export class FeedReading extends ContentHandlerImpl {
  private readonly records: CalendarEvent[] = [];
  private readonly series = new Series();
  /** Rules whose end may have to be moved when the zone of the feed is known. */
  private readonly openRules = new Map<CalendarEvent, Recur>();
  /** The properties that can't be read in the current component. */
  private readonly lost = new Set<string>();
  private readonly zones = new Set<string>();
  private changeLines = 0;
  /** Whether zones were declared after events that go by them: another reading, with the stand-ins, puts them right. */
  needsZonesFirst = false;

  /** The stand-ins are names that the host knows, by those that the feed declares. */
  constructor(readonly standIns = new Map<string, string>()) {
    const zones = TimeZoneRegistryFactory.instance.createRegistry();
    super(zones, new PropertyFactoryRegistry(), new ParameterFactoryRegistry());
  }

  /** One record an event, in the order of the feed. The zone of the feed may have come last. */
  finishRecords(): CalendarEvent[] {
    const calendar = this.finish();
    const calendarName = calendar.getProperty(NAME)?.value ?? '';
    const declared = calendar.getComponent(Component.VTIMEZONE)?.getProperty(TZID);
    const name = (calendar.getProperty(TIME_ZONE) ?? declared)?.value ?? '';
    const timeZone = TzAliasContent.getLocalTimeZone(this.standIns.get(name) ?? name);
    for (const record of this.records) {
      Object.assign(record, { calendarName, timeZone });
      if (record.isAllDay) continue;
      record.dueStart = record.dueStart && inZone(record.dueStart, timeZone);
      record.dueEnd = record.dueEnd && inZone(record.dueEnd, timeZone);
    }
    for (const [record, rule] of this.openRules) record.repeatFlag = flagOf(endByOwnClock(rule, timeZone));
    this.series.leaveOutOverrides();
    return this.records;
  }

  wants(property: string): boolean {
    if (this.open.length <= 1) return WANTED.has(property.toUpperCase());
    const [zone] = this.open;
    if (this.open.length > 2 || !(zone instanceof VTimeZone) || !CHANGES.has(property.toUpperCase())) return false;
    const name = zone.getProperty(TZID)?.value ?? '';
    if (this.changeLines === MOST_CHANGE_LINES || !this.isUndecided(name) || isKnown(name)) return false;
    this.changeLines++;
    return true;
  }

  /** Takes the parameters that tell how a date is written, each once: thousands of them would take their time. */
  override parameter(name: string, value: string): void {
    const known = PARAMETERS.find((wanted) => isSameName(wanted, name));
    if (!known || this.property?.getParameter(known)) return;
    if (known !== TZID) {
      super.parameter(name, value);
      return;
    }
    const zone = TzId.createParameter(name, value).value;
    if (this.zones.size === MOST_ZONES && !this.zones.has(zone)) return;
    this.zones.add(zone);
    super.parameter(name, this.standIns.get(zone) ?? value);
  }

  unreadable(_failure: unknown, lineNo: number): void {
    const { name = '' } = this.property ?? {};
    this.lost.add(name);
    // What stands in the line is private, also within the failure.
    Log.w('CalendarUtils', `Leaving out what can't be read of ${name} in line ${lineNo}`);
  }

  override startComponent(name: string): void {
    if (this.open.length === 0) this.lost.clear();
    super.startComponent(name);
  }

  protected override addToCalendar(component: Component): void {
    if (component instanceof VTimeZone) this.addZone(component);
    else if (component instanceof VEvent && !this.hasLost(component, DTSTART)) this.addEvent(component);
  }

  /** An event may hold components that are newer than this program. */
  protected override createComponent(name: string): Component {
    try {
      return super.createComponent(name);
    } catch (failure) {
      if (this.open.length === 0) throw failure;
      return new XComponent(name);
    }
  }

  private hasLost(event: VEvent, property: string): boolean {
    return this.lost.has(property) && !event.getProperty(property);
  }

  /** Of two declarations by one name the first counts, so that another reading finds the same, and needn't look. */
  private isUndecided(name: string): boolean {
    return !this.standIns.has(name) && this.standIns.size < MOST_ZONES;
  }

  private addZone(zone: VTimeZone): void {
    super.addToCalendar(zone);
    const name = zone.getProperty(TZID)?.value;
    if (!name || !this.isUndecided(name)) return;
    const standIn = standInFor(zone);
    this.standIns.set(name, standIn ?? name);
    if (standIn && this.zones.has(name)) this.needsZonesFirst = true;
  }

  private addEvent(event: VEvent): void {
    const record = recordOf(event);
    const isCancelled = event.getProperty(STATUS)?.value === 'CANCELLED';
    if (!isCancelled) this.records.push(record);
    if (!this.hasLost(event, RECURRENCE_ID)) this.series.add(record, isCancelled);
    const { recur } = (event.getProperty(RRULE) ?? {}) as Partial<RRule>;
    if (!recur) return;
    record.repeatFlag = flagOf(recur);
    const { hour, minute, second } = recur.getUntil() ?? {};
    if (minute === 59 && second === 59 && hour !== 23) this.openRules.set(record, recur);
  }
}

/** Knows which records stand for single occurrences of others. */
class Series {
  /** By the identifier that the records of a series share. */
  private readonly masters = new Map<string, CalendarEvent>();
  private readonly overrides = new Map<string, Map<number, OVCalendar>>();

  add(record: CalendarEvent, isCancelled: boolean): void {
    const { uid, recurrenceId, originalStartTime } = record;
    if (!uid) return;
    if (!recurrenceId) {
      if (!isCancelled) this.masters.set(uid, record);
    } else if (originalStartTime) {
      let starts = this.overrides.get(uid);
      if (!starts) this.overrides.set(uid, (starts = new Map()));
      starts.set(originalStartTime.getTimeInMillis(), originalStartTime);
    }
  }

  /** Else an occurrence that was moved or cancelled would also show where it was. */
  leaveOutOverrides(): void {
    for (const [uid, starts] of this.overrides) {
      const master = this.masters.get(uid);
      if (master) master.exDates = [...(master.exDates ?? []), ...starts.values()];
    }
  }
}

/** All that the event says by itself, with its times on the clocks on which it writes them. */
function recordOf(event: VEvent): CalendarEvent {
  const record = new CalendarEvent();
  record.uid = event.getProperty(UID)?.value ?? null;
  record.title = event.summary?.value ?? '';
  record.content = event.description?.value ?? null;
  record.location = event.location?.value ?? null;
  record.sequence = event.sequence?.sequenceNo ?? -1;
  record.exDates = exceptionsOf(event);
  const [start, end] = [event.startDate?.getDate() ?? null, endOf(event)];
  record.isAllDay = isWholeDay(start ?? end);
  record.dueStart = start && record.isAllDay ? midnightOf(start) : start;
  record.dueEnd = end && record.isAllDay ? midnightOf(end) : end;
  record.repeatFirstDate = record.dueStart;
  const occurrence = event.getProperty(RECURRENCE_ID) as RecurrenceId | null;
  if (occurrence) {
    if (!occurrence.isUtc) occurrence.isUtc = true;
    record.recurrenceId = occurrence.value;
    record.originalStartTime = CalendarWrapperUtils.parseServerDate(record.recurrenceId);
  }
  return record;
}

/** A mistyped duration may lead beyond all dates that the interface can show. */
function endOf(event: VEvent): OVCalendar | null {
  const end = event.getEndDate(false)?.getDate() ?? event.deriveEnd();
  return end && Math.abs(end.year) > 9999 ? null : end;
}

/** The occurrences that an event leaves out; a whole day is midnight by the user's clock. */
export function exceptionsOf(event: VEvent): OVCalendar[] {
  if (!event.getProperty(EXDATE)) return [];
  const exceptions = event.getProperties(EXDATE).toArrayList() as ExDate[];
  return exceptions
    .flatMap(({ dates }) => dates?.toArrayList() ?? [])
    .map((date) => (isWholeDay(date) ? midnightOf(date) : date));
}

export function isWholeDay(date: OVCalendar | null): boolean {
  return date instanceof ICalDate && !(date instanceof DateTime);
}

/** Whole days are the same days wherever the user is. */
function midnightOf({ year, month, day }: OVCalendar): OVCalendar {
  return CalendarWrapperUtils.getInstance(year, month, day, 0, 0, 0);
}

function inZone(date: OVCalendar, timeZone: string): OVCalendar {
  if (date.timeZoneId === timeZone) return date;
  return CalendarWrapperUtils.getInstanceByTimeAndZone(date.getTimeInMillis(), timeZone);
}

function flagOf(rule: Recur): string {
  return `RRULE:${rule}`;
}

/** Some feeds write the end of a rule by their own clock, and mark it as UTC all the same. */
function endByOwnClock(rule: Recur, timeZone: string): Recur {
  const utc = CalendarWrapperUtils.getGMTTimeZoneId();
  const end = CalendarWrapperUtils.convertDateFromOneTimeZoneToAnotherTimeZone(timeZone, rule.getUntil(), utc);
  if (end?.hour === 23 && end.minute === 59 && end.second === 59) rule.setUntil(utcTime(end.getTimeInMillis()));
  return rule;
}
