import { IllegalArgumentException } from '#core/errors.ts';
import type { Timezone } from './Timezone.ts';

/** More zones than a user's calendars need. The cache is bounded because a feed can contain any number of names. */
const DEFAULT_SIZE = 500;

/** The cached zones in insertion order, keyed by the requested id. */
const zones = new Map<string, Timezone>();
let size = DEFAULT_SIZE;
let isActive = true;

export function cachedZone(id: string): Timezone | undefined {
  return zones.get(id);
}

export function cacheZone(id: string, zone: Timezone): void {
  if (!isActive) return;
  zones.set(id, zone);
  for (const oldest of zones.keys()) {
    if (zones.size <= size) break;
    zones.delete(oldest);
  }
}

/** Configures the zone cache, which makes `Timezone.of` return the same instance for the same id. */
export const Cache = {
  /** Disabling the cache also clears it. */
  setCacheActive(active: boolean): void {
    isActive = active;
    if (!active) zones.clear();
  },

  setMinimumCacheSize(minimumCacheSize: number): void {
    if (!(minimumCacheSize >= 0)) {
      throw new IllegalArgumentException(`Negative timezone cache size: ${minimumCacheSize}`);
    }
    size = Math.max(minimumCacheSize, DEFAULT_SIZE);
  },
};
