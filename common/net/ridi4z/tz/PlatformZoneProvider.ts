import { required } from '#core/required.ts';
import type { ZoneModelProvider } from './ZoneModelProvider.ts';
import { ZoneNameProvider } from './ZoneNameProvider.ts';

/** The provider for the zones of the host's date service. It can't list them and has no display names. */
export class PlatformZoneProvider extends ZoneNameProvider implements ZoneModelProvider {
  getAvailableIDs(): ReadonlySet<string> {
    return new Set();
  }

  getAliases(): ReadonlyMap<string, string> {
    return new Map();
  }

  getFallback(): string {
    return '';
  }

  getName(): string {
    return 'PLATFORM';
  }

  getLocation(): string {
    return '';
  }

  getVersion(): string {
    return '';
  }

  load(): null {
    return null;
  }

  getPreferredIDs(): ReadonlySet<string> {
    return new Set();
  }

  getDisplayName(_tzid: string, _style: unknown, locale: string): string {
    required(locale, 'Missing locale.');
    return '';
  }
}
