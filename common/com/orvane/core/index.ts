export * from './Decimal.ts';
export * as date from './date/index.ts';
export * from './errors.ts';
export * as utils from './utils/index.ts';
