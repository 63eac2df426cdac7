/*
 * Turns zone ids into zones, normalized ids and display names through a table of providers keyed
 * by name. A lookup tries the zone cache first, then splits the id at its first tilde and asks the
 * named provider, which may follow aliases or hand over to its fallback provider. The provider
 * table and the zone cache are shared by the whole program. A provider must be registered before
 * an id that names it is resolved, because an unregistered name throws unless the zone is already
 * cached.
 */
import { IllegalArgumentException, NullPointerException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { NamedID } from './NamedID.ts';
import type { NameStyle } from './NameStyle.ts';
import { PlatformZoneProvider } from './PlatformZoneProvider.ts';
import { FallbackTimezone, HistorizedTimezone, PlatformTimezone, type Timezone } from './Timezone.ts';
import type { TZID } from './TZID.ts';
import { ZonalOffset } from './ZonalOffset.ts';
import type { ZoneModelProvider } from './ZoneModelProvider.ts';
import { ZoneNameProvider } from './ZoneNameProvider.ts';
import { cachedZone, cacheZone } from './zoneCache.ts';

/**
 * Apart from "Z", `ZonalOffset.parse` doesn't recognize these as offsets, so without this set they
 * would become named ids.
 */
const NAMES_OF_UTC = new Set(['Z', 'UT', 'UTC', 'GMT', 'UTC0', 'GMT0']);
/**
 * "GMT+0" is listed because the loop in `etcOffsets` produces only "GMT-0" for zero hours.
 */
const ETC_NAMES_OF_UTC = ['GMT', 'Greenwich', 'Universal', 'Zulu', 'GMT+0', 'GMT0', 'UTC', 'UCT'];
/** Provider names that select the platform provider. They can't be registered. */
const DEFAULT_NAMES = new Set(['', 'DEFAULT']);
/** Provider names whose keys `normalize` treats like those of the platform provider. */
const PLATFORM_ALIASES = new Set(['WINDOWS', 'MILITARY']);

export const platformProvider = new PlatformZoneProvider();
const providers = once(() => new Map<string, ZoneModelProvider>([[platformProvider.getName(), platformProvider]]));

/** The sign in these names is inverted, as in POSIX: "Etc/GMT-8" is eight hours ahead of UTC. */
const etcOffsets = once(() => {
  const offsets = new Map(ETC_NAMES_OF_UTC.map((name) => [`Etc/${name}`, ZonalOffset.UTC]));
  for (let hours = -12; hours <= 14; hours++) {
    // For example, `hours` = 8 gives "Etc/GMT-8" with 28800 seconds, and -12 gives "Etc/GMT+12"
    // with -43200 seconds.
    offsets.set(`Etc/GMT${hours < 0 ? '+' : '-'}${Math.abs(hours)}`, ZonalOffset.ofTotalSeconds(hours * 3600));
  }
  return offsets;
});

/** The host's zone, cached on first use. */
export const systemZone = once((): Timezone => {
  const name = CalendarWrapperUtils.getCurrentTimeZoneID();
  if (name === 'Z' || name === 'UTC') return ZonalOffset.UTC.getModel();
  // If the lookup rejects the host's zone name, a platform zone is built directly from that name,
  // so an unknown name doesn't throw here.
  return zoneOrNull(() => findZone(name, identifierOf(name))) ?? new PlatformTimezone(new NamedID(name), name);
});

/** Calls `find` and returns null if it throws because the id is unknown or malformed. */
export function zoneOrNull(find: () => Timezone): Timezone | null {
  try {
    return find();
  } catch (error) {
    // Other errors are rethrown, so that a failure unrelated to the id isn't mistaken for an
    // unknown zone.
    if (error instanceof IllegalArgumentException || error instanceof NullPointerException) return null;
    throw error;
  }
}

export function zoneOf(tzid: TZID | string): Timezone {
  if (typeof tzid === 'string') return findZone(tzid);
  // A null id becomes the empty string, which `findZone` rejects with an
  // `IllegalArgumentException`.
  return tzid instanceof ZonalOffset ? tzid.getModel() : findZone(tzid?.canonical() ?? '', tzid);
}

/** Resolves "Asia/Tokyo", "GMT+08:00" or "PROVIDER~key". `known` is the parsed id, if the caller already has it. */
function findZone(text: string, known?: TZID, visited: ReadonlySet<string> = new Set()): Timezone {
  // The key is the whole text including the provider prefix. On a hit `known` is ignored, and the
  // zone keeps the id it was created with.
  const cached = cachedZone(text);
  if (cached) return cached;
  const [name, key] = splitIdentifier(text);
  if (key === '') throw new IllegalArgumentException('Timezone key is empty.');
  const provider = providerOf(name, text);
  // With a default provider name the id is made from the key alone, so "DEFAULT~GMT+8" gives the
  // offset +08:00. For other providers it keeps the prefix.
  const id = known ?? (DEFAULT_NAMES.has(name) ? identifierOf(key) : new NamedID(text));
  // A fixed offset needs no provider data and returns before the zone cache is filled.
  if (!known && id instanceof ZonalOffset) return id.getModel();
  const zone =
    provider === platformProvider
      ? new PlatformTimezone(id, PlatformTimezone.findZone(key))
      : zoneOfProvider(provider, id, key, visited);
  if (!zone) throw new IllegalArgumentException(`Unknown timezone: ${text}`);
  // Reached only on success, so an id that failed is looked up afresh next time, for instance
  // after its provider was registered.
  cacheZone(text, zone);
  return zone;
}

/** Resolves aliases and returns the normalized id, which is a `ZonalOffset` if the name stands for a fixed offset. */
export function normalize(text: string): TZID {
  const [name, key] = splitIdentifier(text);
  if (key === '') throw new IllegalArgumentException(`Empty zone identifier: ${text}`);
  const provider = PLATFORM_ALIASES.has(name) ? platformProvider : providerOf(name, text);
  // The chain always contains the key itself, so there is a last element even without aliases.
  const identifier = aliasesOf(provider, key).at(-1) as string;
  return etcOffsets().get(identifier) ?? identifierOf(identifier);
}

/**
 * "GMT+08:00" is rewritten to "UTC+08:00" because `parse` strips only the UTC prefix. An hour
 * above 18, as in "UTC+19", throws instead of giving a named id.
 */
export function identifierOf(key: string): TZID {
  if (NAMES_OF_UTC.has(key)) return ZonalOffset.UTC;
  const name = key.startsWith('GMT') ? `UTC${key.slice(3)}` : key;
  return ZonalOffset.parse(name, false) ?? new NamedID(name);
}

export function displayName(tzid: TZID, style: NameStyle, locale: string): string {
  const text = tzid.canonical();
  const [name, key] = splitIdentifier(text);
  const provider = DEFAULT_NAMES.has(name) ? platformProvider : providers().get(name);
  if (!provider) return text;
  // An empty name counts as missing, hence `||` and not `??`. The last resort is the full id,
  // prefix included.
  return (
    nameProviderOf(provider)?.getDisplayName(key, style, locale) ||
    platformProvider.getDisplayName(key, style, locale) ||
    text
  );
}

export function registerProvider(provider: ZoneModelProvider): boolean {
  const name = provider.getName();
  const problem = new Map([
    ['', 'Missing name of zone model provider.'],
    ['TZDB', 'TZDB provider cannot be registered after startup.'],
    [platformProvider.getName(), 'Platform provider cannot be replaced.'],
    ['DEFAULT', 'Default zone model provider cannot be overridden.'],
  ]).get(name);
  // Reserved names are checked before duplicates. The platform provider is in the table from the
  // start, so its name would otherwise just return false.
  if (problem) throw new IllegalArgumentException(problem);
  // The provider registered first under a name stays.
  if (providers().has(name)) return false;
  providers().set(name, provider);
  return true;
}

export function registeredProviders(): ReadonlySet<string> {
  // A copy, so callers can't alter the table and later registrations don't appear in it.
  return new Set(providers().keys());
}

export function versionOf(name: string): string {
  if (name === '') throw new IllegalArgumentException('Missing zone model provider.');
  return (DEFAULT_NAMES.has(name) ? platformProvider : providers().get(name))?.getVersion() ?? '';
}

/** Describes the registered providers, for error messages. */
export function providerInfo(): string {
  const descriptions = Array.from(providers().values(), (provider) => {
    // An empty location yields an empty string here, which drops that part of the description.
    const location = provider.getLocation() && `,location=${provider.getLocation()}`;
    const version = provider.getVersion() && `,version=${provider.getVersion()}`;
    return `(name=${provider.getName()}${location}${version})`;
  });
  return `Timezone:[default-provider=${platformProvider.getName()}, registered={${descriptions.join('')}}]`;
}

function splitIdentifier(text: string): [provider: string, key: string] {
  const end = text.indexOf('~');
  // Without a tilde `end` is -1, so the provider is empty and the key is the whole text. "A~b~c"
  // splits into "A" and "b~c".
  return [text.slice(0, Math.max(end, 0)), text.slice(end + 1)];
}

function providerOf(name: string, text: string): ZoneModelProvider {
  const provider = DEFAULT_NAMES.has(name) ? platformProvider : providers().get(name);
  if (provider) return provider;
  const problem = name === 'TZDB' ? 'TZDB provider not available' : 'Timezone model provider not registered';
  throw new IllegalArgumentException(`${problem}: ${text}`);
}

/** Returns the key followed by its chain of alias targets. A circular alias ends the chain. */
function aliasesOf(provider: ZoneModelProvider, key: string): readonly string[] {
  const aliases = provider.getAliases();
  const chain = new Set<string>();
  for (let name: string | undefined = key; name !== undefined && !chain.has(name); name = aliases.get(name)) {
    chain.add(name);
  }
  return [...chain];
}

function zoneOfProvider(
  provider: ZoneModelProvider,
  id: TZID,
  key: string,
  visited: ReadonlySet<string>,
): Timezone | null {
  // The key itself is tried before its alias targets, and the first history found wins. The zone
  // still carries the requested id.
  for (const alias of aliasesOf(provider, key)) {
    const history = provider.load(alias);
    if (history) return new HistorizedTimezone(id, history);
  }
  const fallback = provider.getFallback();
  if (fallback === '') return null;
  const nowVisited = new Set([...visited, provider.getName()]);
  // If A falls back to B and B to A, the second call has visited both and finds A again. Without
  // this check the lookups would recurse endlessly.
  if (nowVisited.has(fallback)) {
    throw new IllegalArgumentException(`Circular zone model provider fallback: ${fallback}`);
  }
  return new FallbackTimezone(id, findZone(`${fallback}~${key}`, undefined, nowVisited));
}

function nameProviderOf(provider: ZoneModelProvider): ZoneNameProvider | null {
  // The result is final even if null. `displayName` then turns to the platform provider.
  if (provider.getSpecificZoneNameRepository) return provider.getSpecificZoneNameRepository();
  return provider instanceof ZoneNameProvider ? provider : null;
}
