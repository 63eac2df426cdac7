import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import { ValidationElement } from '../engine/ValidationElement.ts';

/** A parser's values, keyed by element. It is mutable: `with` adds values and error messages in place. */
export type Parsed = ChronoEntity<unknown>;

export type Field = readonly [name: string, value: number, minimum: number, maximum: number];

/** Returns true if a field is out of range, and stores an error message for the first such field. */
export function flagOutOfRange(entity: Parsed, fields: readonly Field[]): boolean {
  const invalid = fields.find(([, value, minimum, maximum]) => value < minimum || value > maximum);
  if (invalid) ValidationElement.flag(entity, `${invalid[0]} out of range: ${invalid[1]}`);
  return invalid !== undefined;
}
