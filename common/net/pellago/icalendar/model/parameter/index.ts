export * from './ICalValue.ts';
