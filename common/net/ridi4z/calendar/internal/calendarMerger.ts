import { CalendarFamily } from '../../engine/CalendarFamily.ts';
import { Chronology } from '../../engine/Chronology.ts';
import { type ChronoMerger, chronoMerger } from '../../engine/ChronoMerger.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { Attributes } from '../../format/Attributes.ts';
import { zoneIn } from '../../format/zoneIn.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import { Moment } from '../../Moment.ts';
import { GenericDatePatterns } from '../service/GenericDatePatterns.ts';

/** Creates a calendar's merger. Today's date depends on the zone, the start of day and, in a family, the variant. */
export function calendarMerger<T extends AnyDate<T>>(
  type: ValueType<T>,
  /** The calendar's key in locale data, or null if it has no format patterns. */
  calendarType: string | null,
  parts: Partial<ChronoMerger<T>>,
): ChronoMerger<T> {
  return chronoMerger<T>({
    fromClock: (source, attributes) => {
      const chronology = Chronology.lookup(type) as Chronology<T>;
      const hasVariants = chronology instanceof CalendarFamily;
      const variant = hasVariants ? attributes.get(Attributes.CALENDAR_VARIANT, '') : '';
      const zone = zoneIn(attributes);
      if (!zone || (hasVariants && variant === '')) return null;
      const startOfDay = attributes.get(Attributes.START_OF_DAY, chronology.getDefaultStartOfDay());
      return Moment.from(source.currentTime()).toGeneralTimestamp<T>(chronology, variant, zone.iD, startOfDay).toDate();
    },
    ...(calendarType && { getFormatPattern: (style, locale) => GenericDatePatterns.get(calendarType, style, locale) }),
    ...parts,
  });
}
