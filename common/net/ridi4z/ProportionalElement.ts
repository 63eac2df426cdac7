import { Decimal } from '#core/Decimal.ts';
import { AdjustableElement } from './AdjustableElement.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import { ChronoFunction } from './engine/ChronoFunction.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';

/** A whole number in a date or time, which can be rounded and seen as a part of its range. */
export abstract class ProportionalElement extends AdjustableElement<number> {
  private readonly proportion = new ChronoFunction((context: ChronoDisplay) => this.proportionIn(context));

  /** How far the value has come in its range: 0 on the first day of a month, 0.5 at noon, 1 only at 24:00. */
  ratio(): ChronoFunction<ChronoDisplay, Decimal> {
    return this.proportion;
  }

  /** To the next multiple of the step width, across the borders of the range. */
  roundedUp(stepwidth: number): ChronoOperator<AnyEntity> {
    return this.rounded(Math.ceil, stepwidth);
  }

  roundedHalf(stepwidth: number): ChronoOperator<AnyEntity> {
    return this.rounded(Math.round, stepwidth);
  }

  roundedDown(stepwidth: number): ChronoOperator<AnyEntity> {
    return this.rounded(Math.floor, stepwidth);
  }

  private rounded(round: (steps: number) => number, stepwidth: number): ChronoOperator<AnyEntity> {
    return new ChronoOperator((entity: AnyEntity) => {
      const rounded = round(entity.get(this) / stepwidth) * stepwidth;
      return entity.with(this.setLenient(rounded + 0));
    });
  }

  private proportionIn(context: ChronoDisplay): Decimal {
    const [value, minimum] = [context.get(this), context.getMinimum(this)];
    // Only a time at 24:00 goes beyond the default range, and it must not widen the range of all others.
    const maximum = this.isTimeElement() ? this.getDefaultMaximum() : context.getMaximum(this);
    if (value > maximum) return Decimal.of(1);
    return Decimal.of(value - minimum).divide(Decimal.of(maximum - minimum + 1), 9, 'HALF_UP');
  }
}
