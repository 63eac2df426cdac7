import { dayOf } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { Observance } from '../../model/component/Observance.ts';
import type { VTimeZone } from '../../model/component/VTimeZone.ts';
import { Property } from '../../model/Property.ts';
import { TzAliasContent } from '../../model/TzAliasContent.ts';
import { UtcOffset } from '../../model/UtcOffset.ts';

const DAY = 86_400_000;
/**
 * How near to a change a zone is compared, in milliseconds: many declarations have the right day but a wrong hour, and some
 * the days of former years.
 */
const MARGINS = [30 * DAY, DAY, 1000];
/** Further back, a zone that has given up its summer time is not looked for. */
const YEARS_BACK = 10;
/** Twice a year, and twice more in the countries that mind Ramadan. */
const MOST_CHANGES = 4 * (YEARS_BACK + 2);

/** The offset from UTC that the clocks of a zone must have at an instant, both in milliseconds. */
type Probe = readonly [instant: number, offset: number];

interface Change {
  readonly at: number;
  readonly from: number;
  readonly to: number;
}

/**
 * The name of a zone that the host knows, for one that only its declaration tells about: the place that it names, else a
 * zone whose clocks are changed alike, else its standard time. Nothing where the host knows the zone itself, or where the
 * declaration doesn't tell.
 */
export function substituteFor(zone: VTimeZone): string | null {
  const name = zone.getProperty(Property.TZID)?.value;
  if (!name || isKnown(name)) return null;
  const place = zone.getProperty('X-LIC-LOCATION')?.value;
  if (place && isKnown(place)) return place;
  const observances = zone.observances.toArrayList().filter(isWhole);
  const standard = standardTimeOf(observances);
  if (standard === null || Math.abs(standard) >= DAY) return null;
  return findAlike(observances, standard) ?? fixedZone(standard);
}

/** The fixed offset in a name such as "(GMT +03:00)", unless the host knows the zone by the rest of the name. */
export function offsetZoneOf(name: string): string | null {
  const offset = /^\((?:GMT|UTC) ?([+-]\d\d:?\d\d)\)/.exec(name)?.[1];
  return offset && !isKnown(name) ? `GMT${offset}` : null;
}

export function isKnown(name: string): boolean {
  const own = CalendarWrapperUtils.getCurrentTimeZoneID();
  if (TzAliasContent.content.has(name) || name.endsWith(own)) return true;
  // A host that can't be asked directly falls back to the user's zone, which shows in the value that it returns.
  return (
    CalendarWrapperUtils.dateConvert?.isKnownTimeZone?.(name) ??
    CalendarWrapperUtils.getInstanceByTimeAndZone(0, name).timeZoneId !== own
  );
}

function isWhole(part: object): part is Observance {
  const { DTSTART, TZOFFSETFROM, TZOFFSETTO } = Property;
  return part instanceof Observance && [DTSTART, TZOFFSETFROM, TZOFFSETTO].every((name) => part.getProperty(name));
}

/** In milliseconds, as it was set last; without any, what the clocks were put forward from. */
function standardTimeOf(observances: readonly Observance[]): number | null {
  const startOfPart = ({ startDate }: Observance) => startDate.getDate()?.getTimeInMillis() ?? 0;
  const inOrder = [...observances].sort((a, b) => startOfPart(a) - startOfPart(b));
  const last = inOrder.findLast(({ name }) => name === Observance.STANDARD);
  return (last ? last.offsetTo : inOrder.at(-1)?.offsetFrom)?.offset?.offset ?? null;
}

function changeOf({ offsetFrom, offsetTo }: Observance): (at: number) => Change {
  const [from, to] = [offsetFrom.offset?.offset ?? 0, offsetTo.offset?.offset ?? 0];
  return (at) => ({ at, from, to });
}

/**
 * Declarations often tell today's rules as if they had always held, or only the changes of one year. So the latest year
 * with changes in which some zone agrees decides, and the other years choose among those that do.
 */
function findAlike(observances: readonly Observance[], standard: number): string | null {
  const { year: thisYear } = CalendarWrapperUtils.now();
  const [start, end] = [startOf(thisYear - YEARS_BACK), startOf(thisYear + 2)];
  const changes = observances
    .flatMap((observance) => observance.getOnsets(start, end).map(changeOf(observance)))
    .filter(({ from, to }) => from !== to)
    .sort((a, b) => a.at - b.at)
    .slice(-MOST_CHANGES);
  const [changed, quiet]: [Probe[][], Probe[][]] = [[], []];
  for (let year = thisYear + 1; year >= thisYear - YEARS_BACK; year--) {
    const ofYear = changes.filter(({ at }) => at >= startOf(year) && at < startOf(year + 1));
    const before = changes.findLast(({ at }) => at < startOf(year))?.to ?? standard;
    if (ofYear.length === 0) quiet.push(unchanged(year, before));
    else changed.push(...MARGINS.map((margin) => ofYear.flatMap((change) => around(change, margin))));
  }
  const offsets = new Set([standard, ...changes.map(({ to }) => to)]);
  const zones = knownZones().filter((zone) => offsets.has(CalendarWrapperUtils.getZoneOffset(zone, startOf(thisYear))));
  const decisive = (changed.length > 0 ? changed : quiet).find((probes) => zones.some(agreesWith(probes)));
  if (!decisive) return null;
  const [alike] = [decisive, ...changed, ...quiet].reduce(narrow, zones);
  return alike ?? null;
}

/** In epoch milliseconds. */
function startOf(year: number): number {
  return dayOf(year, 1, 1) * DAY;
}

function around({ at, from, to }: Change, margin: number): Probe[] {
  return [
    [at - margin, from],
    [at + margin, to],
  ];
}

/** Often enough to notice a month in which the clocks go otherwise. */
function unchanged(year: number, offset: number): Probe[] {
  return Array.from({ length: 12 }, (_, month) => [startOf(year) + month * 30 * DAY, offset]);
}

function narrow(zones: string[], probes: readonly Probe[]): string[] {
  const alike = zones.filter(agreesWith(probes));
  return alike.length > 0 ? alike : zones;
}

function agreesWith(probes: readonly Probe[]): (zone: string) => boolean {
  return (zone) => probes.every(([instant, offset]) => CalendarWrapperUtils.getZoneOffset(zone, instant) === offset);
}

/** The user's own zone, then those that the names of Windows lead to, which are the large ones, then all others. */
function knownZones(): string[] {
  return [...new Set([CalendarWrapperUtils.getCurrentTimeZoneID(), ...namedZones()])];
}

const namedZones = once(() => {
  const names = [...TzAliasContent.content.keys()];
  const ofWindows = names.filter((name) => name.endsWith(' Standard Time'));
  return [...ofWindows, ...names].map((name) => [...TzAliasContent.follow(name)].at(-1) as string);
});

/** As in "GMT+05:30". */
function fixedZone(offset: number): string {
  const text = String(new UtcOffset(offset));
  return `GMT${text.slice(0, 3)}:${text.slice(3, 5)}`;
}
