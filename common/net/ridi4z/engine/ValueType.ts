import { ClassCastException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';

/**
 * The run-time type of an element's values or of a chronology's values: either a class with a `typeName` (its fully
 * qualified name) or one of the primitive types below. Types are compared by identity, and `value instanceof type`
 * works for all of them.
 */
export interface ValueType<V> {
  readonly typeName: string;
  /** Lets the compiler infer the type of the values. */
  readonly prototype: V;
  [Symbol.hasInstance](value: unknown): boolean;
}

const createType = <V>(typeName: string, prototype: V, accepts: (value: unknown) => boolean): ValueType<V> => ({
  typeName,
  prototype,
  [Symbol.hasInstance]: accepts,
});

/** A 32-bit integer. */
export const INTEGER = createType('Int', 0, (value) => typeof value === 'number' && (value | 0) === value);
/** A 64-bit integer. */
export const LONG = createType<Int64>('Long', 0, (value) => Number.isSafeInteger(value) || typeof value === 'bigint');
export const BOOLEAN = createType('Boolean', false, (value) => typeof value === 'boolean');
export const TEXT = createType('String', '', (value) => typeof value === 'string');
export const CHARACTER = createType('Char', '', (value) => typeof value === 'string' && value.length === 1);

/** Creates a `ValueType` for an interface. `instanceof` checks that the object has the given member. */
export function interfaceType<V extends object>(typeName: string, member: keyof V & string): ValueType<V> {
  return createType(typeName, {} as V, (value) => typeof value === 'object' && value !== null && member in value);
}

/** Returns the type name without its namespace. Falls back to the class name for a class without `typeName`. */
export function simpleName(type: { readonly typeName?: string; readonly name?: string }): string {
  const name = type.typeName ?? type.name ?? '';
  return name.slice(name.lastIndexOf('.') + 1);
}

/** Formats a type for error messages. */
export function typeText(type: ValueType<unknown>): string {
  return `class ${simpleName(type)}`;
}

/** Returns the value if it is an instance of the type, otherwise throws a `ClassCastException`. */
export function cast<V>(value: unknown, type: ValueType<V>): V {
  if (value instanceof type) return value as V;
  throw new ClassCastException(`Value cannot be cast to ${simpleName(type)}`);
}
