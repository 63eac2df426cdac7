import { GeneralException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import type { DTBuilder } from '../util/DTBuilder.ts';

/** Generates the values of one date field, or whole dates, in chronological order. */
export abstract class Generator {
  /**
   * Writes the next value into the builder. Returns false if the builder's current period has no more values. The
   * caller then advances the next larger field, and this generator starts over in the new period.
   */
  abstract generate(builder: DTBuilder): boolean;
}

/** Thrown from inside the generators to abort a rule that no longer produces occurrences. */
export class IteratorShortCircuitingException extends GeneralException {
  static readonly instance = once(() => new IteratorShortCircuitingException());
}

/** A generator that throws `IteratorShortCircuitingException` after too many calls without an occurrence. */
export abstract class ThrottledGenerator extends Generator {
  /** Reports that an occurrence was found, which resets the limit. */
  abstract workDone(): void;

  /** Skips the years before `year`. */
  abstract skipTo(year: number): void;
}
