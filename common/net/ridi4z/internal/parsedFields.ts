import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import { ValidationElement } from '../engine/ValidationElement.ts';

/** Values that a parser has read, by element. It takes further values and messages in place. */
export type Parsed = ChronoEntity<unknown>;

export type Field = readonly [name: string, value: number, minimum: number, maximum: number];

/** Leaves a message for the first field out of range. */
export function isRefused(entity: Parsed, fields: readonly Field[]): boolean {
  const wrong = fields.find(([, value, minimum, maximum]) => value < minimum || value > maximum);
  if (wrong) ValidationElement.flag(entity, `${wrong[0]} out of range: ${wrong[1]}`);
  return wrong !== undefined;
}
