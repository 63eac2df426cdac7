import type { NameStyle } from './NameStyle.ts';

/** Provides the display names of time zones. */
export abstract class ZoneNameProvider {
  /** Returns the zone ids that are commonly used in a locale. */
  abstract getPreferredIDs(locale: string, smart: boolean): ReadonlySet<string>;
  /** Returns the empty string if the zone has no name. */
  abstract getDisplayName(tzid: string, style: NameStyle, locale: string): string;

  /** Returns the pattern for formatting an offset from UTC. */
  getStdFormatPattern(zeroOffset: boolean, _locale: string): string {
    return zeroOffset ? 'GMT' : 'GMT±hh:mm';
  }
}
