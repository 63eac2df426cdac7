/*
 * Turns a pattern and locale into a formatter by handing both to the engine that belongs to the
 * pattern type. Callers may leave out the pattern type, in which case the default engine supplies
 * one.
 */
import { required } from '#core/required.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { ChronoPattern, FormatEngine, TemporalFormatter } from './format/TemporalFormatter.ts';
import { SystemFormatEngine } from './SystemFormatEngine.ts';
import type { TZID } from './tz/TZID.ts';

type Settings = [locale: string, tzid?: TZID | string];

/** Creates the formatters of the date and time types. */
export class FormatSupport {
  private constructor() {}

  static createFormatter(type: ValueType<unknown>, pattern: string, ...settings: Settings): TemporalFormatter;
  static createFormatter(
    type: ValueType<unknown>,
    pattern: string,
    patternType: ChronoPattern,
    ...settings: Settings
  ): TemporalFormatter;
  static createFormatter(
    type: ValueType<unknown>,
    pattern: string,
    ...rest: Settings | [ChronoPattern, ...Settings]
  ): TemporalFormatter {
    const [patternType, locale, tzid] = hasPatternType(rest)
      ? rest
      : [FormatSupport.getDefaultFormatEngine().getDefaultPatternType(), ...rest];
    required(pattern, 'Missing format pattern.');
    required(locale, 'Missing locale.');
    const formatter = patternType.getFormatEngine().create(type, pattern, patternType, locale);
    // The zone is applied last, on the finished formatter, and only `undefined` counts as no zone.
    return tzid === undefined ? formatter : formatter.withTimezone(tzid);
  }

  static getDefaultFormatEngine(): FormatEngine {
    return SystemFormatEngine.INSTANCE;
  }
}

/**
 * A pattern type is an object and a locale is a string, so the first argument tells the overloads
 * apart. Since `typeof null` is also 'object', the second test sends a null locale to the 'Missing
 * locale.' check.
 */
function hasPatternType(rest: Settings | [ChronoPattern, ...Settings]): rest is [ChronoPattern, ...Settings] {
  return typeof rest[0] === 'object' && rest[0] !== null;
}
