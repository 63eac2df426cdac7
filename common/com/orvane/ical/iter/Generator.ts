import { GeneralException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import type { DTBuilder } from '../util/DTBuilder.ts';

/** Finds the values of one field of a date, or of whole dates, in the order of time. */
export abstract class Generator {
  /**
   * Writes the next value into the builder. False when the period in which the builder stands has no more: then the
   * next larger field moves on, and this one starts afresh.
   */
  abstract generate(builder: DTBuilder): boolean;
}

/** Ends a rule that has stopped giving dates, from the depth of its generators. */
export class IteratorShortCircuitingException extends GeneralException {
  static readonly instance = once(() => new IteratorShortCircuitingException());
}

/** Gives up when it is asked too often without a date coming of it. */
export abstract class ThrottledGenerator extends Generator {
  /** Tells that a date came of it. */
  abstract workDone(): void;

  /** Leaves out the years before this one. */
  abstract skipTo(year: number): void;
}
