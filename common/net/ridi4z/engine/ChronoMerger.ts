import { UnsupportedOperationException } from '#core/errors.ts';
import type { TimeSource } from '../base/TimeSource.ts';
import type { AttributeQuery } from './AttributeQuery.ts';
import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { Chronology } from './Chronology.ts';
import type { DisplayStyle } from './DisplayStyle.ts';
import { IsoDefaultPivotYear } from './IsoDefaultPivotYear.ts';
import { StartOfDay } from './StartOfDay.ts';

/** Creates the values of a chronology, either from a clock or by merging parsed elements. */
export interface ChronoMerger<T> {
  /** Returns the current value, or null if a required attribute such as the time zone is missing. */
  fromClock(source: TimeSource, attributes: AttributeQuery): T | null;
  /** Creates a value from the elements of another entity. Returns null if they are incomplete or invalid. */
  fromEntity(
    entity: ChronoEntity<unknown>,
    attributes: AttributeQuery,
    lenient: boolean,
    preparsing: boolean,
  ): T | null;
  /** Returns the object that a formatter should read the elements from instead of the value itself. */
  preformat(context: T, attributes: AttributeQuery): ChronoDisplay;
  /** Returns another chronology whose elements a parser may also use, or null. */
  preparser(): Chronology<unknown> | null;
  getFormatPattern(style: DisplayStyle, language: string): string;
  getDefaultStartOfDay(): StartOfDay;
  /** Two-digit years are mapped to the hundred years before this year. */
  getDefaultPivotYear(): number;
}

/** Fills in the defaults of a merger: the factory methods return null, and days start at midnight. */
export function chronoMerger<T extends ChronoDisplay>(parts: Partial<ChronoMerger<T>>): ChronoMerger<T> {
  return {
    fromClock: () => null,
    fromEntity: () => null,
    preformat: (context) => context,
    preparser: () => null,
    getFormatPattern: () => {
      throw new UnsupportedOperationException('Localized format patterns are not available.');
    },
    getDefaultStartOfDay: () => StartOfDay.MIDNIGHT,
    getDefaultPivotYear: () => IsoDefaultPivotYear.VALUE,
    ...parts,
  };
}
