import { textHash } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import type { Component } from './Component.ts';
import { DateTime } from './dateValues.ts';
import { TzAliasContent } from './TzAliasContent.ts';

/** The VTIMEZONE that a calendar declares a zone with. */
interface Declaration extends Component {
  getApplicableObservance(date: DateTime): Component | null;
}

/** A time zone by its name in a calendar. All offsets come from the host, whatever rules the calendar declares. */
export class ICalTimeZone {
  /** `id` is the name as the calendar writes it. */
  constructor(
    readonly vTimeZone: Declaration | null,
    readonly id: string | null = vTimeZone?.getProperty('TZID')?.value ?? null,
  ) {}

  static getTimeZone(id: string | null): ICalTimeZone {
    return new ICalTimeZone(null, id);
  }

  /** The user's own zone as it is now. */
  static getDefault(): ICalTimeZone {
    return ICalTimeZone.getTimeZone(CalendarWrapperUtils.getCurrentTimeZoneID());
  }

  /** The name by which the host knows the zone. */
  getLocalId(): string {
    return TzAliasContent.getLocalTimeZone(this.id);
  }

  /** Whether the calendar's own rules say so; a zone without any has no daylight time. */
  inDaylightTime(date: OVCalendar): boolean {
    return this.vTimeZone?.getApplicableObservance(new DateTime(date))?.name === 'DAYLIGHT';
  }

  /** By declaration alone: two zones without one are equal. */
  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof ICalTimeZone &&
        (this.vTimeZone === other.vTimeZone || !!this.vTimeZone?.equals(other.vTimeZone)))
    );
  }

  hashCode(): number {
    return this.vTimeZone ? textHash(this.id ?? '') : 0;
  }
}
