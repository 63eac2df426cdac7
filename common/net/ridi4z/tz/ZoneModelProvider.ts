import type { TransitionHistory } from './TransitionHistory.ts';
import type { ZoneNameProvider } from './ZoneNameProvider.ts';

/** A source of time zone data. `Timezone.of("NAME~key")` looks up the key in the provider with that name. */
export interface ZoneModelProvider {
  getAvailableIDs(): ReadonlySet<string>;
  /** Maps each alias to the zone id that it stands for. */
  getAliases(): ReadonlyMap<string, string>;
  /** Returns the name of the provider to try for unknown zones, or the empty string for none. */
  getFallback(): string;
  getName(): string;
  getLocation(): string;
  getVersion(): string;
  load(zoneID: string): TransitionHistory | null;
  /** Returns the source of display names. If omitted, the provider itself is used if it is a `ZoneNameProvider`. */
  getSpecificZoneNameRepository?(): ZoneNameProvider | null;
}
