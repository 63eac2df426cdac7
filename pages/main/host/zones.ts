import { once } from '#core/once.ts';
import { TzAliasContent } from '#icalendar/model/index.ts';

/** The largest instant that a `Date` can hold, in epoch milliseconds. The smallest is its negative. */
const MAX_INSTANT = 8.64e15;
/** Offsets are cached in blocks of about 199 days. A lookup needs one block, and filling one takes about 50 µs. */
const BLOCK_MS = 2 ** 34;
/** Offsets are sampled about every six days, on the assumption that no zone changes its offset twice in that time. */
const SAMPLE_INTERVAL_MS = 2 ** 29;
/** Only these years are cached. Dates outside them are rare and scattered, so filling a block isn't worthwhile. */
const [CACHED_FROM, CACHED_TO] = [Date.UTC(1890, 0), Date.UTC(2100, 0)];
const MAX_CACHED_ZONES = 4096;
const DAY = 86_400_000;

/** The canonical zone ID that the host uses for UTC. */
export const UTC = 'Etc/UTC';

/** The offsets of one time zone, in milliseconds east of UTC. */
export interface Zone {
  readonly id: string;
  offsetAt(instant: number): number;
}

/** A zone backed by `Intl`. It samples the offset, binary-searches for the transitions, and caches them by block. */
class PlatformZone implements Zone {
  /** For each block, a flat array of [instant, offset] pairs: the start of the block, then each transition. */
  private readonly blocks = new Map<number, number[]>();
  /** The most recently used block, since consecutive lookups are usually close together. */
  private latestIndex = Number.NaN;
  private latestBlock: number[] = [];

  constructor(
    readonly id: string,
    private readonly format: Intl.DateTimeFormat,
  ) {}

  offsetAt(instant: number): number {
    if (instant < CACHED_FROM || instant >= CACHED_TO) return this.queryOffset(instant);
    const index = Math.floor(instant / BLOCK_MS);
    if (index !== this.latestIndex) {
      this.latestBlock = this.block(index);
      this.latestIndex = index;
    }
    const block = this.latestBlock;
    let last = block.length - 2;
    while (last > 0 && (block[last] as number) > instant) last -= 2;
    return block[last + 1] as number;
  }

  private block(index: number): number[] {
    let block = this.blocks.get(index);
    if (!block) this.blocks.set(index, (block = this.findTransitions(index * BLOCK_MS)));
    return block;
  }

  private findTransitions(start: number): number[] {
    let offset = this.queryOffset(start);
    const transitions = [start, offset];
    for (
      let from = start, to = start + SAMPLE_INTERVAL_MS;
      to <= start + BLOCK_MS;
      from = to, to += SAMPLE_INTERVAL_MS
    ) {
      const next = this.queryOffset(to);
      if (next === offset) continue;
      let [before, after] = [from, to];
      while (after - before > 1) {
        const middle = Math.floor((before + after) / 2);
        if (this.queryOffset(middle) === offset) before = middle;
        else after = middle;
      }
      transitions.push(after, next);
      offset = next;
    }
    return transitions;
  }

  private queryOffset(instant: number): number {
    const text = this.format.format(clampToDateRange(instant));
    const [, sign, hours, minutes, seconds] = /GMT([+\u2212-])(\d\d):?(\d\d)(?::?(\d\d))?/.exec(text) ?? [];
    const offset = (Number(hours ?? 0) * 3600 + Number(minutes ?? 0) * 60 + Number(seconds ?? 0)) * 1000;
    return sign === undefined || sign === '+' ? offset : -offset;
  }
}

/** Clamps the instant to the range that a `Date` can hold. */
export function clampToDateRange(instant: number): number {
  return Math.max(-MAX_INSTANT, Math.min(MAX_INSTANT, instant));
}

const fixedZone = (id: string, offset: number): Zone => ({ id, offsetAt: () => offset });
const utc = fixedZone(UTC, 0);
const zoneCache = new Map<string, Zone | null>();

/**
 * Resolves a zone name, or returns null. Accepts IANA names (also with a prefix, as in "/example.org/Europe/Berlin"),
 * fixed offsets and Windows display names.
 */
export function findZone(name: string): Zone | null {
  let zone = zoneCache.get(name);
  if (zone === undefined) {
    if (zoneCache.size >= MAX_CACHED_ZONES) zoneCache.clear();
    zoneCache.set(name, (zone = makeZone(name)));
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
  const segments = name.split('/');
  for (let first = Math.max(0, segments.length - 3); first < segments.length; first++) {
    const zone = platformZone(segments.slice(first).join('/'));
    if (zone) return zone;
  }
  const zone = zonesByWindowsName().get(normalizeWindowsName(name) ?? '');
  return zone ? platformZone(zone) : null;
}

/**
 * Strips the offset from a Windows display name, such as "(UTC-05:00) Eastern Time (US & Canada)", and changes & to
 * "and".
 */
function normalizeWindowsName(name: string): string | undefined {
  return /^\((?:UTC|GMT)[^)]*\) ?(.+)/.exec(name)?.[1]?.replace('&', 'and');
}

/** Keyed by normalized display name, because Windows versions differ in the offset and in "&" versus "and". */
const zonesByWindowsName = once(
  () => new Map(Array.from(TzAliasContent.content, ([name, zone]) => [normalizeWindowsName(name), zone])),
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
 * Converts a local time, expressed as epoch milliseconds as if it were UTC, to an instant. A time in a DST gap moves
 * forward by the length of the gap. An ambiguous time resolves to the earlier instant.
 */
export function instantOf(wallTime: number, zone: Zone): number {
  const before = zone.offsetAt(wallTime - DAY);
  if (zone.offsetAt(wallTime - before) === before) return wallTime - before;
  const after = zone.offsetAt(wallTime + DAY);
  return zone.offsetAt(wallTime - after) === after ? wallTime - after : wallTime - before;
}
