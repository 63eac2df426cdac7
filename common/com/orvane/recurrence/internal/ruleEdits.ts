import { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { DateValueImpl } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { createWeekdayNum } from './weekdays.ts';

/** Parses a rule string, edits the rule and writes it back; null if the string is missing or invalid. */
function rewrite(text: string | null, edit: (rule: OrvRRule) => void): string | null {
  if (!text) return null;
  let rule: OrvRRule;
  try {
    rule = new OrvRRule(text);
  } catch {
    return null;
  }
  edit(rule);
  return rule.toOrvaneIcal();
}

/** Turns "every n years" into "every year". Returns null for an empty or invalid rule string. */
export function convertEveyYearsToYearly(text: string | null): string | null {
  return rewrite(text, (rule) => {
    if (rule.freq === Frequency.YEARLY) rule.interval = 1;
  });
}

/** Ends the rule on the given day instead of after a count. An invalid rule string is returned unchanged. */
export function setRepeatUntilReplaceCount(text: string | null, date: OVCalendar | null): string | null {
  if (!date) return text;
  const edited = rewrite(text, (rule) => {
    rule.until = new DateValueImpl(date.year, date.month + 1, date.day);
    rule.count = 0;
  });
  return edited ?? text;
}

/** The rule's UNTIL for display. For a task in another zone, it is UNTIL's date at midnight in the user's zone. */
export function getUtilDate(
  rule: OrvRRule | null,
  _date: OVCalendar | null = null,
  timeZoneId: string | null = CalendarWrapperUtils.getCurrentTimeZoneID(),
): OVCalendar | null {
  const until = rule?.until;
  if (!until) return null;
  return timeZoneId === CalendarWrapperUtils.getCurrentTimeZoneID()
    ? until.toDate()
    : CalendarWrapperUtils.getInstance(until.year(), until.month() - 1, until.day());
}

/**
 * Updates a rule's weekday, day or month to match the task's new date in the task's zone. Mutates and returns the rule.
 */
export function updateRRuleWhenDateChanged<Rule extends OrvRRule | null>(
  rule: Rule,
  taskDate: OVCalendar | null,
  timeZone: string | null = null,
): Rule {
  if (!rule || !taskDate) return rule;
  const date = new OVCalendar(taskDate.getTimeInMillis(), timeZone ?? undefined);
  if (rule.freq === Frequency.WEEKLY && rule.byDay.length === 1) rule.byDay = [createWeekdayNum(date)];
  else if (rule.freq === Frequency.MONTHLY) rule.setMonthlyRRule(date);
  else if (rule.freq === Frequency.YEARLY) rule.setYearRRule(date);
  return rule;
}
