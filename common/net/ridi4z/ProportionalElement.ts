import { Decimal } from '#core/Decimal.ts';
import { AdjustableElement } from './AdjustableElement.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import { ChronoFunction } from './engine/ChronoFunction.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';

/** An integer element of a date or time that can be rounded, and expressed as a fraction of its range. */
export abstract class ProportionalElement extends AdjustableElement<number> {
  private readonly proportion = new ChronoFunction((context: ChronoDisplay) => this.proportionIn(context));

  /**
   * Returns a query for the value as a fraction of its range: 0 on the first of a month, 0.5 at noon, 1 only at 24:00.
   */
  ratio(): ChronoFunction<ChronoDisplay, Decimal> {
    return this.proportion;
  }

  /** Rounds up to a multiple of `stepwidth`. A result beyond the range carries over into other fields. */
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
      return entity.with(this.setLenient(rounded + 0)); // `+ 0` turns -0 into 0.
    });
  }

  private proportionIn(context: ChronoDisplay): Decimal {
    const [value, minimum] = [context.get(this), context.getMinimum(this)];
    // Time elements use the default maximum, so that the extra value for 24:00 doesn't change the ratio of other times.
    const maximum = this.isTimeElement() ? this.getDefaultMaximum() : context.getMaximum(this);
    if (value > maximum) return Decimal.of(1);
    return Decimal.of(value - minimum).divide(Decimal.of(maximum - minimum + 1), 9, 'HALF_UP');
  }
}
