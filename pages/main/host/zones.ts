import { once } from '#core/once.ts';
import { TzAliasContent } from '#icalendar/model/index.ts';

/** The last instant that a date can have, in epoch milliseconds, and on the other side the first. */
const LIMIT = 8.64e15;
/** About 199 days: an offset lookup touches one stretch, and filling one costs some 50 µs. */
const STRETCH = 2 ** 34;
/** About six days; no zone has ever changed its clocks and back within that time. */
const STEP = 2 ** 29;
/** Only these years are cached. Dates outside them are rare and scattered, so filling a stretch doesn't pay. */
const [CACHED_FROM, CACHED_TO] = [Date.UTC(1890, 0), Date.UTC(2100, 0)];
const KEPT_NAMES = 4096;
const DAY = 86_400_000;

/** The host's one name for UTC. */
export const UTC = 'Etc/UTC';

/** The offsets of one time zone, in milliseconds east of UTC. */
export interface Zone {
  readonly id: string;
  offsetAt(instant: number): number;
}

/** Reads the offset of every six days once, finds the changes between them, and keeps both. */
class PlatformZone implements Zone {
  /** By stretch: first instant and offset, then each change in it. */
  private readonly stretches = new Map<number, number[]>();
  /** Most dates lie near the one before. */
  private latest = Number.NaN;
  private latestStretch: number[] = [];

  constructor(
    readonly id: string,
    private readonly format: Intl.DateTimeFormat,
  ) {}

  offsetAt(instant: number): number {
    if (instant < CACHED_FROM || instant >= CACHED_TO) return this.read(instant);
    const number = Math.floor(instant / STRETCH);
    if (number !== this.latest) {
      this.latestStretch = this.stretch(number);
      this.latest = number;
    }
    const stretch = this.latestStretch;
    let last = stretch.length - 2;
    while (last > 0 && (stretch[last] as number) > instant) last -= 2;
    return stretch[last + 1] as number;
  }

  private stretch(number: number): number[] {
    let stretch = this.stretches.get(number);
    if (!stretch) this.stretches.set(number, (stretch = this.changesFrom(number * STRETCH)));
    return stretch;
  }

  private changesFrom(start: number): number[] {
    let offset = this.read(start);
    const changes = [start, offset];
    for (let from = start, to = start + STEP; to <= start + STRETCH; from = to, to += STEP) {
      const next = this.read(to);
      if (next === offset) continue;
      let [before, after] = [from, to];
      while (after - before > 1) {
        const middle = Math.floor((before + after) / 2);
        if (this.read(middle) === offset) before = middle;
        else after = middle;
      }
      changes.push(after, next);
      offset = next;
    }
    return changes;
  }

  private read(instant: number): number {
    const text = this.format.format(withinDates(instant));
    const [, sign, hours, minutes, seconds] = /GMT([+\u2212-])(\d\d):?(\d\d)(?::?(\d\d))?/.exec(text) ?? [];
    const offset = (Number(hours ?? 0) * 3600 + Number(minutes ?? 0) * 60 + Number(seconds ?? 0)) * 1000;
    return sign === undefined || sign === '+' ? offset : -offset;
  }
}

/** The instant, or the nearest one that a date can have. */
export function withinDates(instant: number): number {
  return Math.max(-LIMIT, Math.min(LIMIT, instant));
}

const fixedZone = (id: string, offset: number): Zone => ({ id, offsetAt: () => offset });
const utc = fixedZone(UTC, 0);
const known = new Map<string, Zone | null>();

/** The zone of a name; of a name with a known ending, that ending's; nothing for any other. */
export function findZone(name: string): Zone | null {
  let zone = known.get(name);
  if (zone === undefined) {
    if (known.size >= KEPT_NAMES) known.clear();
    known.set(name, (zone = makeZone(name)));
  }
  return zone;
}

function makeZone(name: string): Zone | null {
  if (/^(?:Z|UT)$/i.test(name)) return utc;
  const [, sign, hours, minutes = '0'] = /^(?:GMT|UTC?)?([+-])(\d{1,2}):?(\d\d)?$/i.exec(name) ?? [];
  if (sign) {
    const offset = (Number(hours) * 60 + Number(minutes)) * 60_000;
    if (Number(minutes) > 59 || offset > 18 * 3_600_000) return null;
    return offset === 0 ? utc : fixedZone(name, sign === '+' ? offset : -offset);
  }
  const words = name.split('/');
  for (let first = Math.max(0, words.length - 3); first < words.length; first++) {
    const zone = platformZone(words.slice(first).join('/'));
    if (zone) return zone;
  }
  const zone = zonesByPlaces().get(placesIn(name) ?? '');
  return zone ? platformZone(zone) : null;
}

/** What Windows shows people as the name of a zone, such as "(UTC-05:00) Eastern Time (US & Canada)", without the offset. */
function placesIn(name: string): string | undefined {
  return /^\((?:UTC|GMT)[^)]*\) ?(.+)/.exec(name)?.[1]?.replace('&', 'and');
}

/** Calendars of other Windows versions write other offsets, or "&" for "and", than the library knows. */
const zonesByPlaces = once(
  () => new Map(Array.from(TzAliasContent.content, ([name, zone]) => [placesIn(name) ?? name, zone])),
);

function platformZone(name: string): Zone | null {
  try {
    const format = new Intl.DateTimeFormat('en-US', { timeZone: name, year: 'numeric', timeZoneName: 'longOffset' });
    return format.resolvedOptions().timeZone === 'UTC' ? utc : new PlatformZone(name, format);
  } catch {
    return null;
  }
}

/**
 * The instant of a wall-clock time, given as if it were UTC. A time that the clocks skip moves forward by what they
 * skipped; of a time that they show twice it is the first.
 */
export function instantOf(wallTime: number, zone: Zone): number {
  const before = zone.offsetAt(wallTime - DAY);
  if (zone.offsetAt(wallTime - before) === before) return wallTime - before;
  const after = zone.offsetAt(wallTime + DAY);
  return zone.offsetAt(wallTime - after) === after ? wallTime - after : wallTime - before;
}
