import { textHash } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import type { VTimeZone } from './component/VTimeZone.ts';
import { DateTime } from './dateValues.ts';
import { TzAliasContent } from './TzAliasContent.ts';

/** A time zone named in a calendar. Its offsets always come from the host, not from the calendar's own rules. */
export class ICalTimeZone {
  /** `id` is the name as written in the calendar. */
  constructor(
    readonly vTimeZone: VTimeZone | null,
    readonly id: string | null = vTimeZone?.getProperty('TZID')?.value ?? null,
  ) {}

  static getTimeZone(id: string | null): ICalTimeZone {
    return new ICalTimeZone(null, id);
  }

  /** The user's current zone. */
  static getDefault(): ICalTimeZone {
    return ICalTimeZone.getTimeZone(CalendarWrapperUtils.getCurrentTimeZoneID());
  }

  /** The name by which the host knows the zone. */
  getLocalId(): string {
    return TzAliasContent.getLocalTimeZone(this.id);
  }

  /** Goes by the calendar's own rules; false for a zone that isn't declared. */
  inDaylightTime(date: OVCalendar): boolean {
    return this.vTimeZone?.getApplicableObservance(new DateTime(date))?.name === 'DAYLIGHT';
  }

  /** Compares only the declarations, so any two undeclared zones are equal. */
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
