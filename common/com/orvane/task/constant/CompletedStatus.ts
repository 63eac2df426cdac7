/** Whether a task is done. `Constants.TaskStatus` numbers the two closed states the other way round. */
export const CompletedStatus = {
  NORMAL: 0,
  DONE: 1,
  ARCHIVED: 2,

  isCompleted(status: number): boolean {
    return status === 1 || status === 2;
  },
} as const;
