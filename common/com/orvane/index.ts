export * as core from './core/index.ts';
export * as ical from './ical/index.ts';
export * as task from './task/index.ts';
