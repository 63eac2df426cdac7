import type { ValueType } from '../engine/ValueType.ts';
import type { TZID } from '../tz/TZID.ts';
import type { Attributes } from './Attributes.ts';
import type { Leniency } from './Leniency.ts';

/** What dates or times are to be written and read by. It only holds its settings: the library has no texts for them. */
export interface TemporalFormatter {
  withTimezone(tzid: TZID | string): TemporalFormatter;
  /** The same with another locale or another leniency. */
  with(setting: string | Leniency): TemporalFormatter;
  getAttributes(): Attributes;
}

/** Makes formatters from patterns of the kinds that it knows. */
export interface FormatEngine {
  create(
    chronoType: ValueType<unknown>,
    formatPattern: string,
    patternType: ChronoPattern,
    locale: string,
  ): TemporalFormatter;
  /** For the dates of mail headers; null when the engine has no such formatter. */
  createRFC1123(): TemporalFormatter | null;
  getDefaultPatternType(): ChronoPattern;
  isSupported(chronoType: ValueType<unknown>): boolean;
}

/** A kind of format patterns. */
export interface ChronoPattern {
  getFormatEngine(): FormatEngine;
}
