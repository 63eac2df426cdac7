import { once } from '#core/once.ts';
import { type DateValue, hasTime } from '#ical/values/DateValue.ts';
import { IcalParseUtil } from '#ical/values/IcalParseUtil.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { getRepeatUntil, removeKeyValueFromRRule } from './ruleKeys.ts';
import { wallClockAt } from './wallClock.ts';

const LAST_SECOND_OF_DAY = 86_399;
const dateValuePattern = once(() => new RegExp(`^${IcalParseUtil.DATE_VALUE}$`));

/** Removes an UNTIL that is not a date, so that the series runs without an end instead of failing to parse. */
export function withoutInvalidUntil(text: string): string {
  const until = getRepeatUntil(text);
  return until === '' || dateValuePattern().test(until) ? text : removeKeyValueFromRRule('UNTIL', text);
}

const secondOfDay = ({ hour, minute, second }: OVCalendar) => hour * 3600 + minute * 60 + second;

/**
 * The last instant at which a series may have an occurrence. A date-only UNTIL means the end of that day in the task's
 * zone; an UNTIL with a time means that UTC instant.
 *
 * Many programs write an inclusive last day as 00:00:00 or 23:59:59 UTC, so these two times also mean the end of the
 * day, unless the series is itself due at midnight UTC. Then they are exact: the last occurrence, or one second before
 * the first excluded one.
 */
export function lastInstantOf(until: DateValue | null, start: OVCalendar, zone: string): number {
  if (!until) return Number.POSITIVE_INFINITY;
  if (hasTime(until)) {
    const utc = until.toDate();
    const instant = utc.getTimeInMillis();
    const time = secondOfDay(utc);
    if (time !== 0 && time !== LAST_SECOND_OF_DAY) return instant;
    const midnightUtc = time === 0 ? instant : instant + 1000;
    if (secondOfDay(wallClockAt(midnightUtc, zone)) === secondOfDay(start)) return instant;
  }
  return new OVCalendar(until.year(), until.month() - 1, until.day() + 1, 0, 0, 0, 0, zone).getTimeInMillis() - 1;
}
