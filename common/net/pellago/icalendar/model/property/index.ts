export * from './texts.ts';
export * from './words.ts';
export * from './XProperty.ts';
