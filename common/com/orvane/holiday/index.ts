export * from './HolidayRRule.ts';
export * from './HolidayRRules.ts';
