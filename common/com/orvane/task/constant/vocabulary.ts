export * from './calendars.ts';
export * from './lists.ts';
export * from './preferences.ts';
export * from './records.ts';
export * from './sorting.ts';
export * from './tasks.ts';

export const RELEASE = true;
/** If true, the focus timer uses its real durations rather than the short ones of a test build. */
export const RELEASE_POMO_DURATION = true;
/** The newest version of a stored smart-list rule. */
export const FILTER_VERSION = 6;
/** The default duration of a new task that has a time range. */
export const DEFAULT_TIME_DURATION_MINUTE = 60;
