/*
 * Hands out zone registries through a default factory, which makes a new one on each call, so
 * zones registered for one calendar don't show up in another's.
 */
import { once } from '#core/once.ts';
import { type TimeZoneRegistry, TimeZoneRegistryImpl } from './TimeZoneRegistry.ts';

/** Creates a zone registry for each calendar that is parsed. */
export abstract class TimeZoneRegistryFactory {
  static get instance(): TimeZoneRegistryFactory {
    return factory();
  }

  abstract createRegistry(): TimeZoneRegistry;
}

export class DefaultTimeZoneRegistryFactory extends TimeZoneRegistryFactory {
  override createRegistry(): TimeZoneRegistry {
    return new TimeZoneRegistryImpl();
  }
}

const factory = once(() => new DefaultTimeZoneRegistryFactory());
