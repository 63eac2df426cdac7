import type { AttributeQuery } from './AttributeQuery.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { ValueType } from './ValueType.ts';

/** A hook that a chronology registers so that parsers can resolve additional elements. */
export interface ChronoExtension {
  accept(chronoType: ValueType<unknown>): boolean;
  resolve<T>(entity: ChronoEntity<T>, locale: string, attributes: AttributeQuery): ChronoEntity<T>;
}
