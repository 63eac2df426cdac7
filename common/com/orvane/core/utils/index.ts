export * from './DatePattern.ts';
export * from './DateTimeUtils.ts';
export * from './dates.ts';
