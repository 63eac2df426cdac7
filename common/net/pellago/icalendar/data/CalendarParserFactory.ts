import { once } from '#core/once.ts';
import { CalendarParserImpl } from './CalendarParserImpl.ts';
import type { ContentHandler } from './ContentHandler.ts';

export interface CalendarParser {
  /** Parses the text and reports its contents to the handler. Throws `ParserException`. */
  parse(text: string, handler: ContentHandler): void;
}

/** Creates the parser for callers that don't supply their own. */
export abstract class CalendarParserFactory {
  private static custom: CalendarParserFactory | null = null;

  static get instance(): CalendarParserFactory {
    return CalendarParserFactory.custom ?? defaultFactory();
  }

  static set instance(factory: CalendarParserFactory) {
    CalendarParserFactory.custom = factory;
  }

  abstract createParser(): CalendarParser;
}

export class DefaultCalendarParserFactory extends CalendarParserFactory {
  override createParser(): CalendarParser {
    return new CalendarParserImpl();
  }
}

const defaultFactory = once(() => new DefaultCalendarParserFactory());
