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
 * How far before and after a transition a candidate zone is probed, in milliseconds. Many declarations have the right
 * day but the wrong hour, and some have the days of earlier years.
 */
const MARGINS = [30 * DAY, DAY, 1000];
/** How many past years are compared. */
const YEARS_BACK = 10;
/** Two transitions a year, and two more in countries that suspend daylight saving time for Ramadan. */
const MAX_TRANSITIONS = 4 * (YEARS_BACK + 2);

/** The UTC offset that a zone must have at an instant, both in milliseconds. */
type Probe = readonly [instant: number, offset: number];

interface Transition {
  readonly at: number;
  readonly from: number;
  readonly to: number;
}

/**
 * Finds a zone that the host knows to substitute for a declared one: its X-LIC-LOCATION, else a zone with the same
 * transitions, else its standard offset. Returns null if the host already knows the name or the declaration is
 * unusable.
 */
export function substituteFor(zone: VTimeZone): string | null {
  const name = zone.getProperty(Property.TZID)?.value;
  if (!name || isKnown(name)) return null;
  const location = zone.getProperty('X-LIC-LOCATION')?.value;
  if (location && isKnown(location)) return location;
  const observances = zone.observances.toArrayList().filter(isComplete);
  const standard = standardTimeOf(observances);
  if (standard === null || Math.abs(standard) >= DAY) return null;
  return findMatchingZone(observances, standard) ?? fixedZone(standard);
}

/** Matches the offset, if there is one, and the first place. */
const DISPLAY_NAME = /^\((?:GMT|UTC)(?: ?([+-]\d\d:?\d\d))?\) ?(?:Greenwich Mean Time ?: )?([^,;/&(]*)/;

const zonesByPlace = once(
  () =>
    new Map(Array.from(TzAliasContent.content, ([name, zone]) => [DISPLAY_NAME.exec(name)?.[2]?.trim() ?? name, zone])),
);

/**
 * Finds a zone for a Windows display name that the host doesn't know: that of its first place, because the others differ
 * between versions of Windows, or else its offset. Names such as "(GMT +03:00)" have only the offset. It also tells places
 * of the same name apart: Australia has an "Eastern Standard Time" too.
 */
export function zoneOfDisplayName(name: string): string | null {
  const [, offset, place = ''] = DISPLAY_NAME.exec(name) ?? [];
  if ((!offset && !place) || isKnown(name)) return null;
  const zone = zonesByPlace().get(place.trim()) ?? null;
  if (!offset) return zone;
  const stated = `GMT${offset}`;
  return zone && hasHadOffset(zone, CalendarWrapperUtils.getZoneOffset(stated, 0)) ? zone : stated;
}

/** Checks the winters and summers of the last 20 years, because display names outlive changes of the offset. */
function hasHadOffset(zone: string, offset: number): boolean {
  const newYear = startOf(CalendarWrapperUtils.now().year);
  const halfYears = Array.from({ length: 40 }, (_, index) => newYear - index * 182 * DAY);
  return halfYears.some((instant) => CalendarWrapperUtils.getZoneOffset(zone, instant) === offset);
}

export function isKnown(name: string): boolean {
  const userZone = CalendarWrapperUtils.getCurrentTimeZoneID();
  if (TzAliasContent.content.has(name) || name.endsWith(userZone)) return true;
  // A host that can't be asked directly falls back to the user's zone, which shows in the value that it returns.
  return (
    CalendarWrapperUtils.dateConvert?.isKnownTimeZone?.(name) ??
    CalendarWrapperUtils.getInstanceByTimeAndZone(0, name).timeZoneId !== userZone
  );
}

function isComplete(part: object): part is Observance {
  const { DTSTART, TZOFFSETFROM, TZOFFSETTO } = Property;
  return part instanceof Observance && [DTSTART, TZOFFSETFROM, TZOFFSETTO].every((name) => part.getProperty(name));
}

/**
 * The offset of the latest STANDARD observance in milliseconds; if there is none, the offset before the latest
 * DAYLIGHT.
 */
function standardTimeOf(observances: readonly Observance[]): number | null {
  const startOfPart = ({ startDate }: Observance) => startDate.getDate()?.getTimeInMillis() ?? 0;
  const inOrder = [...observances].sort((a, b) => startOfPart(a) - startOfPart(b));
  const last = inOrder.findLast(({ name }) => name === Observance.STANDARD);
  return (last ? last.offsetTo : inOrder.at(-1)?.offsetFrom)?.offset?.offset ?? null;
}

function transitionOf({ offsetFrom, offsetTo }: Observance): (at: number) => Transition {
  const [from, to] = [offsetFrom.offset?.offset ?? 0, offsetTo.offset?.offset ?? 0];
  return (at) => ({ at, from, to });
}

/**
 * Declarations often apply today's rules to all of history, or list only one year's transitions. So the latest year
 * whose transitions match any zone selects the candidates, and the other years only break ties.
 */
function findMatchingZone(observances: readonly Observance[], standard: number): string | null {
  const { year: thisYear } = CalendarWrapperUtils.now();
  const [start, end] = [startOf(thisYear - YEARS_BACK), startOf(thisYear + 2)];
  const transitions = observances
    .flatMap((observance) => observance.getOnsets(start, end).map(transitionOf(observance)))
    .filter(({ from, to }) => from !== to)
    .sort((a, b) => a.at - b.at)
    .slice(-MAX_TRANSITIONS);
  const [transitionYears, constantYears]: [Probe[][], Probe[][]] = [[], []];
  for (let year = thisYear + 1; year >= thisYear - YEARS_BACK; year--) {
    const ofYear = transitions.filter(({ at }) => at >= startOf(year) && at < startOf(year + 1));
    const before = transitions.findLast(({ at }) => at < startOf(year))?.to ?? standard;
    if (ofYear.length === 0) constantYears.push(unchanged(year, before));
    else transitionYears.push(...MARGINS.map((margin) => ofYear.flatMap((transition) => around(transition, margin))));
  }
  const offsets = new Set([standard, ...transitions.map(({ to }) => to)]);
  const zones = knownZones().filter((zone) => offsets.has(CalendarWrapperUtils.getZoneOffset(zone, startOf(thisYear))));
  const decisive = (transitionYears.length > 0 ? transitionYears : constantYears).find((probes) =>
    zones.some(agreesWith(probes)),
  );
  if (!decisive) return null;
  const [matching] = [decisive, ...transitionYears, ...constantYears].reduce(narrow, zones);
  return matching ?? null;
}

/** 1 January UTC, in epoch milliseconds. */
function startOf(year: number): number {
  return dayOf(year, 1, 1) * DAY;
}

function around({ at, from, to }: Transition, margin: number): Probe[] {
  return [
    [at - margin, from],
    [at + margin, to],
  ];
}

/** Monthly probes for a year without transitions. */
function unchanged(year: number, offset: number): Probe[] {
  return Array.from({ length: 12 }, (_, month) => [startOf(year) + month * 30 * DAY, offset]);
}

function narrow(zones: string[], probes: readonly Probe[]): string[] {
  const matching = zones.filter(agreesWith(probes));
  return matching.length > 0 ? matching : zones;
}

function agreesWith(probes: readonly Probe[]): (zone: string) => boolean {
  return (zone) => probes.every(([instant, offset]) => CalendarWrapperUtils.getZoneOffset(zone, instant) === offset);
}

/** The candidates in order of preference: the user's zone, the major zones that have a Windows name, then the rest. */
function knownZones(): string[] {
  return [...new Set([CalendarWrapperUtils.getCurrentTimeZoneID(), ...namedZones()])];
}

const namedZones = once(() => {
  const names = [...TzAliasContent.content.keys()];
  const ofWindows = names.filter((name) => name.endsWith(' Standard Time'));
  return [...ofWindows, ...names].map((name) => [...TzAliasContent.follow(name)].at(-1) as string);
});

/** A zone name such as "GMT+05:30". */
function fixedZone(offset: number): string {
  const text = String(new UtcOffset(offset));
  return `GMT${text.slice(0, 3)}:${text.slice(3, 5)}`;
}
