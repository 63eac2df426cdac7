import { Function } from '../custom/Function.ts';

/** A query on a date or time value, used as `value.get(query)`. */
export class ChronoFunction<T, R> extends Function<T, R> {}
