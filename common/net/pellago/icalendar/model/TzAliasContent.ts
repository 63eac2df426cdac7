import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { TIME_ZONE_NAMES } from './timeZoneNames.ts';

const zones = once(() => {
  const content = new Map<string, string>();
  for (const row of TIME_ZONE_NAMES.trim().split('\n')) {
    const names = row.split('|');
    const zone = names.pop() as string;
    for (const name of names) content.set(name, zone);
  }
  return content;
});

/** Maps the legacy and Windows zone names found in calendars to IANA names. */
export class TzAliasContent {
  private constructor() {}

  /** The case-sensitive alias table. The target of an alias may itself be an alias. */
  static get content(): ReadonlyMap<string, string> {
    return zones();
  }

  /** The name to pass to the host: the alias resolved by one step, or the user's zone if there is no name. */
  static getLocalTimeZone(id: string | null | undefined): string {
    const current = CalendarWrapperUtils.getCurrentTimeZoneID();
    if (!id) return current;
    if (id === current || id === CalendarWrapperUtils.getGMTTimeZoneId()) return id;
    return zones().get(id) ?? id;
  }

  /** Yields the name and then its chain of aliases, stopping at a cycle. */
  static *follow(id: string): Generator<string> {
    const seen = new Set<string>();
    for (let name: string | undefined = id; name !== undefined && !seen.has(name); name = zones().get(name)) {
      seen.add(name);
      yield name;
    }
  }
}
