import { type AnyEntity, ChronoOperator } from '../../engine/ChronoOperator.ts';
import { EpochDays } from '../../engine/EpochDays.ts';
import { StdOperator } from '../../engine/StdOperator.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { DisplayElement } from '../../format/DisplayElement.ts';
import type { StdCalendarElement } from '../StdCalendarElement.ts';

/** The operators that decrement and increment an element. */
export interface Steps {
  readonly decrementor: ChronoOperator<AnyEntity>;
  readonly incrementor: ChronoOperator<AnyEntity>;
}

/** Returns an operator that adds days to a date of any calendar. */
export function dayOperator(days: number): ChronoOperator<AnyEntity> {
  return new ChronoOperator((date: AnyEntity) => date.with(EpochDays.UTC, date.get(EpochDays.UTC) + days));
}

export function daySteps(days: number): Steps {
  return { decrementor: dayOperator(-days), incrementor: dayOperator(days) };
}

/** The base class of the elements of non-ISO calendars. Each element belongs to one date type. */
export abstract class StdDateElement<V> extends DisplayElement<V> implements StdCalendarElement<V> {
  protected constructor(
    name: string,
    readonly chronoType: ValueType<unknown>,
    type: ValueType<V>,
    minimum: V,
    maximum: V,
    symbol: string,
    /** Null means stepping by the element's base unit. */
    private readonly steps: Steps | null,
  ) {
    super(name, type, minimum, maximum, symbol);
  }

  override isDateElement(): boolean {
    return true;
  }

  minimized(): ChronoOperator<AnyEntity> {
    return StdOperator.minimized(this);
  }

  maximized(): ChronoOperator<AnyEntity> {
    return StdOperator.maximized(this);
  }

  decremented(): ChronoOperator<AnyEntity> {
    return this.steps?.decrementor ?? StdOperator.decremented(this);
  }

  incremented(): ChronoOperator<AnyEntity> {
    return this.steps?.incrementor ?? StdOperator.incremented(this);
  }

  atFloor(): ChronoOperator<AnyEntity> {
    return StdOperator.atFloor(this);
  }

  atCeiling(): ChronoOperator<AnyEntity> {
    return StdOperator.atCeiling(this);
  }

  protected override doEquals(other: this): boolean {
    return other.chronoType === this.chronoType;
  }
}
