import type { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { RepeatFromStatus } from '#task/RepeatFromStatus.ts';

type Rule = OrvRRule | null | undefined;
type RepeatFrom = string | null | undefined;

const isDefaultMode = (repeatFrom: RepeatFrom) => repeatFrom === RepeatFromStatus.RepeatFromStatusDefault;

/** Whether the rule picks its days by weekday ("the second Monday") and not by day of the month. */
export function isRRuleWeekOnDay(rule: OrvRRule): boolean {
  return rule.byDay.length > 0 && rule.byMonthDay.length === 0;
}

/** Whether the interval or the repeat-from mode differs from the presets. Unrelated to `OrvRRule.isCustomRepeat`. */
export function isCustomRepeatRule(rule: Rule, repeatFrom: RepeatFrom): boolean {
  return !!rule && !rule.isForgettingCurveRepeat && (rule.interval > 1 || !isDefaultMode(repeatFrom));
}

/** Whether the rule is the preset "on official working days". */
export function isOfficialWorkDayRepeat(rule: Rule, repeatFrom: RepeatFrom): boolean {
  return !!rule && isDefaultMode(repeatFrom) && rule.isSkipWeekend && rule.isSkipLegalRestDay;
}

/** Whether the rule is the preset "on official rest days". */
export function isOfficialRestDayRepeat(rule: Rule, repeatFrom: RepeatFrom): boolean {
  return !!rule && isDefaultMode(repeatFrom) && rule.isSkipWorkDay4CN;
}

/** Whether the rule already fixes its weekdays, so that an option to skip weekends would make no sense. */
export function noNeedSkipWeekend(rule: OrvRRule, repeatFrom: RepeatFrom): boolean {
  const stepsByWeeks = rule.freq === Frequency.WEEKLY || (rule.interval > 0 && rule.interval % 7 === 0);
  return (
    (repeatFrom === RepeatFromStatus.RepeatFromStatusCompletetime && stepsByWeeks) ||
    rule.isMonthFirstWorkDayRepeat ||
    rule.isMonthLastWorkDayRepeat ||
    rule.byDay.length > 0
  );
}
