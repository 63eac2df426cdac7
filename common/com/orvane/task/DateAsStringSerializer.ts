/*
 * Turns calendars into server date strings and back through one pair of functions, `encodeDate`
 * and `decodeDate`, which the serializer methods call. `toDateString` differs from `encodeDate`
 * only for a missing date, where it writes `INVALID_START_DATE`.
 */
import type { Decoder, Encoder } from '#core/Serializer.ts';
import { CalendarWrapperUtils } from './CalendarWrapperUtils.ts';
import type { OVCalendar } from './OVCalendar.ts';

/** Serializes a date in the server's date format. Both "" and "-1" deserialize to null. */
export class DateAsStringSerializer {
  static readonly serialName = 'OVCalendar';
  static readonly INVALID_START_DATE = '-1';

  private constructor() {}

  static serialize(encoder: Encoder, value: OVCalendar | null | undefined): void {
    encoder.encodeString(encodeDate(value));
  }

  static deserialize(decoder: Decoder): OVCalendar | null {
    return decodeDate(decoder.decodeString());
  }
}

export function encodeDate(value: OVCalendar | null | undefined): string {
  return value ? CalendarWrapperUtils.formatServerDate(value) : '';
}

export function decodeDate(text: string): OVCalendar | null {
  // Both null markers must be caught here, before the parser runs, because they stand for a
  // missing date and not for text in the server format.
  return text === '' || text === DateAsStringSerializer.INVALID_START_DATE
    ? null
    : CalendarWrapperUtils.parseServerDate(text);
}

export function toOVCalendar(text: string): OVCalendar | null {
  return decodeDate(text);
}

export function toDateString(value: OVCalendar | null | undefined): string {
  return value ? encodeDate(value) : DateAsStringSerializer.INVALID_START_DATE;
}
