import { IllegalArgumentException } from '#core/errors.ts';
import type { Timezone } from './Timezone.ts';

/** More names than anybody's calendars hold at a time; a feed can bring any number of them. */
const USUAL_SIZE = 500;

/** The zones found last, oldest first, by the text that was asked for. */
const zones = new Map<string, Timezone>();
let size = USUAL_SIZE;
let isActive = true;

export function cachedZone(text: string): Timezone | undefined {
  return zones.get(text);
}

export function keepZone(text: string, zone: Timezone): void {
  if (!isActive) return;
  zones.set(text, zone);
  for (const oldest of zones.keys()) {
    if (zones.size <= size) break;
    zones.delete(oldest);
  }
}

/** Steers how many zones are kept, so that the same text gives the same zone again. */
export const Cache = {
  /** Switching it off also forgets all zones. */
  setCacheActive(active: boolean): void {
    isActive = active;
    if (!active) zones.clear();
  },

  setMinimumCacheSize(minimumCacheSize: number): void {
    if (!(minimumCacheSize >= 0)) {
      throw new IllegalArgumentException(`Negative timezone cache size: ${minimumCacheSize}`);
    }
    size = Math.max(minimumCacheSize, USUAL_SIZE);
  },
};
