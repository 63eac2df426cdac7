export * from './CalendarParserFactory.ts';
export * from './CalendarParserImpl.ts';
export * from './ContentHandler.ts';
export * from './ParserException.ts';
