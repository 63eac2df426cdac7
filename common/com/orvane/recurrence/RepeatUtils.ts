/*
 * Exposes functions from several internal modules, and the list of weekdays, as static members of
 * one class. It has no logic or mutable state of its own: a call goes straight to the internal
 * function. The fields are filled when this module loads, so an internal module that imported it
 * would create a cycle and might be read before it is ready.
 */
import { Weekday } from '#ical/values/Weekday.ts';
import { cloneCalendar } from './internal/cloneCalendar.ts';
import * as edits from './internal/ruleEdits.ts';
import * as keys from './internal/ruleKeys.ts';
import * as kinds from './internal/ruleKinds.ts';
import * as queries from './internal/ruleQueries.ts';
import * as weekdays from './internal/weekdays.ts';

/** The host's entry point to the repeat-rule helpers. Library code imports the functions from `internal/` instead. */
export class RepeatUtils {
  /**
   * Each field takes its type from the function it refers to, so a changed signature in
   * `internal/` also changes what the host sees.
   */
  static readonly getStringFromRRule = keys.getStringFromRRule;
  static readonly getIntFromRRule = keys.getIntFromRRule;
  static readonly removeKeyValueFromRRule = keys.removeKeyValueFromRRule;
  static readonly getRepeatCount = keys.getRepeatCount;
  static readonly setRepeatCount = keys.setRepeatCount;
  static readonly getRepeatUntil = keys.getRepeatUntil;
  static readonly getCycleCount = keys.getCycleCount;
  static readonly setCycleCount = keys.setCycleCount;

  /**
   * The right-hand side is the imported function, not this field, because a bare name never refers
   * to a static member.
   */
  static readonly cloneCalendar = cloneCalendar;

  /** Sunday first. */
  static readonly WEEKDAYS = Weekday.VALUES;
  static readonly getWeekDay = weekdays.getWeekDay;
  static readonly createMonthWeekdayNum = weekdays.createMonthWeekdayNum;
  static readonly createWeekdayNum = weekdays.createWeekdayNum;
  static readonly isRepeatDaysInWeek = weekdays.isRepeatDaysInWeek;
  static readonly isRRuleWeekdays = weekdays.isRRuleWeekdays;
  static readonly isRRuleWeekends = weekdays.isRRuleWeekends;

  static readonly isRRuleWeekOnDay = kinds.isRRuleWeekOnDay;
  static readonly isCustomRepeatRule = kinds.isCustomRepeatRule;
  static readonly isOfficialWorkDayRepeat = kinds.isOfficialWorkDayRepeat;
  static readonly isOfficialRestDayRepeat = kinds.isOfficialRestDayRepeat;
  static readonly noNeedSkipWeekend = kinds.noNeedSkipWeekend;

  /**
   * The host calls these by field name, so renaming one breaks its callers even if the internal
   * function stays the same.
   */
  static readonly convertEveyYearsToYearly = edits.convertEveyYearsToYearly;
  static readonly setRepeatUntilReplaceCount = edits.setRepeatUntilReplaceCount;
  static readonly getUtilDate = edits.getUtilDate;
  static readonly updateRRuleWhenDateChanged = edits.updateRRuleWhenDateChanged;

  static readonly isRepeatTask = queries.isRepeatTask;
  static readonly getRecursionCountFromStartToNow = queries.getRecursionCountFromStartToNow;

  private constructor() {}
}
