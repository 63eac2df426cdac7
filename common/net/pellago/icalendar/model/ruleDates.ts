import { RuleExpansion, type RuleParts } from '#ical/iter/RuleExpansion.ts';
import { DTBuilder } from '#ical/util/DTBuilder.ts';
import { DateTimeValueImpl, type DateValue, DateValueImpl } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { zoneIdOf } from '../util/Dates.ts';
import { DateTime, type ICalDate } from './dateValues.ts';

/** Limits the expansion, because rules come from outside and may ask for every second of a century. */
const MAX_TRIES = 100_000;
const HOUR = 3_600_000;

/**
 * Expands a rule in the seed's zone up to `until`, and yields epoch milliseconds in order. Occurrences before `from`
 * may be skipped.
 */
export function* instantsOfRule(rule: RuleParts, seed: ICalDate, from: number, until: number): Generator<number> {
  const zoneId = zoneIdOf(seed);
  const first = seed.getTimeInMillis();
  const hasTime = seed instanceof DateTime;
  const start = dateValue(first, zoneId, hasTime);
  const parts = withWeekday(rule, start);
  const picked = pickedTimes(parts, start);
  if (picked?.times.length === 0) return;
  const expansion = new RuleExpansion(picked ? { ...parts, bySetPos: [] } : parts, start);
  // A time in a daylight saving gap moves forward by an hour, or by a day where a zone crosses the date line.
  const earliest = from - (parts.freq.ordinal < Frequency.DAILY.ordinal ? HOUR : 24 * HOUR);
  let skipped = earliest > first ? dateValue(earliest, zoneId, hasTime) : undefined;
  let last = first - 1;
  for (let tries = 0; tries < MAX_TRIES && expansion.next(skipped); tries++) {
    skipped = undefined;
    const { at } = expansion;
    const date = new OVCalendar(at.year, at.month - 1, at.day, at.hour, at.minute, at.second, 0, zoneId);
    const instant = date.getTimeInMillis();
    // In a daylight saving gap, two local times map to the same instant.
    if (instant > until) return;
    if (instant <= last) continue;
    last = instant;
    if (!picked || picked.times.includes((at.minute * 60 + at.second) % picked.period)) yield instant;
  }
}

function dateValue(instant: number, zoneId: string, hasTime: boolean): DateValue {
  const { year, month, day, hour, minute, second } = new OVCalendar(instant, zoneId);
  return hasTime
    ? new DateTimeValueImpl(year, month + 1, day, hour, minute, second)
    : new DateValueImpl(year, month + 1, day);
}

/** BYWEEKNO without any day part means the weekday of the start. */
function withWeekday(rule: RuleParts, start: DateValue): RuleParts {
  const namesDays = rule.byDay.length + rule.byMonthDay.length + rule.byYearDay.length > 0;
  if (namesDays || rule.byWeekNo.length === 0) return rule;
  return { ...rule, byDay: [new WeekdayNum(0, Weekday.valueOf(start))] };
}

/**
 * Resolves BYSETPOS for frequencies below DAILY, where every hour or minute has the same set of times. Returns the
 * selected times in seconds from the start of the period, or null if that doesn't apply.
 */
function pickedTimes(rule: RuleParts, start: DateValue): { times: readonly number[]; period: number } | null {
  const { freq, byMinute, bySecond, bySetPos } = rule;
  if (freq.ordinal >= Frequency.DAILY.ordinal || bySetPos.length === 0) return null;
  const own = new DTBuilder(start);
  const minutes = byMinute.length > 0 ? byMinute : [own.minute];
  const seconds = bySecond.length > 0 ? bySecond : [own.second];
  const period = [1, 60, 3600][freq.ordinal] as number;
  const all = [...new Set(minutes.flatMap((minute) => seconds.map((second) => (minute * 60 + second) % period)))];
  all.sort((a, b) => a - b);
  return { times: all.filter((_, i) => bySetPos.includes(i + 1) || bySetPos.includes(i - all.length)), period };
}
