import type { ChronoEntity } from './engine/ChronoEntity.ts';
import { type ChronoMerger, chronoMerger } from './engine/ChronoMerger.ts';
import { DisplayMode } from './format/DisplayMode.ts';

/** The merger of an ISO type, by how it puts together what a parser has read. */
export function isoMerger<T extends ChronoEntity<T>>(fromEntity: ChronoMerger<T>['fromEntity']): ChronoMerger<T> {
  return chronoMerger<T>({
    fromEntity,
    /** The library has no localized patterns, but knows which styles there are. */
    getFormatPattern: (style) => {
      DisplayMode.ofStyle(style.getStyleValue());
      return '';
    },
  });
}
