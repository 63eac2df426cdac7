/*
 * Builds a `PlainTime` from the time elements that a parser has collected. Candidates are tried in
 * a fixed order: a complete wall time, a decimal hour, an hour with its finer fields, and at last
 * a count since midnight. The first one found decides. Invalid values usually leave an error
 * message in the entity, which callers can tell from a plain lack of elements. Lenient hours may
 * leave the day, and the excess days then travel to the timestamp merger through `DAY_OVERFLOW`.
 */
import { splitDay } from '../../base/localTime.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import { MISSING } from '../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { ValidationElement } from '../../engine/ValidationElement.ts';
import { Meridiem } from '../../Meridiem.ts';
import { PlainTime } from '../../PlainTime.ts';
import { LongElement } from '../../timeElements.ts';
import { flagOutOfRange, type Parsed } from '../parsedFields.ts';
import { NANOS_PER_DAY } from './clockArithmetic.ts';

/** Merges parsed elements into a time. Returns null if they are incomplete or invalid. */
export function parsedTime(entity: Parsed, _attributes: AttributeQuery, lenient: boolean): PlainTime | null {
  if (entity.contains(PlainTime.WALL_TIME)) return entity.get(PlainTime.WALL_TIME);
  if (entity.contains(PlainTime.DECIMAL_HOUR)) return PlainTime.of(entity.get(PlainTime.DECIMAL_HOUR));
  const isoHour = intIn(entity, PlainTime.HOUR_FROM_0_TO_24);
  const hour = isoHour ?? hourIn(entity);
  if (hour === null) return fromDayTotal(entity);
  // In strict mode only `HOUR_FROM_0_TO_24` may supply the hour 24, which is why `isoHour` is kept
  // apart from `hour`.
  if (hour !== 24 || isoHour !== null || lenient) return fromHour(entity, hour, lenient);
  const message = 'Time 24:00 not allowed, use lax mode or element HOUR_FROM_0_TO_24 instead.';
  return ValidationElement.flag(entity, message);
}

function fromHour(entity: Parsed, hour: number, lenient: boolean): PlainTime | null {
  const { DECIMAL_MINUTE, DECIMAL_SECOND, MINUTE_OF_HOUR, SECOND_OF_MINUTE } = PlainTime;
  // A decimal minute already contains the seconds, so finer fields are not looked at.
  if (entity.contains(DECIMAL_MINUTE)) return PlainTime.of(hour).with(DECIMAL_MINUTE, entity.get(DECIMAL_MINUTE));
  const minute = intIn(entity, MINUTE_OF_HOUR) ?? 0;
  if (entity.contains(DECIMAL_SECOND)) {
    return PlainTime.of(hour, minute).with(DECIMAL_SECOND, entity.get(DECIMAL_SECOND));
  }
  const second = intIn(entity, SECOND_OF_MINUTE) ?? 0;
  const nano = nanoIn(entity);
  if (lenient) return carryOver(entity, hour, minute, second, nano);
  const isInRange = hour >= 0 && isWithin(minute, 60) && isWithin(second, 60) && isWithin(nano, 1e9);
  // The sum is what limits the hour. It admits 24:00 exactly, but 24:00:00.000000001 is one
  // nanosecond too long.
  if (isInRange && hour * 3600e9 + minute * 60e9 + second * 1e9 + nano <= NANOS_PER_DAY) {
    return PlainTime.of(hour, minute, second, nano);
  }
  return ValidationElement.flag(entity, 'Time component out of range.');
}

/** Wraps the time around midnight and stores the overflow in `DAY_OVERFLOW`, to be added to the date. */
function carryOver(entity: Parsed, hour: number, minute: number, second: number, nano: number): PlainTime {
  const { day, nanoOfDay } = splitDay(hour * 3600 + minute * 60 + second, nano);
  if (day !== 0 && entity.isValid(LongElement.DAY_OVERFLOW, day)) entity.with(LongElement.DAY_OVERFLOW, day);
  // An input of 24:00 gives day 1 and nanosecond 0. It is returned as the end of the day instead
  // of midnight, and `parsedTimestamp` turns it back into `MIN` when it adds the overflow. An
  // input of 25:30 gives day 1 and 01:30.
  return nanoOfDay === 0 && day > 0 ? PlainTime.MAX : PlainTime.createFromNanos(nanoOfDay);
}

/** Returns the hour from the hour elements other than `HOUR_FROM_0_TO_24`, or null. */
function hourIn(entity: Parsed): number | null {
  const hour = intIn(entity, PlainTime.DIGITAL_HOUR_OF_DAY);
  if (hour !== null) return hour;
  const clockHour = intIn(entity, PlainTime.CLOCK_HOUR_OF_DAY);
  // Clock hours run from 1 to 24, where 24 is the hour after midnight: 24:15 means 00:15.
  if (clockHour !== null) return clockHour === 24 ? 0 : clockHour;
  if (!entity.contains(PlainTime.AM_PM_OF_DAY)) return null;
  const clockHourOfAmPm = intIn(entity, PlainTime.CLOCK_HOUR_OF_AMPM);
  // The 12 stands for 0 in its half day, so 12 AM becomes hour 0 and 12 PM becomes 0 + 12 = 12.
  const hourOfAmPm = clockHourOfAmPm === 12 ? 0 : (clockHourOfAmPm ?? intIn(entity, PlainTime.DIGITAL_HOUR_OF_AMPM));
  if (hourOfAmPm === null) return null;
  return entity.get(PlainTime.AM_PM_OF_DAY) === Meridiem.AM ? hourOfAmPm : hourOfAmPm + 12;
}

function fromDayTotal(entity: Parsed): PlainTime | null {
  const { NANO_OF_DAY, MICRO_OF_DAY, MILLI_OF_DAY, SECOND_OF_DAY, MINUTE_OF_DAY, SECOND_OF_MINUTE } = PlainTime;
  if (entity.contains(NANO_OF_DAY)) {
    const nanos = entity.get(NANO_OF_DAY);
    // The upper limit is inclusive, since a full day of nanoseconds stands for 24:00.
    if (flagOutOfRange(entity, [['NANO_OF_DAY', nanos, 0, NANOS_PER_DAY]])) return null;
    return PlainTime.createFromNanos(nanos);
  }
  if (entity.contains(MICRO_OF_DAY)) {
    // The count already covers the microseconds, so only the finer digits of the fraction are
    // added: 123456789 contributes 789.
    return PlainTime.createFromNanos(entity.get(MICRO_OF_DAY) * 1e3 + (nanoIn(entity) % 1e3));
  }
  if (entity.contains(MILLI_OF_DAY)) return fromMillis(entity, entity.get(MILLI_OF_DAY));
  if (entity.contains(SECOND_OF_DAY)) {
    // The fraction is set first, because `totalRule` preserves finer fields when the count is set
    // afterwards.
    return PlainTime.of(0, 0, 0, nanoIn(entity)).with(SECOND_OF_DAY, entity.get(SECOND_OF_DAY));
  }
  if (!entity.contains(MINUTE_OF_DAY)) return null;
  const second = intIn(entity, SECOND_OF_MINUTE) ?? 0;
  return PlainTime.of(0, 0, second, nanoIn(entity)).with(MINUTE_OF_DAY, entity.get(MINUTE_OF_DAY));
}

function fromMillis(entity: Parsed, millis: number): PlainTime | null {
  const nano = intIn(entity, PlainTime.NANO_OF_SECOND);
  const micro = nano === null ? intIn(entity, PlainTime.MICRO_OF_SECOND) : null;
  const isInvalid = flagOutOfRange(entity, [
    ['NANO_OF_SECOND', nano ?? 0, 0, 999_999_999],
    ['MICRO_OF_SECOND', micro ?? 0, 0, 999_999],
    ['MILLI_OF_DAY', millis, 0, 86_400_000],
  ]);
  // Only the part below a millisecond is added. A microsecond of 123456 gives 123456000
  // nanoseconds, of which 456000 remain.
  return isInvalid ? null : PlainTime.createFromNanos(millis * 1e6 + ((nano ?? (micro ?? 0) * 1e3) % 1e6));
}

/** Returns the nanosecond of the second, from the most precise fraction element that was parsed. */
function nanoIn(entity: Parsed): number {
  const { NANO_OF_SECOND, MICRO_OF_SECOND, MILLI_OF_SECOND } = PlainTime;
  // Each fallback is scaled by 1000 per step, so 250 milliseconds become 250000 microseconds and
  // then 250000000 nanoseconds.
  return (
    intIn(entity, NANO_OF_SECOND) ??
    (intIn(entity, MICRO_OF_SECOND) ?? (intIn(entity, MILLI_OF_SECOND) ?? 0) * 1e3) * 1e3
  );
}

function intIn(entity: Parsed, element: ChronoElement<number>): number | null {
  const value = entity.getInt(element);
  // Null instead of the `MISSING` marker lets callers chain fallbacks with `??`, which keeps a
  // parsed 0.
  return value === MISSING ? null : value;
}

function isWithin(value: number, end: number): boolean {
  return value >= 0 && value < end;
}
