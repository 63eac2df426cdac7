export * from './BaseCalendarIterator.ts';
export * from './CustomDayIterator.ts';
export * from './ForgettingCurveIterator.ts';
export * from './LunarIterator.ts';
export * from './MonthlyWorkDayIterator.ts';
export * from './OrvRRule.ts';
export * from './ShakaIterator.ts';
