/*
 * Checks how time zone names are turned into zones: through the alias table, through a registry of
 * declared zones, and by falling back to the zones of the host. The host is set to Berlin for each
 * test, so a result of Europe/Berlin for a missing name shows the fallback. Relaxed parsing is a
 * shared setting and is cleared afterwards.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { DateTime } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { TimeZoneRegistryFactory } from '#icalendar/model/TimeZoneRegistryFactory.ts';
import { TzAliasContent } from '#icalendar/model/TzAliasContent.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { TimeZones } from '#icalendar/util/TimeZones.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin' }));
afterEach(() => CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING));

const declared = (id: string | null, observance = 'STANDARD') =>
  new ICalTimeZone({
    getProperty: (name: string) => (name === 'TZID' && id !== null ? { value: id } : null),
    getApplicableObservance: (date: DateTime) => (date instanceof DateTime ? { name: observance } : null),
    equals: () => false,
  } as unknown as ICalTimeZone['vTimeZone']);

describe('zone aliases', () => {
  test('all resolve to zones that the platform knows', () => {
    // The fixed size shows when an alias is lost or added by accident.
    expect(TzAliasContent.content.size).toBe(407);
    for (const name of TzAliasContent.content.keys()) {
      // An alias can lead to another alias, so the last name in the chain is the one the platform
      // has to know.
      const zone = [...TzAliasContent.follow(name)].at(-1);
      // Intl throws a RangeError for an unknown zone. The second argument names the alias in the
      // failure.
      expect(() => new Intl.DateTimeFormat('en', { timeZone: zone }), name).not.toThrow();
    }
  });

  // Names outside the table come back unchanged, and the lookup is case-sensitive, as us/pacific
  // shows. UTC+12 becomes Etc/GMT-12 because the Etc zones count their offsets with the opposite
  // sign.
  test.each([
    ['US/Pacific', 'America/Los_Angeles'],
    ['Pacific Standard Time', 'America/Los_Angeles'],
    ['Central Standard Time', 'America/Chicago'],
    ['Mountain Standard Time (Mexico)', 'America/Mazatlan'],
    ['Central Asia Standard Time', 'Asia/Bishkek'],
    ['(UTC+01:00) Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna', 'Europe/Vienna'],
    ['(UTC-06:00) Central America', 'America/Guatemala'],
    ['UTC+12', 'Etc/GMT-12'],
    ['Bangladesh Standard Time', 'Asia/Dhaka'],
    ['Morocco Standard Time', 'Africa/Casablanca'],
    ['Greenland Standard Time', 'America/Godthab'],
    ['Samoa Standard Time', 'Pacific/Apia'],
    ['(UTC+13:00) Samoa', 'Pacific/Apia'],
    ["(UTC+13:00) Nuku'alofa", 'Pacific/Tongatapu'],
    ['Omsk Standard Time', 'Asia/Omsk'],
    ['(UTC+14:00) Kiritimati Island', 'Pacific/Kiritimati'],
    ['us/pacific', 'us/pacific'],
    ['Europe/Berlin', 'Europe/Berlin'],
    ['', 'Europe/Berlin'],
    [null, 'Europe/Berlin'],
  ])('map "%s" to "%s"', (name, zone) => {
    expect(TzAliasContent.getLocalTimeZone(name)).toBe(zone);
  });

  test('for UTC all mean UTC, never a city with daylight saving time', () => {
    const names = [
      'UTC',
      'GMT',
      'Zulu',
      'Etc/GMT',
      'Etc/UCT',
      'Etc/UTC',
      'Greenwich',
      '(UTC) Coordinated Universal Time',
    ];
    for (const name of names) {
      const zone = TimeZoneRegistryFactory.instance.createRegistry().getTimeZone(name);
      expect([name, zone?.id, TimeZones.isUtc(ICalTimeZone.getTimeZone(name))]).toEqual([name, 'Etc/UTC', true]);
    }
    // London shares UTC's offset in winter but has summer time, so it must not count as UTC.
    for (const name of ['Europe/London', 'GMT Standard Time', null]) {
      expect(TimeZones.isUtc(ICalTimeZone.getTimeZone(name))).toBe(false);
    }
  });
});

describe('a registry', () => {
  test('finds a declared zone by its name and by its aliases', () => {
    const registry = TimeZoneRegistryFactory.instance.createRegistry();
    const zone = declared('America/New_York');
    registry.register(declared('America/New_York'));
    // The second argument makes this zone replace the one registered under the same name; the
    // lookup by alias then has to return this very object.
    registry.register(zone, true);
    // A declaration without a TZID must not cause an error or disturb the others.
    registry.register(declared(null));
    expect(registry.getTimeZone('Eastern Standard Time')).toBe(zone);
    registry.clear();
    // With the declarations gone, the alias still resolves, now to a host zone without a
    // declaration.
    expect(registry.getTimeZone('Eastern Standard Time')).toMatchObject({ id: 'America/New_York', vTimeZone: null });
  });

  test('treats an unknown name as a host zone, and strips its prefix under relaxed parsing', () => {
    const registry = TimeZoneRegistryFactory.instance.createRegistry();
    const name = '/example.org/2001/US/Eastern';
    expect(registry.getTimeZone(name)?.id).toBe(name);
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING, true);
    // Dropping '/example.org/2001/' leaves US/Eastern, which is then resolved as an alias.
    expect(registry.getTimeZone(name)?.id).toBe('America/New_York');
  });
});

// Berlin has summer time on this July date, but the default zone still answers false, because only
// an observance named DAYLIGHT in a declaration counts.
test('a zone has daylight time when its own declaration says so', () => {
  const date = new DateTime('20240701T000000Z');
  expect(
    [declared('X', 'DAYLIGHT'), declared('X'), ICalTimeZone.getDefault()].map((zone) => zone.inDaylightTime(date)),
  ).toEqual([true, false, false]);
});
