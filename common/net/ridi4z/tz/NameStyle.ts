import { Enumeration } from '#core/Enumeration.ts';

/** The style of a time zone's display name. */
export class NameStyle extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.NameStyle';
  static readonly SHORT_STANDARD_TIME = new NameStyle('SHORT_STANDARD_TIME', 0);
  static readonly LONG_STANDARD_TIME = new NameStyle('LONG_STANDARD_TIME', 1);
  static readonly SHORT_DAYLIGHT_TIME = new NameStyle('SHORT_DAYLIGHT_TIME', 2);
  static readonly LONG_DAYLIGHT_TIME = new NameStyle('LONG_DAYLIGHT_TIME', 3);
  /** The generic name applies to both standard and daylight saving time. */
  static readonly SHORT_GENERIC_TIME = new NameStyle('SHORT_GENERIC_TIME', 4);
  static readonly LONG_GENERIC_TIME = new NameStyle('LONG_GENERIC_TIME', 5);

  isAbbreviation(): boolean {
    return this.ordinal % 2 === 0;
  }

  isDaylightSaving(): boolean {
    return this === NameStyle.SHORT_DAYLIGHT_TIME || this === NameStyle.LONG_DAYLIGHT_TIME;
  }
}
