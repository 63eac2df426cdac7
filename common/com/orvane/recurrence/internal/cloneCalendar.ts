import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** A new value with the same instant and zone. Unlike `copy`, it normalises fields that are out of range. */
export function cloneCalendar(date: OVCalendar): OVCalendar;
export function cloneCalendar(date: OVCalendar | null | undefined): OVCalendar | null;
export function cloneCalendar(date: OVCalendar | null | undefined): OVCalendar | null {
  return date ? CalendarWrapperUtils.getInstanceByTimeAndZone(date.getTimeInMillis(), date.timeZoneId) : null;
}
