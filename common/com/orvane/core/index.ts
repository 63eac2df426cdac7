export * from './Decimal.ts';
export * from './errors.ts';
export * as utils from './utils/index.ts';
