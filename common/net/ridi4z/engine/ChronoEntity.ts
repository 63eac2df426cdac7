import { ChronoException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { Function } from '../custom/Function.ts';
import type { TZID } from '../tz/TZID.ts';
import type { ChronoCondition } from './ChronoCondition.ts';
import { type ChronoDisplay, MISSING } from './ChronoDisplay.ts';
import type { ChronoElement } from './ChronoElement.ts';
import type { Chronology } from './Chronology.ts';
import type { ElementRule } from './ElementRule.ts';

/**
 * The base class of all date and time values; T is the subclass itself. Values are immutable, so `with` returns a new
 * one. Elements are read and set through the rules in the value's chronology.
 */
export abstract class ChronoEntity<T> implements ChronoDisplay {
  abstract getChronology(): Chronology<T>;

  contains(element: ChronoElement<unknown>): boolean {
    return this.getChronology().isSupported(element);
  }

  get<V>(element: ChronoElement<V>): V;
  get<R>(query: Function<T, R>): R;
  get<V>(key: ChronoElement<V> | Function<T, V>): V {
    const context = this.getContext();
    return 'apply' in key ? key.apply(context) : this.getRule(key).getValue(context);
  }

  getInt(element: ChronoElement<number>): number {
    try {
      return this.get(element);
    } catch (error) {
      if (error instanceof ChronoException) return MISSING;
      throw error;
    }
  }

  getMinimum<V>(element: ChronoElement<V>): V {
    return this.getRule(element).getMinimum(this.getContext());
  }

  getMaximum<V>(element: ChronoElement<V>): V {
    return this.getRule(element).getMaximum(this.getContext());
  }

  matches(condition: Pick<ChronoCondition<T>, 'test'>): boolean {
    return condition.test(this.getContext());
  }

  /** Whether the value is valid for the element. Returns false for an element that this type doesn't support. */
  isValid<V>(element: ChronoElement<V>, value: NoInfer<V> | null): boolean {
    required(element, 'Missing chronological element.');
    return this.contains(element) && this.getRule(element).isValid(this.getContext(), value);
  }

  with<V>(element: ChronoElement<V>, value: NoInfer<V> | null): T;
  /** Declared with `Pick`, because `Function<T, T>` would keep a `PlainDate` from being a `ChronoEntity<unknown>`. */
  with(operator: Pick<Function<T, T>, 'apply'>): T;
  with<V>(change: ChronoElement<V> | Pick<Function<T, T>, 'apply'>, value: V | null = null): T {
    const context = this.getContext();
    return 'apply' in change
      ? change.apply(context)
      : this.getRule(change).withValue(context, value, change.isLenient());
  }

  hasTimezone(): boolean {
    return false;
  }

  getTimezone(): TZID {
    throw new ChronoException(`Timezone not available: ${this}`);
  }

  get registeredElements(): ReadonlySet<ChronoElement<unknown>> {
    return this.getChronology().registeredElements;
  }

  /** Returns `this` typed as T, to be passed to rules, queries and operators. */
  getContext(): T {
    return this as unknown as T;
  }

  getRule<V>(element: ChronoElement<V>): ElementRule<T, V> {
    return this.getChronology().getRule(element);
  }
}
