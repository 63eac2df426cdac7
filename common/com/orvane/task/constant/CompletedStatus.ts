/** A task's completion state. Note that `Constants.TaskStatus` swaps the numbers for done and archived. */
export const CompletedStatus = {
  NORMAL: 0,
  DONE: 1,
  ARCHIVED: 2,

  isCompleted(status: number): boolean {
    return status === 1 || status === 2;
  },
} as const;
