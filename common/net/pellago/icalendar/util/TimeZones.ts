/*
 * Supplies the UTC zone and the zone for DATE values, and recognises UTC under its aliases. The
 * setting that makes DATE values follow the default zone is read at each access, so a change
 * applies from the next call.
 */
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { ICalTimeZone } from '../model/ICalTimeZone.ts';
import { TzAliasContent } from '../model/TzAliasContent.ts';
import { Configurator } from './Configurator.ts';

const utc = once(() => ICalTimeZone.getTimeZone(CalendarWrapperUtils.getGMTTimeZoneId()));

/** The built-in zones. */
export class TimeZones {
  static readonly UTC_ID = 'Etc/UTC';
  static readonly IBM_UTC_ID = 'GMT';
  static readonly GMT_ID = 'Etc/GMT';

  private constructor() {}

  static get utcTimeZone(): ICalTimeZone {
    return utc();
  }

  /** The zone of DATE values. */
  static get dateTimeZone(): ICalTimeZone {
    return Configurator.getProperty('net.pellago.icalendar.timezone.date.floating') === 'true'
      ? ICalTimeZone.getDefault()
      : utc();
  }

  static isUtc(zone: ICalTimeZone): boolean {
    // The local ID stands in for an empty `id`. One matching name among those that `follow` yields
    // is enough.
    for (const name of TzAliasContent.follow(zone.id || zone.getLocalId())) {
      if (name === TimeZones.UTC_ID || name === CalendarWrapperUtils.getGMTTimeZoneId()) return true;
    }
    return false;
  }
}
