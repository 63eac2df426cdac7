import { CalendarUnit } from '../../CalendarUnit.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import { FlagElement } from '../../engine/FlagElement.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';
import { LongElement } from '../../timeElements.ts';
import type { Parsed } from '../parsedFields.ts';

/** Merges parsed elements into a timestamp. Returns null if they are incomplete or invalid. */
export function parsedTimestamp(
  entity: Parsed,
  attributes: AttributeQuery,
  lenient: boolean,
  preparsing: boolean,
): PlainTimestamp | null {
  const isLeapSecond = preparsing && entity.getInt(PlainTime.SECOND_OF_MINUTE) === 60;
  // Local times have no second 60. The flag set below lets the `Moment` merger restore the leap second.
  if (isLeapSecond) entity.with(PlainTime.SECOND_OF_MINUTE, 59);
  const date = PlainDate.axis().createFrom(entity, attributes, lenient, false);
  const time =
    date && (PlainTime.axis().createFrom(entity, attributes, lenient, false) ?? (lenient ? PlainTime.MIN : null));
  if (!date || !time) return null;
  if (isLeapSecond && entity.isValid(FlagElement.LEAP_SECOND, true)) entity.with(FlagElement.LEAP_SECOND, true);
  if (!entity.contains(LongElement.DAY_OVERFLOW)) return PlainTimestamp.of(date, time);
  const day = date.plus(entity.get(LongElement.DAY_OVERFLOW), CalendarUnit.DAYS);
  // The overflow already includes the day of a 24:00, so it must not be added twice.
  return PlainTimestamp.of(day, time === PlainTime.MAX ? PlainTime.MIN : time);
}
