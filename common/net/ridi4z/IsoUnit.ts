import type { ChronoUnit } from './engine/ChronoUnit.ts';

/** A unit of ISO dates and times. */
export interface IsoUnit extends ChronoUnit {
  /** The letter of the unit in the text of a duration. */
  getSymbol(): string;
}

export interface IsoDateUnit extends IsoUnit {}
export interface IsoTimeUnit extends IsoUnit {}
