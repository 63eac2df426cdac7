// Type guards for values that arrive from a page. They compose, and the TypeScript type follows from the guard.
import { isRecord } from './isRecord.ts';

export type Validator<Value> = (value: unknown) => value is Value;

/** The type that a validator accepts. */
export type Validated<V> = V extends Validator<infer Value> ? Value : never;

type Shape = Record<string, Validator<unknown>>;
type RecordOf<S extends Shape> = { [key in keyof S]: Validated<S[key]> };

export const isString = (value: unknown): value is string => typeof value === 'string';
export const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
export const isInteger = (value: unknown): value is number => Number.isSafeInteger(value);

export const oneOf =
  <const Values extends readonly unknown[]>(...values: Values): Validator<Values[number]> =>
  (value): value is Values[number] =>
    values.includes(value);

export const nullable =
  <Value>(isValid: Validator<Value>): Validator<Value | null> =>
  (value): value is Value | null =>
    value === null || isValid(value);

export const arrayOf =
  <Value>(isValid: Validator<Value>): Validator<Value[]> =>
  (value): value is Value[] =>
    Array.isArray(value) && value.every(isValid);

/** Accepts an object with any of the shape's keys and no others. */
export const partialOf =
  <S extends Shape>(shape: S): Validator<Partial<RecordOf<S>>> =>
  (value): value is Partial<RecordOf<S>> =>
    isRecord(value) && Object.entries(value).every(([key, field]) => Object.hasOwn(shape, key) && shape[key](field));

/** Accepts an object with exactly the shape's keys. */
export function recordOf<S extends Shape>(shape: S): Validator<RecordOf<S>> {
  const isPartial = partialOf(shape);
  return (value): value is RecordOf<S> => isPartial(value) && Object.keys(value).length === Object.keys(shape).length;
}
