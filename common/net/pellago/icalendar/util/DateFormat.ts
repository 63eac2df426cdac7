import { hashOf } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { ICalTimeZone } from '../model/ICalTimeZone.ts';
import { TzAliasContent } from '../model/TzAliasContent.ts';

/** A date pattern (the letters y, M, d, H, m and s; literal text in single quotes) and the zone used for parsing. */
export class DateFormat {
  constructor(
    readonly pattern: string,
    public timeZone: ICalTimeZone | null = ICalTimeZone.getDefault(),
  ) {}

  /** Returns null if the string doesn't match the pattern. */
  parse(value: string): OVCalendar | null {
    const date = CalendarWrapperUtils.parseServerDateByPattern(this.pattern, value);
    date?.setTimeZone(TzAliasContent.getLocalTimeZone(this.timeZone?.id));
    return date;
  }

  /** Formats epoch milliseconds in the given zone, not in the format's own. */
  format(millis: number, zoneId: string | null): string {
    return CalendarWrapperUtils.formatDateByTimeZone(this.pattern, millis, TzAliasContent.getLocalTimeZone(zoneId));
  }

  copy(): DateFormat {
    return new DateFormat(this.pattern, this.timeZone);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof DateFormat &&
      this.pattern === other.pattern &&
      (this.timeZone === other.timeZone || !!this.timeZone?.equals(other.timeZone))
    );
  }

  hashCode(): number {
    return hashOf(this.pattern, this.timeZone?.hashCode() ?? 0);
  }
}
