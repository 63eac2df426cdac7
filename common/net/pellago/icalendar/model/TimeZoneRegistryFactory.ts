import { once } from '#core/once.ts';
import { type TimeZoneRegistry, TimeZoneRegistryImpl } from './TimeZoneRegistry.ts';

/** Makes the registry in which one reading of a calendar keeps its zones. */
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
