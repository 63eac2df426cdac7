import { Chronology } from '../../engine/Chronology.ts';
import { type ChronoMerger, chronoMerger } from '../../engine/ChronoMerger.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { Attributes } from '../../format/Attributes.ts';
import { zoneIn } from '../../format/zoneIn.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import { Moment } from '../../Moment.ts';
import { GenericDatePatterns } from '../service/GenericDatePatterns.ts';

/** The merger of a calendar without variants: today is the date that its own start of day makes of the clock's time. */
export function calendarMerger<T extends AnyDate<T>>(
  type: ValueType<T>,
  /** Under which locale data lists the calendar. */
  calendarType: string,
  parts: Partial<ChronoMerger<T>>,
): ChronoMerger<T> {
  return chronoMerger<T>({
    fromClock: (source, attributes) => {
      const zone = zoneIn(attributes);
      const chronology = zone && Chronology.lookup(type);
      if (!chronology) return null;
      const startOfDay = attributes.get(Attributes.START_OF_DAY, chronology.getDefaultStartOfDay());
      return Moment.from(source.currentTime()).toGeneralTimestamp(chronology, zone.iD, startOfDay).toDate();
    },
    getFormatPattern: (style, locale) => GenericDatePatterns.get(calendarType, style, locale),
    ...parts,
  });
}
