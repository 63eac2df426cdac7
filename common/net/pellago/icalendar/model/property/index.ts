export * from './dateLists.ts';
export * from './dates.ts';
export * from './PropertyDuration.ts';
export * from './texts.ts';
export * from './utcDates.ts';
export * from './words.ts';
export * from './XProperty.ts';
