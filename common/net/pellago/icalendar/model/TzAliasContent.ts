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

/** Leads the many names that calendars give to time zones to names that the host knows. */
export class TzAliasContent {
  private constructor() {}

  /** By name, to the letter. A zone may itself be a name that leads on. */
  static get content(): ReadonlyMap<string, string> {
    return zones();
  }

  /** The name to give to the host: one step along the table, and the user's own zone for no name. */
  static getLocalTimeZone(id: string | null | undefined): string {
    const current = CalendarWrapperUtils.getCurrentTimeZoneID();
    if (!id) return current;
    if (id === current || id === CalendarWrapperUtils.getGMTTimeZoneId()) return id;
    return zones().get(id) ?? id;
  }

  /** A name and those that it leads on to, each once. */
  static *follow(id: string): Generator<string> {
    const passed = new Set<string>();
    for (let name: string | undefined = id; name !== undefined && !passed.has(name); name = zones().get(name)) {
      passed.add(name);
      yield name;
    }
  }
}
