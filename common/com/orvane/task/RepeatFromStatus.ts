/** The date from which a repeating task's next occurrence is calculated. Tasks store these values as strings. */
export const RepeatFromStatus = {
  RepeatFromStatusDuedate: '0',
  RepeatFromStatusCompletetime: '1',
  RepeatFromStatusDefault: '2',
} as const;
