import { UnsupportedOperationException } from '#core/errors.ts';
import type { TimeSource } from '../base/TimeSource.ts';
import type { AttributeQuery } from './AttributeQuery.ts';
import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { Chronology } from './Chronology.ts';
import type { DisplayStyle } from './DisplayStyle.ts';
import { IsoDefaultPivotYear } from './IsoDefaultPivotYear.ts';
import { StartOfDay } from './StartOfDay.ts';

/** How a chronology builds its values from a clock and from elements that somebody has parsed. */
export interface ChronoMerger<T> {
  /** The current value, or null when the attributes don't say enough, for example no zone. */
  fromClock(source: TimeSource, attributes: AttributeQuery): T | null;
  /** The value of the elements that another entity holds, or null when they don't suffice. */
  fromEntity(
    entity: ChronoEntity<unknown>,
    attributes: AttributeQuery,
    lenient: boolean,
    preparsing: boolean,
  ): T | null;
  /** What a formatter reads in place of the value. */
  preformat(context: T, attributes: AttributeQuery): ChronoDisplay;
  /** Another chronology whose elements a parser may use. */
  preparser(): Chronology<unknown> | null;
  getFormatPattern(style: DisplayStyle, language: string): string;
  getDefaultStartOfDay(): StartOfDay;
  /** Two-digit years end before this year. */
  getDefaultPivotYear(): number;
}

/** Completes a merger: without more, it builds nothing, and days begin at midnight. */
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
