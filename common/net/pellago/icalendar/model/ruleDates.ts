import { RuleExpansion, type RuleParts } from '#ical/iter/RuleExpansion.ts';
import { DTBuilder } from '#ical/util/DTBuilder.ts';
import { DateTimeValueImpl, type DateValue, DateValueImpl } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { clockOf } from '../util/Dates.ts';
import { DateTime, type ICalDate } from './dateValues.ts';

/** How many dates of a rule are tried at most: rules come from outside, and some ask for every second of a century. */
const MAX_TRIES = 100_000;
const HOUR = 3_600_000;

/**
 * The dates of a rule from its seed to `until`, by the seed's clock, as epoch milliseconds and in their order. Those
 * before `from` may be missing.
 */
export function* instantsOfRule(rule: RuleParts, seed: ICalDate, from: number, until: number): Generator<number> {
  const clock = clockOf(seed);
  const first = seed.getTimeInMillis();
  const hasTime = seed instanceof DateTime;
  const start = dateValue(first, clock, hasTime);
  const parts = withWeekday(rule, start);
  const picked = pickedTimes(parts, start);
  if (picked?.times.length === 0) return;
  const expansion = new RuleExpansion(picked ? { ...parts, bySetPos: [] } : parts, start);
  // A date that the clocks skip comes later than it says: by an hour, or by a day where a zone changes its date.
  const earliest = from - (parts.freq.ordinal < Frequency.DAILY.ordinal ? HOUR : 24 * HOUR);
  let skipped = earliest > first ? dateValue(earliest, clock, hasTime) : undefined;
  let last = first - 1;
  for (let tries = 0; tries < MAX_TRIES && expansion.next(skipped); tries++) {
    skipped = undefined;
    const { at } = expansion;
    const date = new OVCalendar(at.year, at.month - 1, at.day, at.hour, at.minute, at.second, 0, clock);
    const instant = date.getTimeInMillis();
    // Where the clocks skip an hour, two times of day become one instant.
    if (instant > until) return;
    if (instant <= last) continue;
    last = instant;
    if (!picked || picked.times.includes((at.minute * 60 + at.second) % picked.period)) yield instant;
  }
}

function dateValue(instant: number, clock: string, hasTime: boolean): DateValue {
  const { year, month, day, hour, minute, second } = new OVCalendar(instant, clock);
  return hasTime
    ? new DateTimeValueImpl(year, month + 1, day, hour, minute, second)
    : new DateValueImpl(year, month + 1, day);
}

/** A week of the year alone names no day: that is the weekday of the start. */
function withWeekday(rule: RuleParts, start: DateValue): RuleParts {
  const namesDays = rule.byDay.length + rule.byMonthDay.length + rule.byYearDay.length > 0;
  if (namesDays || rule.byWeekNo.length === 0) return rule;
  return { ...rule, byDay: [new WeekdayNum(0, Weekday.valueOf(start))] };
}

/**
 * Within a day, places pick among the times of an hour or of a minute, which are the same in all of them: here in
 * seconds from its beginning. Nothing when the rule has no such places.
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
