import type { NameStyle } from './NameStyle.ts';

/** Names time zones for readers. */
export abstract class ZoneNameProvider {
  /** The identifiers that people of a locale choose from. */
  abstract getPreferredIDs(locale: string, smart: boolean): ReadonlySet<string>;
  /** Empty for a zone without a name. */
  abstract getDisplayName(tzid: string, style: NameStyle, locale: string): string;

  /** How an offset from UTC is written. */
  getStdFormatPattern(zeroOffset: boolean, _locale: string): string {
    return zeroOffset ? 'GMT' : 'GMT±hh:mm';
  }
}
