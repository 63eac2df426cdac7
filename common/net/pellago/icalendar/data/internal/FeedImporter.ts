import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { AbstractParameter } from '../../model/AbstractParameter.ts';
import { Component } from '../../model/Component.ts';
import { isSameName } from '../../model/Content.ts';
import { VEvent } from '../../model/component/VEvent.ts';
import { VTimeZone } from '../../model/component/VTimeZone.ts';
import { XComponent } from '../../model/component/XComponent.ts';
import { DateTime } from '../../model/dateValues.ts';
import { CalendarException, TooComplexException } from '../../model/exceptions.ts';
import { ICalTimeZone } from '../../model/ICalTimeZone.ts';
import { ParameterFactoryRegistry } from '../../model/ParameterFactoryImpl.ts';
import { Property } from '../../model/Property.ts';
import { PropertyFactoryRegistry } from '../../model/PropertyFactoryImpl.ts';
import { ICalValue } from '../../model/parameter/ICalValue.ts';
import { TzId } from '../../model/parameter/parameters.ts';
import { ExDate } from '../../model/property/dateLists.ts';
import type { RecurrenceId } from '../../model/property/dates.ts';
import type { RRule } from '../../model/property/structured.ts';
import type { Recur } from '../../model/Recur.ts';
import { TimeZoneRegistryFactory } from '../../model/TimeZoneRegistryFactory.ts';
import { TzAliasContent } from '../../model/TzAliasContent.ts';
import type { CalendarEvent } from '../CalendarEvent.ts';
import { ContentHandlerImpl } from '../ContentHandlerImpl.ts';
import { inZone, recordOf } from './eventRecord.ts';
import { SeriesIndex } from './SeriesIndex.ts';
import { isKnown, substituteFor, zoneOfDisplayName } from './substituteZone.ts';
import { correctUntil, placeFloatingUntil } from './until.ts';

const { DESCRIPTION, DTEND, DTSTART, DURATION, EXDATE, LOCATION, RDATE, RECURRENCE_ID, RRULE } = Property;
const { SEQUENCE, STATUS, SUMMARY, TZID, TZOFFSETFROM, TZOFFSETTO, UID } = Property;
const [CALENDAR_NAME, CALENDAR_ZONE, ZONE_LOCATION] = ['X-WR-CALNAME', 'X-WR-TIMEZONE', 'X-LIC-LOCATION'];
const WANTED_PROPERTIES = new Set([
  ...[CALENDAR_NAME, CALENDAR_ZONE, ZONE_LOCATION, TZID, UID, SUMMARY, DESCRIPTION, LOCATION, SEQUENCE, STATUS],
  ...[DTSTART, DTEND, DURATION, RRULE, EXDATE, RECURRENCE_ID],
]);
const DATE_PROPERTIES = new Set([DTSTART, DTEND, EXDATE, RDATE, RECURRENCE_ID]);

/** The properties of an observance that define a zone's transitions. */
const TRANSITION_PROPERTIES = new Set([DTSTART, TZOFFSETFROM, TZOFFSETTO, RRULE, RDATE]);

const WANTED_PARAMETERS = [AbstractParameter.VALUE, AbstractParameter.TZID];
/** Limits the zone names per feed, because the host is slow to look up a name that doesn't exist. */
const MAX_ZONES = 1000;
/** Limits the time spent matching declared zones. The whole history of one zone takes a few hundred lines. */
const MAX_TRANSITION_LINES = 3000;
/** Each unreadable property or parameter costs an exception. No real feed has nearly as many. */
const MAX_UNREADABLE = 100_000;
/** Limits the components, the dates and the parts of rules. A real feed of 20 MB, which takes seconds, has half as many. */
const MAX_VALUES = 500_000;
/** For a zone name or a recurrence rule. A rule that lists every day of the year twice has 3100 characters. */
const MAX_VALUE_LENGTH = 10_000;

/** What is collected from one VCALENDAR and completed at its end, because its name and zone may follow the events. */
class CalendarState {
  readonly records: CalendarEvent[] = [];
  /** Rules whose UNTIL depends on the calendar's zone. */
  readonly pendingRules = new Map<CalendarEvent, Recur>();
}

/** What is noted about one event while its properties are parsed. */
class EventState {
  /** The names of the unreadable properties. */
  readonly unreadableNames = new Set<string>();
  /** The properties with times that have no zone, and their original text. */
  readonly floating = new Map<Property, string>();
}

/**
 * Turns each event of a feed into a record as soon as it is parsed, so that only one VEVENT is in memory at a time.
 * Users can't repair other people's feeds, so an unreadable property is skipped and the rest is kept.
 */
export class FeedImporter extends ContentHandlerImpl {
  readonly readsAllCalendars = true;
  private readonly records: CalendarEvent[] = [];
  private readonly series = new SeriesIndex();
  private currentCalendar = new CalendarState();
  private currentEvent = new EventState();
  private readonly usedZones = new Set<string>();
  private transitionLines = 0;
  private unreadableCount = 0;
  private valueCount = 0;

  /**
   * @param substitutes Maps the zone names that the feed declares to names that the host knows.
   * @param zonesOnly Skips the events, to collect the substitutes in advance.
   */
  constructor(
    private readonly substitutes: Map<string, string>,
    private readonly zonesOnly = false,
  ) {
    const zones = TimeZoneRegistryFactory.instance.createRegistry();
    super(zones, new PropertyFactoryRegistry(), new ParameterFactoryRegistry());
  }

  /** Returns one record per event, in the order of the feed. */
  finishRecords(): CalendarEvent[] {
    this.series.excludeOverrides();
    return this.records;
  }

  /** Applies the calendar's name and zone to its records. */
  override endCalendar(): void {
    const calendar = this.finish();
    const calendarName = calendar.getProperty(CALENDAR_NAME)?.value ?? '';
    const declared = calendar.getComponent(Component.VTIMEZONE)?.getProperty(TZID);
    const zoneName = (calendar.getProperty(CALENDAR_ZONE) ?? declared)?.value ?? '';
    const timeZone = TzAliasContent.getLocalTimeZone(this.substituteOf(zoneName) ?? zoneName);
    const { records, pendingRules } = this.currentCalendar;
    this.currentCalendar = new CalendarState();
    for (const record of records) {
      this.records.push(record);
      Object.assign(record, { calendarName, timeZone });
      if (record.isAllDay) continue;
      record.dueStart = record.dueStart && inZone(record.dueStart, timeZone);
      record.dueEnd = record.dueEnd && inZone(record.dueEnd, timeZone);
    }
    for (const [record, rule] of pendingRules) {
      correctUntil(rule, record.isAllDay, timeZone, zoneName !== '');
      record.repeatFlag = `RRULE:${rule}`;
    }
    calendar.properties.clear();
    calendar.components.clear();
  }

  wants(property: string): boolean {
    const [outermost] = this.open;
    if (this.zonesOnly && !(outermost instanceof VTimeZone)) return false;
    if (this.open.length <= 1) return WANTED_PROPERTIES.has(property.toUpperCase());
    if (this.open.length > 2 || !(outermost instanceof VTimeZone)) return false;
    if (!TRANSITION_PROPERTIES.has(property.toUpperCase())) return false;
    const name = outermost.getProperty(TZID)?.value ?? '';
    if (this.transitionLines === MAX_TRANSITION_LINES || !this.isNewZone(name) || isKnown(name)) return false;
    this.transitionLines++;
    return true;
  }

  hasDate(property: string): boolean {
    return DATE_PROPERTIES.has(property.toUpperCase());
  }

  /** Keeps only the first VALUE and the first TZID, so that a line with thousands of parameters stays cheap. */
  override parameter(name: string, value: string): void {
    const wanted = WANTED_PARAMETERS.find((candidate) => isSameName(candidate, name));
    if (!wanted || value.length > MAX_VALUE_LENGTH || this.property?.getParameter(wanted)) return;
    if (wanted !== TZID) {
      super.parameter(name, value);
      return;
    }
    const zone = TzId.createParameter(name, value).value;
    if (this.usedZones.size === MAX_ZONES && !this.usedZones.has(zone)) return;
    this.usedZones.add(zone);
    super.parameter(name, this.substituteOf(zone) ?? value);
  }

  override propertyValue(value: string): void {
    const { property } = this;
    if (property?.name === RRULE && value.length > MAX_VALUE_LENGTH)
      throw new CalendarException('The rule is too long');
    if (property && (property.name === RRULE || DATE_PROPERTIES.has(property.name)))
      this.countValues(value.split(',').length);
    if (property && this.open.at(-1) instanceof VEvent && !property.getParameter(TZID)) {
      const text = value.trim();
      const { floating } = this.currentEvent;
      // Some publishers leave out VALUE=DATE on all-day events.
      if (property.name === DTSTART && /^\d{8}$/.test(text)) property.getParameters().replace(ICalValue.DATE);
      if (property.name === EXDATE && /T[\d:]+(?:,|$)/.test(text)) floating.set(property, text);
      if (property.name === RRULE && /UNTIL=[\d-]+T[\d:]+(?:;|$)/.test(text)) floating.set(property, text);
    }
    super.propertyValue(value);
  }

  unreadable(error: unknown, lineNo: number): void {
    if (error instanceof TooComplexException) throw error;
    if (++this.unreadableCount > MAX_UNREADABLE) throw new CalendarException('Too much of the feed is unreadable');
    const { name = '' } = this.property ?? {};
    this.currentEvent.unreadableNames.add(name);
    // The error isn't logged, because its message may quote private text.
    Log.w('CalendarUtils', `Leaving out what can't be read of ${name} in line ${lineNo}`);
  }

  override startComponent(name: string): void {
    this.countValues(1);
    if (this.open.length === 0) this.currentEvent = new EventState();
    super.startComponent(name);
  }

  protected override addToCalendar(component: Component): void {
    if (component instanceof VTimeZone) this.addZone(component);
    else if (component instanceof VEvent && !this.zonesOnly && !this.isLost(component, DTSTART))
      this.addEvent(component);
  }

  /**
   * Skips components that are newer than this program. A top-level name in lower case still fails the feed: skipping
   * "vevent" would silently give an empty calendar.
   */
  protected override createComponent(name: string): Component {
    try {
      return super.createComponent(name);
    } catch (error) {
      if (this.open.length === 0 && name !== name.toUpperCase()) throw error;
      return new XComponent(name);
    }
  }

  private countValues(count: number): void {
    this.valueCount += count;
    if (this.valueCount > MAX_VALUES) throw new TooComplexException('The feed has too many dates');
  }

  /** Whether the event had the property, but only in an unreadable form. */
  private isLost(event: VEvent, property: string): boolean {
    return this.currentEvent.unreadableNames.has(property) && !event.getProperty(property);
  }

  /** A declaration takes precedence over the place or the offset in the zone's name. */
  private substituteOf(name: string): string | null {
    const substitute = this.substitutes.get(name) ?? name;
    return substitute === name ? zoneOfDisplayName(name) : substitute;
  }

  /** The first declaration of a name wins, so a second pass doesn't have to match the zones again. */
  private isNewZone(name: string): boolean {
    return !this.substitutes.has(name) && this.substitutes.size < MAX_ZONES;
  }

  private addZone(zone: VTimeZone): void {
    super.addToCalendar(zone);
    const name = zone.getProperty(TZID)?.value;
    if (name && this.isNewZone(name)) this.substitutes.set(name, substituteFor(zone) ?? name);
  }

  private addEvent(event: VEvent): void {
    const { floating } = this.currentEvent;
    const start = event.startDate?.getDate() ?? null;
    if (start instanceof DateTime && floating.size > 0) this.placeFloatingExceptions(event, start);
    // Copied first, because making the record converts it to UTC.
    const occurrence = (event.getProperty(RECURRENCE_ID) as RecurrenceId | null)?.getDate();
    const writtenId = occurrence instanceof DateTime ? new DateTime(occurrence) : null;
    const record = recordOf(event);
    const isCancelled = event.getProperty(STATUS)?.value === 'CANCELLED';
    if (!isCancelled) this.currentCalendar.records.push(record);
    if (!this.isLost(event, RECURRENCE_ID)) this.series.add(record, isCancelled, writtenId);

    const property = event.getProperty(RRULE) as RRule | null;
    if (!property?.recur) return;
    const { recur } = property;
    if (floating.has(property)) placeFloatingUntil(recur, start);
    else if (recur.getUntil() instanceof DateTime) this.currentCalendar.pendingRules.set(record, recur);
    record.repeatFlag = `RRULE:${recur}`;
  }

  /** Parses them again in the zone of the start, since the user's zone may have moved a time that it skips. */
  private placeFloatingExceptions(event: VEvent, start: OVCalendar): void {
    for (const property of event.getProperties(EXDATE).toArrayList()) {
      const text = this.currentEvent.floating.get(property);
      if (!text || !(property instanceof ExDate) || !property.dates?.type.equals(ICalValue.DATE_TIME)) continue;
      property.setTimeZone(ICalTimeZone.getTimeZone(start.timeZoneId));
      property.value = text;
    }
  }
}
