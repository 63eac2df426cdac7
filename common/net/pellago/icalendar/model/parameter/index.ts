export * from './ICalValue.ts';
export * from './parameters.ts';
