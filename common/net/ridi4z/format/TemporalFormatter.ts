import type { ValueType } from '../engine/ValueType.ts';
import type { TZID } from '../tz/TZID.ts';
import type { Attributes } from './Attributes.ts';
import type { Leniency } from './Leniency.ts';

/** The configuration of a date or time formatter. It only holds attributes and can't format or parse. */
export interface TemporalFormatter {
  withTimezone(tzid: TZID | string): TemporalFormatter;
  /** Returns a copy with another locale or leniency. */
  with(setting: string | Leniency): TemporalFormatter;
  getAttributes(): Attributes;
}

/** Creates formatters from the pattern types that it supports. */
export interface FormatEngine {
  create(
    chronoType: ValueType<unknown>,
    formatPattern: string,
    patternType: ChronoPattern,
    locale: string,
  ): TemporalFormatter;
  /** Returns a formatter for RFC 1123 dates, as used in mail headers, or null if the engine has none. */
  createRFC1123(): TemporalFormatter | null;
  getDefaultPatternType(): ChronoPattern;
  isSupported(chronoType: ValueType<unknown>): boolean;
}

/** A syntax of format patterns. */
export interface ChronoPattern {
  getFormatEngine(): FormatEngine;
}
