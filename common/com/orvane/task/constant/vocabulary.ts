export * from './calendars.ts';
export * from './lists.ts';
export * from './preferences.ts';
export * from './records.ts';
export * from './sorting.ts';
export * from './tasks.ts';

export const RELEASE = true;
/** The focus timer runs for its real durations, not for the short ones of a test build. */
export const RELEASE_POMO_DURATION = true;
/** The newest version of a stored smart-list rule. */
export const FILTER_VERSION = 6;
/** Minutes that a new task with a time span lasts. */
export const DEFAULT_TIME_DURATION_MINUTE = 60;
