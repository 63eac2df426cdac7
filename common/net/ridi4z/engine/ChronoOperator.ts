import { UnaryOperator } from '../custom/UnaryOperator.ts';

/** A function that adjusts a date or time value, used as `value.with(operator)`. */
export class ChronoOperator<T> extends UnaryOperator<T> {}

/** The operand type of element operators, which apply to any value type that has the element. */
// biome-ignore lint/suspicious/noExplicitAny: the same operator has to fit `with` of all these types
export type AnyEntity = any;
