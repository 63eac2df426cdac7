export * as core from './core/index.ts';
export * as holiday from './holiday/index.ts';
export * as ical from './ical/index.ts';
export * as recurrence from './recurrence/index.ts';
export * as task from './task/index.ts';
export * as time from './time/index.ts';
