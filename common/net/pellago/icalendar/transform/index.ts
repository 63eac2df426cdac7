export * from './Transformer.ts';
