import type { AttributeQuery } from './AttributeQuery.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { ValueType } from './ValueType.ts';

/** Something that a chronology carries for parsers of its values. */
export interface ChronoExtension {
  accept(chronoType: ValueType<unknown>): boolean;
  resolve<T>(entity: ChronoEntity<T>, locale: string, attributes: AttributeQuery): ChronoEntity<T>;
}
