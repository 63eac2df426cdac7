export * from './Decimal.ts';
export * from './errors.ts';
