import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import type { ChronoDisplay } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';

/** An element whose values can also be written as numbers. */
export interface NumericalElement<V> extends ChronoElement<V> {
  numerical(value: V): number;
  printToInt(value: V, context: ChronoDisplay | null, attributes: AttributeQuery): number;
  /** Whether the entity took the value of that number. */
  parseFromInt(entity: ChronoEntity<unknown>, value: number): boolean;
}
