/** From which date a repeating task counts its next ones. Tasks store these as texts. */
export const RepeatFromStatus = {
  RepeatFromStatusDuedate: '0',
  RepeatFromStatusCompletetime: '1',
  RepeatFromStatusDefault: '2',
} as const;
