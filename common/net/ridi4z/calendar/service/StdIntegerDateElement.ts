import { INTEGER, type ValueType } from '../../engine/ValueType.ts';
import { daySteps, StdDateElement, type Steps } from './StdDateElement.ts';

/** A whole number in a calendar date. Unless told otherwise it steps by days, across months and years. */
export class StdIntegerDateElement extends StdDateElement<number> {
  constructor(
    name: string,
    chronoType: ValueType<unknown>,
    minimum: number,
    maximum: number,
    symbol: string,
    steps: Steps | null = daySteps(1),
  ) {
    super(name, chronoType, INTEGER, minimum, maximum, symbol, steps);
  }
}
