import { Enumeration, type EnumerationClass } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { OutputContext } from '../format/OutputContext.ts';
import type { TextWidth } from '../format/TextWidth.ts';
import { ConditionEnumeration } from './ConditionEnumeration.ts';

/** The base of months, quarters and weekdays: entries count from 1 and hold for the dates that lie in them. */
export abstract class DatePart<T> extends ConditionEnumeration<T> {
  /** The entry of a number, or of a name. */
  static override valueOf<E extends Enumeration>(this: EnumerationClass<E>, key: number | string): E {
    if (typeof key === 'string') return Enumeration.valueOf.call(this, key) as E;
    const entry = Enumeration.values.call(this)[key - 1] as E | undefined;
    if (!entry) throw new IllegalArgumentException(`Out of range: ${key}`);
    return entry;
  }

  get value(): number {
    return this.ordinal + 1;
  }

  /** The library has no localized names. */
  getDisplayName(_locale: string, _width?: TextWidth, _context?: OutputContext): string {
    return '';
  }
}

/**
 * A part that comes round again: December is followed by January.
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
