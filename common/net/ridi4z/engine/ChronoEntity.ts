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
 * The base of every date and time value; T is the value type itself. Values never change: `with` gives a new one.
 * The value knows nothing of its elements, its chronology holds a rule for each of them.
 */
export abstract class ChronoEntity<T> implements ChronoDisplay {
  abstract getChronology(): Chronology<T>;

  contains(element: ChronoElement<unknown>): boolean {
    return this.getChronology().isSupported(element);
  }

  get<V>(element: ChronoElement<V>): V;
  get<R>(query: Function<T, R>): R;
  get<V>(asked: ChronoElement<V> | Function<T, V>): V {
    const context = this.getContext();
    return 'apply' in asked ? asked.apply(context) : this.getRule(asked).getValue(context);
  }

  getInt(element: ChronoElement<number>): number {
    try {
      return this.get(element);
    } catch (failure) {
      if (failure instanceof ChronoException) return MISSING;
      throw failure;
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

  /** Whether `with` would take the value; false for an element that values of this type don't have. */
  isValid<V>(element: ChronoElement<V>, value: NoInfer<V> | null): boolean {
    required(element, 'Missing chronological element.');
    return this.contains(element) && this.getRule(element).isValid(this.getContext(), value);
  }

  with<V>(element: ChronoElement<V>, value: NoInfer<V> | null): T;
  with(operator: Function<T, T>): T;
  with<V>(change: ChronoElement<V> | Function<T, T>, value: V | null = null): T {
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

  /** The value that rules, queries and operators get to see. */
  getContext(): T {
    return this as unknown as T;
  }

  getRule<V>(element: ChronoElement<V>): ElementRule<T, V> {
    return this.getChronology().getRule(element);
  }
}
