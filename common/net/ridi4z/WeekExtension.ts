import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { ChronoExtension } from './engine/ChronoExtension.ts';

/** Marks a chronology whose week elements come from a `Weekmodel`. It resolves nothing during parsing. */
export class WeekExtension implements ChronoExtension {
  accept(): boolean {
    return false;
  }

  resolve<T>(entity: ChronoEntity<T>): ChronoEntity<T> {
    return entity;
  }
}
