import { Predicate } from '../custom/Predicate.ts';

/** A predicate on a date or time value, used as `value.matches(condition)`. */
export type ChronoCondition<T> = Pick<Predicate<T>, 'test' | 'and' | 'or' | 'negate'>;
export const ChronoCondition = Predicate;
