export * as icalendar from './icalendar/index.ts';
