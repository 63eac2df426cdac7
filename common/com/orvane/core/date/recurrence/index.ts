export * from './BaseCalendarIterator.ts';
export * from './LunarIterator.ts';
export * from './OrvRRule.ts';
export * from './ShakaIterator.ts';
