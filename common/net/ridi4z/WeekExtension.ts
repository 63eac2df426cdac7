import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { ChronoExtension } from './engine/ChronoExtension.ts';

/** Marks the chronologies whose week elements come from a `Weekmodel`; parsers find nothing to resolve here. */
export class WeekExtension implements ChronoExtension {
  accept(): boolean {
    return false;
  }

  resolve<T>(entity: ChronoEntity<T>): ChronoEntity<T> {
    return entity;
  }
}
