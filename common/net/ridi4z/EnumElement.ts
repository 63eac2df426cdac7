import { Enumeration } from '#core/Enumeration.ts';
import { ChronoException } from '#core/errors.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { ElementOperator } from './ElementOperator.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { NumericalElement } from './format/NumericalElement.ts';

/** An element of a date whose values are the entries of an enumeration, which come round again: months, weekdays. */
export class EnumElement<V extends Enumeration> extends AbstractDateElement<V> implements NumericalElement<V> {
  constructor(name: string, type: ValueType<V>, minimum: V, maximum: V, symbol: string) {
    super(name, type, minimum, maximum, symbol);
  }

  numerical(value: V): number {
    return value.ordinal + 1;
  }

  printToInt(value: V): number {
    return this.numerical(value);
  }

  /** Parsers have to find the entry of a number themselves. */
  parseFromInt(): boolean {
    return false;
  }

  /** Later by as many days, months or quarters as it takes: from a Monday, the next one is a week ahead. */
  setToNext(value: V): ElementOperator {
    return this.goTo(value, ElementOperator.OP_NAV_NEXT, 'setToNext', (ahead, cycle) => ahead || cycle);
  }

  setToPrevious(value: V): ElementOperator {
    return this.goTo(value, ElementOperator.OP_NAV_PREVIOUS, 'setToPrevious', (ahead, cycle) => ahead - cycle);
  }

  setToNextOrSame(value: V): ElementOperator {
    return this.goTo(value, ElementOperator.OP_NAV_NEXT_OR_SAME, 'setToNextOrSame', (ahead) => ahead);
  }

  setToPreviousOrSame(value: V): ElementOperator {
    const steps = (ahead: number, cycle: number) => ahead && ahead - cycle;
    return this.goTo(value, ElementOperator.OP_NAV_PREVIOUS_OR_SAME, 'setToPreviousOrSame', steps);
  }

  /** The steps depend on how far the value lies ahead, from 0 to the last before it comes round again. */
  private goTo(value: V, type: number, name: string, steps: (ahead: number, cycle: number) => number): ElementOperator {
    const cycle = Enumeration.values.call(this.getType() as never).length;
    const change = new ChronoOperator((entity: AnyEntity) => {
      if (!entity.contains(this)) {
        throw new ChronoException(`${name}()-operation not supported on: ${this.elementName()}`);
      }
      const ahead = (value.ordinal - entity.get(this).ordinal + cycle) % cycle;
      return entity.plus(steps(ahead, cycle), entity.getChronology().getBaseUnit(this));
    });
    return new ElementOperator(this, type, change);
  }
}
