import { RepeatFromStatus } from '#task/index.ts';

/** The values of a task's `repeatFrom`, which says what its next date is counted from. */
export const REPEAT_FROM = {
  /** The due date, so that missed dates come one by one. */
  dueDate: RepeatFromStatus.RepeatFromStatusDuedate,
  completion: RepeatFromStatus.RepeatFromStatusCompletetime,
  /** The due date, but dates before today are skipped. This is the default. */
  dueDateSkippingMissed: RepeatFromStatus.RepeatFromStatusDefault,
} as const;
