import { UnaryOperator } from '../custom/UnaryOperator.ts';

/** A change of a date or time value, made with `value.with(operator)`. */
export class ChronoOperator<T> extends UnaryOperator<T> {}

/** What an operator of an element works on: every type of values that has the element. */
// biome-ignore lint/suspicious/noExplicitAny: the same operator has to fit `with` of all these types
export type AnyEntity = any;
