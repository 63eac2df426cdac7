import type { OrvRRule } from '../OrvRRule.ts';

/** A month of some calendar. All days in this file count from 1972-01-01. */
export interface CalendarMonth {
  readonly year: number;
  /** The number that BYMONTH uses. */
  readonly number: number;
  readonly firstDay: number;
  readonly length: number;
}

/** The date from which the next occurrence is searched, with the rule's target month and day. */
export interface Anchor {
  readonly day: number;
  readonly month: CalendarMonth;
  readonly ruleMonth: number;
  /** -1 is the last day of the month. */
  readonly ruleDay: number;
  /** Whether `ruleDay` comes from BYMONTHDAY rather than from the date. */
  readonly isRuleDayExplicit: boolean;
}

/** A calendar's settings for finding the next occurrence of a yearly or a monthly rule. */
export interface StepRules {
  /** How many years or months are tried before the search gives up. */
  readonly maxPasses: number;
  /** Whether a month too short for the rule's day is skipped. By default its last day is used. */
  skipsShortMonth?(anchor: Anchor): boolean;
  /** The log message when `maxPasses` is reached. */
  limitMessage?(rule: OrvRRule, start: string): string;
  /** The log message when the search throws. */
  failureMessage(error: unknown): string;
}

/** The calendar operations that `nextRuleDay` needs. Outside the calendar's range, lookups throw or return no month. */
export interface RuleCalendar {
  readonly logTag: string;
  /** The mean month length in days. A month start estimated from it must be at most two weeks off. */
  readonly meanMonthLength: number;
  readonly highestMonthNumber: number;
  monthContaining(day: number): CalendarMonth | undefined;
  /** The months of `year` in which a yearly rule with BYMONTH=`number` is due, in order. A leap year can have two. */
  monthsNumbered(year: number, number: number, anchor: Anchor): CalendarMonth[];
  /** Returns false if this rule's BYMONTH should be ignored. If undefined, BYMONTH always applies. */
  readsByMonth?(rule: OrvRRule): boolean;
  invalidMonthMessage?(month: number): string;
  readonly yearly: StepRules;
  readonly monthly: StepRules & {
    /** The first month searched: the anchor's month, one interval after it, or the BYMONTH month of the same year. */
    readonly beginsIn: 'startMonth' | 'nextMonth' | 'ruleMonth';
  };
}
