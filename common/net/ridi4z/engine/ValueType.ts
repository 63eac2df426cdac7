import { ClassCastException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';

/**
 * The type of an element's values or of a whole chronology: a class with a `typeName` (its full dotted name),
 * or one of the plain types below. Types are told apart by identity; `value instanceof type` works for all.
 */
export interface ValueType<V> {
  readonly typeName: string;
  /** Only tells the compiler what the values are. */
  readonly prototype: V;
  [Symbol.hasInstance](value: unknown): boolean;
}

const plainType = <V>(typeName: string, prototype: V, accepts: (value: unknown) => boolean): ValueType<V> => ({
  typeName,
  prototype,
  [Symbol.hasInstance]: accepts,
});

/** A whole number of 32 bits. */
export const INTEGER = plainType('Int', 0, (value) => typeof value === 'number' && (value | 0) === value);
/** A whole number of 64 bits. */
export const LONG = plainType<Int64>('Long', 0, (value) => Number.isSafeInteger(value) || typeof value === 'bigint');
export const BOOLEAN = plainType('Boolean', false, (value) => typeof value === 'boolean');
export const TEXT = plainType('String', '', (value) => typeof value === 'string');
export const CHARACTER = plainType('Char', '', (value) => typeof value === 'string' && value.length === 1);

/** An interface as a type of values, which are told by one of its members. */
export function interfaceType<V extends object>(typeName: string, member: keyof V & string): ValueType<V> {
  return plainType(typeName, {} as V, (value) => typeof value === 'object' && value !== null && member in value);
}

/** The last part of the dotted name. A host can pass a class without `typeName`, which goes by its class name. */
export function simpleName(type: { readonly typeName?: string; readonly name?: string }): string {
  const name = type.typeName ?? type.name ?? '';
  return name.slice(name.lastIndexOf('.') + 1);
}

/** How messages name a type. */
export function typeText(type: ValueType<unknown>): string {
  return `class ${simpleName(type)}`;
}

/** The value, if it is one of the type. */
export function cast<V>(value: unknown, type: ValueType<V>): V {
  if (value instanceof type) return value as V;
  throw new ClassCastException(`Value cannot be cast to ${simpleName(type)}`);
}
