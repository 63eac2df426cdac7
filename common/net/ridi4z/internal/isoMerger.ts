import { IllegalArgumentException } from '#core/errors.ts';
import { isUnixTime, type UnixTime } from '../base/UnixTime.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import { type ChronoMerger, chronoMerger } from '../engine/ChronoMerger.ts';
import { Attributes } from '../format/Attributes.ts';
import { DisplayMode } from '../format/DisplayMode.ts';
import { zoneIn } from '../format/zoneIn.ts';
import { Timezone } from '../tz/Timezone.ts';
import { ZonalOffset } from '../tz/ZonalOffset.ts';

/** Creates the merger of a local date or time type. `fromParsed` merges the parsed elements. */
export function isoMerger<T extends ChronoEntity<T>>(
  type: { from(ut: UnixTime, offset: ZonalOffset): T },
  fromParsed: ChronoMerger<T>['fromEntity'],
  /** The offset for `fromClock` if the attributes specify no zone. */
  defaultOffset: ZonalOffset | null = null,
): ChronoMerger<T> {
  return chronoMerger<T>({
    fromClock: (source, attributes) => {
      const ut = source.currentTime();
      const offset = zoneIn(attributes)?.getOffset(ut) ?? defaultOffset;
      return offset && type.from(ut, offset);
    },
    fromEntity: (entity, attributes, lenient, preparsing) =>
      isUnixTime(entity)
        ? type.from(entity, offsetOf(entity, attributes, lenient))
        : fromParsed(entity, attributes, lenient, preparsing),
    /** Validates the style and returns an empty string, because the library has no localized patterns. */
    getFormatPattern: (style) => {
      DisplayMode.ofStyle(style.getStyleValue());
      return '';
    },
  });
}

function offsetOf(ut: UnixTime, attributes: AttributeQuery, lenient: boolean): ZonalOffset {
  if (attributes.contains(Attributes.TIMEZONE_ID)) {
    return Timezone.of(attributes.get(Attributes.TIMEZONE_ID)).getOffset(ut);
  }
  if (lenient) return ZonalOffset.UTC;
  throw new IllegalArgumentException('Missing timezone attribute for type conversion.');
}
