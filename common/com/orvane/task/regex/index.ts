export * from './Regex.ts';
