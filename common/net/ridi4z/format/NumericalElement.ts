import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import type { ChronoDisplay } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';

/** An element whose values can also be formatted as numbers. */
export interface NumericalElement<V> extends ChronoElement<V> {
  numerical(value: V): number;
  printToInt(value: V, context: ChronoDisplay | null, attributes: AttributeQuery): number;
  /** Sets the value with this number on the entity, and returns whether that succeeded. */
  parseFromInt(entity: ChronoEntity<unknown>, value: number): boolean;
}
