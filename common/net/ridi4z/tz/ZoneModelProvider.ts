import type { TransitionHistory } from './TransitionHistory.ts';
import type { ZoneNameProvider } from './ZoneNameProvider.ts';

/** A source of time zones; `Timezone.of("NAME~key")` asks the provider of that name. */
export interface ZoneModelProvider {
  getAvailableIDs(): ReadonlySet<string>;
  /** The identifier behind each other name of a zone. */
  getAliases(): ReadonlyMap<string, string>;
  /** The name of the provider to ask for what this one doesn't know, or the empty text. */
  getFallback(): string;
  getName(): string;
  getLocation(): string;
  getVersion(): string;
  load(zoneID: string): TransitionHistory | null;
  /** Who names the zones of this provider; without it the provider itself, if it names zones at all. */
  getSpecificZoneNameRepository?(): ZoneNameProvider | null;
}
