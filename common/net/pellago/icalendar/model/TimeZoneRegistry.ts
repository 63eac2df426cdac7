/*
 * Resolves a TZID by following its aliases and looking up each name, first among the zones
 * registered here and then in a map shared by all registries. If none matches, relaxed parsing
 * retries with the end of a path-like name, and the host gets whatever is left.
 */
import { once } from '#core/once.ts';
import { Log } from '#task/util/Log.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { ICalTimeZone } from './ICalTimeZone.ts';
import { TzAliasContent } from './TzAliasContent.ts';

/** Looks up time zones by TZID. */
export interface TimeZoneRegistry {
  register(zone: ICalTimeZone, update?: boolean): void;
  clear(): void;
  getTimeZone(id: string): ICalTimeZone | null;
}

/** Holds the zones that a calendar declares, and treats any other name as a zone of the host. */
export class TimeZoneRegistryImpl implements TimeZoneRegistry {
  static readonly TAG = 'TimeZoneRegistryImpl';
  static readonly DEFAULT_RESOURCE_PREFIX = 'zoneinfo/';
  /**
   * Matches the last two segments of a name with at least two slashes: /x/Europe/Berlin gives
   * Europe/Berlin. That result has a single slash and can't match again, which ends the recursion
   * in `getTimeZone`.
   */
  static readonly TZ_ID_SUFFIX = '(?<=/)[^/]*/[^/]*$';
  static readonly UPDATE_ENABLED = 'net.pellago.icalendar.timezone.update.enabled';

  private readonly timezones = new Map<string, ICalTimeZone>();

  constructor(readonly resourcePrefix = TimeZoneRegistryImpl.DEFAULT_RESOURCE_PREFIX) {}

  static get DEFAULT_TIMEZONES(): Map<string, ICalTimeZone> {
    return sharedZones();
  }

  static get ALIASES(): ReadonlyMap<string, string> {
    return TzAliasContent.content;
  }

  /** Updates from the zone's TZURL are never fetched; asking for one only logs a warning. */
  register(zone: ICalTimeZone, update = false): void {
    if (update && zone.vTimeZone?.getProperty('TZURL')) {
      Log.w(TimeZoneRegistryImpl.TAG, `Unable to retrieve updates for timezone: ${zone.id ?? ''}`);
    }
    // A later zone with the same TZID replaces the earlier one; a zone without an id is not
    // stored.
    if (zone.id !== null) this.timezones.set(zone.id, zone);
  }

  clear(): void {
    this.timezones.clear();
  }

  getTimeZone(id: string): ICalTimeZone {
    let last = id;
    // Assigns the outer variable, so that after the loop it holds the final name of the alias
    // chain.
    for (last of TzAliasContent.follow(id)) {
      const zone = this.timezones.get(last) ?? sharedZones().get(last);
      if (zone) return zone;
    }
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING);
    const suffix = isRelaxed && new RegExp(TimeZoneRegistryImpl.TZ_ID_SUFFIX).exec(last)?.[0];
    return suffix ? this.getTimeZone(suffix) : ICalTimeZone.getTimeZone(last);
  }
}

const sharedZones = once(() => new Map<string, ICalTimeZone>());
