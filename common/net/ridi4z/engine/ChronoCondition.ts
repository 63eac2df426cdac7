import { Predicate } from '../custom/Predicate.ts';

/** A yes-or-no question to a date or time value, asked with `value.matches(condition)`. */
export type ChronoCondition<T> = Pick<Predicate<T>, 'test' | 'and' | 'or' | 'negate'>;
export const ChronoCondition = Predicate;
