import { once } from '#core/once.ts';
import { CalendarParserImpl } from './CalendarParserImpl.ts';
import type { ContentHandler } from './ContentHandler.ts';

export interface CalendarParser {
  /** Reads the text of one calendar and tells the handler. Fails with a `ParserException`. */
  parse(text: string, handler: ContentHandler): void;
}

/** Makes the parser of every reader that isn't given one. */
export abstract class CalendarParserFactory {
  private static chosen: CalendarParserFactory | null = null;

  static get instance(): CalendarParserFactory {
    return CalendarParserFactory.chosen ?? standard();
  }

  static set instance(factory: CalendarParserFactory) {
    CalendarParserFactory.chosen = factory;
  }

  abstract createParser(): CalendarParser;
}

export class DefaultCalendarParserFactory extends CalendarParserFactory {
  override createParser(): CalendarParser {
    return new CalendarParserImpl();
  }
}

const standard = once(() => new DefaultCalendarParserFactory());
