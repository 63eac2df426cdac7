export * from './CalendarBuilder.ts';
export * from './CalendarEvent.ts';
export * from './CalendarParserFactory.ts';
export * from './CalendarParserImpl.ts';
export * from './ContentHandler.ts';
export * from './ContentHandlerImpl.ts';
export * from './ParserException.ts';
