import type { Function } from './custom/Function.ts';
import { ElementOperator } from './ElementOperator.ts';
import type { AnyEntity } from './engine/ChronoOperator.ts';
import { StdOperator } from './engine/StdOperator.ts';
import { cast } from './engine/ValueType.ts';
import { ZonalElement } from './ZonalElement.ts';

/** An element with factory methods for operators: `date.with(PlainDate.MONTH_OF_YEAR.atCeiling())`. */
export abstract class AdjustableElement<V> extends ZonalElement<V> {
  private readonly minimizing = new ElementOperator(this, ElementOperator.OP_MINIMIZE, StdOperator.minimized(this));
  private readonly maximizing = new ElementOperator(this, ElementOperator.OP_MAXIMIZE, StdOperator.maximized(this));

  newValue(value: V): ElementOperator {
    const change = StdOperator.newValue(cast(value, this.getType()), this);
    return new ElementOperator(this, ElementOperator.OP_NEW_VALUE, change, value);
  }

  /** Like `newValue`, but an out-of-range value carries over into other fields. */
  setLenient(value: V): ElementOperator {
    const change = StdOperator.setLenient(cast(value, this.getType()), this);
    return new ElementOperator(this, ElementOperator.OP_LENIENT, change, value);
  }

  minimized(): ElementOperator {
    return this.minimizing;
  }

  maximized(): ElementOperator {
    return this.maximizing;
  }

  decremented(): ElementOperator {
    return new ElementOperator(this, ElementOperator.OP_DECREMENT, StdOperator.decremented(this));
  }

  incremented(): ElementOperator {
    return new ElementOperator(this, ElementOperator.OP_INCREMENT, StdOperator.incremented(this));
  }

  /** Sets all finer fields to their minimum. If a value is passed, this element is set to it first. */
  atFloor(): ElementOperator;
  atFloor(value: V): Function<AnyEntity, AnyEntity>;
  atFloor(value?: V): Function<AnyEntity, AnyEntity> {
    const floor = new ElementOperator(this, ElementOperator.OP_FLOOR, this.floor());
    return value === undefined ? floor : this.newValue(value).andThen(floor);
  }

  /** Like `atFloor`, but sets the finer fields to their maximum. */
  atCeiling(): ElementOperator;
  atCeiling(value: V): Function<AnyEntity, AnyEntity>;
  atCeiling(value?: V): Function<AnyEntity, AnyEntity> {
    const ceiling = new ElementOperator(this, ElementOperator.OP_CEILING, this.ceiling());
    return value === undefined ? ceiling : this.newValue(value).andThen(ceiling);
  }

  protected floor(): Function<AnyEntity, AnyEntity> {
    return StdOperator.atFloor(this);
  }

  protected ceiling(): Function<AnyEntity, AnyEntity> {
    return StdOperator.atCeiling(this);
  }
}
