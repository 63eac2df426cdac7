export * from './DateIterator.ts';
export * from './DateIteratorFactory.ts';
