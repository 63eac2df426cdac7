import { INTEGER, type ValueType } from '../../engine/ValueType.ts';
import { daySteps, StdDateElement, type Steps } from './StdDateElement.ts';

/** An integer element of a calendar date. By default it steps by one day, across month and year boundaries. */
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
