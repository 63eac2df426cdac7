/** The state of a habit on one day: not marked yet, marked as missed, or marked as done. */
export const HabitCheckInStatus = { UNMARKED: 0, UNCOMPLETED: 1, COMPLETED: 2 } as const;
