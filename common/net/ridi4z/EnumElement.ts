import { Enumeration } from '#core/Enumeration.ts';
import { ChronoException } from '#core/errors.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { ElementOperator } from './ElementOperator.ts';
import type { AttributeQuery } from './engine/AttributeQuery.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { NumericalElement } from './format/NumericalElement.ts';

/** A date element whose values are the constants of a cyclic enumeration, such as months or weekdays. */
export class EnumElement<V extends Enumeration> extends AbstractDateElement<V> implements NumericalElement<V> {
  constructor(name: string, type: ValueType<V>, minimum: V, maximum: V, symbol: string) {
    super(name, type, minimum, maximum, symbol);
  }

  numerical(value: V): number {
    return value.ordinal + 1;
  }

  printToInt(value: V, _context: ChronoDisplay | null, _attributes: AttributeQuery): number {
    return this.numerical(value);
  }

  /** Not supported: a parser must convert the number to a constant itself. */
  parseFromInt(_entity: ChronoEntity<unknown>, _value: number): boolean {
    return false;
  }

  /** Moves forward to the next occurrence of the value. From a Monday, the next Monday is a week later. */
  setToNext(value: V): ElementOperator {
    return this.navigate(value, ElementOperator.OP_NAV_NEXT, 'setToNext', (ahead, cycle) => ahead || cycle);
  }

  setToPrevious(value: V): ElementOperator {
    return this.navigate(value, ElementOperator.OP_NAV_PREVIOUS, 'setToPrevious', (ahead, cycle) => ahead - cycle);
  }

  setToNextOrSame(value: V): ElementOperator {
    return this.navigate(value, ElementOperator.OP_NAV_NEXT_OR_SAME, 'setToNextOrSame', (ahead) => ahead);
  }

  setToPreviousOrSame(value: V): ElementOperator {
    const steps = (ahead: number, cycle: number) => ahead && ahead - cycle;
    return this.navigate(value, ElementOperator.OP_NAV_PREVIOUS_OR_SAME, 'setToPreviousOrSame', steps);
  }

  /** `steps` returns how many base units to add, given how far ahead the value is (0 to `cycle` - 1). */
  private navigate(
    value: V,
    type: number,
    name: string,
    steps: (ahead: number, cycle: number) => number,
  ): ElementOperator {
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
