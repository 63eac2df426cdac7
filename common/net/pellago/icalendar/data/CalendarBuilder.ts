import type { ICalCalendar } from '../model/ICalCalendar.ts';
import { ParameterFactoryRegistry } from '../model/ParameterFactoryImpl.ts';
import { PropertyFactoryRegistry } from '../model/PropertyFactoryImpl.ts';
import type { TimeZoneRegistry } from '../model/TimeZoneRegistry.ts';
import { TimeZoneRegistryFactory } from '../model/TimeZoneRegistryFactory.ts';
import { type CalendarParser, CalendarParserFactory } from './CalendarParserFactory.ts';
import { ContentHandlerImpl } from './ContentHandlerImpl.ts';

/** Builds calendars from unfolded text. Zones that one calendar declares stay in the registry for the next. */
export class CalendarBuilder {
  private readonly parser: CalendarParser;
  private readonly properties: PropertyFactoryRegistry;
  private readonly parameters: ParameterFactoryRegistry;
  /** If null, no zone is registered or looked up. */
  readonly registry: TimeZoneRegistry | null;

  constructor(tzRegistry: TimeZoneRegistry | null);
  constructor(parser: CalendarParser, tzRegistry: TimeZoneRegistry | null);
  constructor(
    parser?: CalendarParser,
    propertyFactoryRegistry?: PropertyFactoryRegistry,
    parameterFactoryRegistry?: ParameterFactoryRegistry,
    registry?: TimeZoneRegistry | null,
  );
  constructor(...args: readonly (object | null | undefined)[]) {
    const find = <T extends object>(isOne: (part: object) => boolean) =>
      args.find((part): part is T => !!part && isOne(part));
    this.parser = find<CalendarParser>((part) => 'parse' in part) ?? CalendarParserFactory.instance.createParser();
    this.properties = find((part) => part instanceof PropertyFactoryRegistry) ?? new PropertyFactoryRegistry();
    this.parameters = find((part) => part instanceof ParameterFactoryRegistry) ?? new ParameterFactoryRegistry();
    this.registry = args.includes(null)
      ? null
      : (find<TimeZoneRegistry>((part) => 'getTimeZone' in part) ?? TimeZoneRegistryFactory.instance.createRegistry());
  }

  /** Throws `ParserException`, or `CalendarException` if a date can't be parsed in a zone that is declared later. */
  build(text: string): ICalCalendar {
    const handler = new ContentHandlerImpl(this.registry, this.properties, this.parameters);
    this.parser.parse(text, handler);
    return handler.finish();
  }
}
