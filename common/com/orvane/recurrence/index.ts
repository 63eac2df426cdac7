export * from './HolidayCheckable.ts';
export * as lunar from './lunar/index.ts';
export * from './RecurrenceGenerator.ts';
export * from './RecurringObject.ts';
export * from './RepeatUtils.ts';
