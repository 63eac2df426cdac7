export * from './ParserException.ts';
