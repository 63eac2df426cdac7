import { Function } from '../custom/Function.ts';

/** A question to a date or time value, asked with `value.get(question)`. */
export class ChronoFunction<T, R> extends Function<T, R> {}
