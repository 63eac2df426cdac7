import { Enumeration, type EnumerationClass } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { OutputContext } from '../format/OutputContext.ts';
import type { TextWidth } from '../format/TextWidth.ts';
import { ConditionEnumeration } from './ConditionEnumeration.ts';

/**
 * The base class of months, quarters and weekdays. Constants are numbered from 1 and match the dates that fall in them.
 */
export abstract class DatePart<T> extends ConditionEnumeration<T> {
  /** Returns the constant with this number (from 1) or name. */
  static override valueOf<E extends Enumeration>(this: EnumerationClass<E>, key: number | string): E {
    if (typeof key === 'string') return Enumeration.valueOf.call(this, key) as E;
    const entry = Enumeration.values.call(this)[key - 1] as E | undefined;
    if (!entry) throw new IllegalArgumentException(`Out of range: ${key}`);
    return entry;
  }

  get value(): number {
    return this.ordinal + 1;
  }

  /** Always returns an empty string, because the library has no localized names. */
  getDisplayName(_locale: string, _width?: TextWidth, _context?: OutputContext): string {
    return '';
  }
}

/**
 * A date part that wraps around: January follows December.
 * @internal
 */
export abstract class CyclicPart<T> extends DatePart<T> {
  next(): this {
    return this.roll(1);
  }

  previous(): this {
    return this.roll(-1);
  }

  roll(steps: number): this {
    const entries = Enumeration.values.call(this.constructor as unknown as EnumerationClass<this>);
    const { length } = entries;
    return entries[(this.ordinal + (steps % length) + length) % length] as this;
  }
}
