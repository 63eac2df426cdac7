import { CalendarUnit } from '../../CalendarUnit.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import { FlagElement } from '../../engine/FlagElement.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import { PlainTimestamp } from '../../PlainTimestamp.ts';
import { LongElement } from '../../timeElements.ts';
import type { Parsed } from '../parsedFields.ts';

/** The timestamp of what a parser has read, or null when that makes none. */
export function parsedTimestamp(
  entity: Parsed,
  attributes: AttributeQuery,
  lenient: boolean,
  preparsing: boolean,
): PlainTimestamp | null {
  const isLeapSecond = preparsing && entity.getInt(PlainTime.SECOND_OF_MINUTE) === 60;
  // Wall clocks have no second 60. The flag lets an instant find it again.
  if (isLeapSecond) entity.with(PlainTime.SECOND_OF_MINUTE, 59);
  const date = PlainDate.axis().createFrom(entity, attributes, lenient, false);
  const time =
    date && (PlainTime.axis().createFrom(entity, attributes, lenient, false) ?? (lenient ? PlainTime.MIN : null));
  if (!date || !time) return null;
  if (isLeapSecond && entity.isValid(FlagElement.LEAP_SECOND, true)) entity.with(FlagElement.LEAP_SECOND, true);
  if (!entity.contains(LongElement.DAY_OVERFLOW)) return PlainTimestamp.of(date, time);
  const day = date.plus(entity.get(LongElement.DAY_OVERFLOW), CalendarUnit.DAYS);
  // A time of 24:00 has its day among those of the overflow.
  return PlainTimestamp.of(day, time === PlainTime.MAX ? PlainTime.MIN : time);
}
