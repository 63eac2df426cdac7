import type { ChronoUnit } from './engine/ChronoUnit.ts';

/** A unit of ISO dates and times. */
export interface IsoUnit extends ChronoUnit {
  /** Returns the unit's letter in a duration string. */
  getSymbol(): string;
}

export interface IsoDateUnit extends IsoUnit {}
export interface IsoTimeUnit extends IsoUnit {}
