import type { OrvRRule } from '../OrvRRule.ts';

/** A month of some calendar. All days in this file count from 1972-01-01. */
export interface CalendarMonth {
  readonly year: number;
  /** The number that BYMONTH uses. */
  readonly number: number;
  readonly firstDay: number;
  readonly length: number;
}

/** The date that a step starts from, with the month and day that the rule asks for. */
export interface Anchor {
  readonly day: number;
  readonly month: CalendarMonth;
  readonly ruleMonth: number;
  /** -1 is the last day of the month. */
  readonly ruleDay: number;
  /** Whether `ruleDay` comes from BYMONTHDAY rather than from the date. */
  readonly isRuleDayExplicit: boolean;
}

/** What the yearly and the monthly step each need to know about a calendar. */
export interface StepRules {
  /** How many years or months are tried before the step gives up. */
  readonly maxPasses: number;
  /** Whether a month too short for the rule's day is skipped. By default its last day is used. */
  skipsShortMonth?(anchor: Anchor): boolean;
  /** The log line for a step that gave up. */
  limitMessage?(rule: OrvRRule, start: string): string;
  /** The log line for a step that threw. */
  failureMessage(error: unknown): string;
}

/** Describes a calendar to `nextRuleDay`. Outside the calendar's range the lookups throw or find nothing. */
export interface RuleCalendar {
  readonly logTag: string;
  /** In days. No month may begin more than two weeks from where this puts it. */
  readonly meanMonthLength: number;
  readonly highestMonthNumber: number;
  monthContaining(day: number): CalendarMonth | undefined;
  /** The months of a year in which a yearly rule on this month falls, in order. There are two in some leap years. */
  monthsNumbered(year: number, number: number, anchor: Anchor): CalendarMonth[];
  /** By default every rule's BYMONTH is read. */
  readsByMonth?(rule: OrvRRule): boolean;
  invalidMonthMessage?(month: number): string;
  readonly yearly: StepRules;
  readonly monthly: StepRules & {
    /** Where the search begins: in the start's month, one interval after it, or in the rule's month of its year. */
    readonly beginsIn: 'startMonth' | 'nextMonth' | 'ruleMonth';
  };
}
