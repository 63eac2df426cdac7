import type { ICalCalendar } from '../model/ICalCalendar.ts';
import { ParameterFactoryRegistry } from '../model/ParameterFactoryImpl.ts';
import { PropertyFactoryRegistry } from '../model/PropertyFactoryImpl.ts';
import type { TimeZoneRegistry } from '../model/TimeZoneRegistry.ts';
import { TimeZoneRegistryFactory } from '../model/TimeZoneRegistryFactory.ts';
import { type CalendarParser, CalendarParserFactory } from './CalendarParserFactory.ts';
import { ContentHandlerImpl } from './ContentHandlerImpl.ts';

/** Makes calendars of unfolded texts. The zones that one of them declares stay in the registry for the next. */
export class CalendarBuilder {
  private readonly parser: CalendarParser;
  private readonly properties: PropertyFactoryRegistry;
  private readonly parameters: ParameterFactoryRegistry;
  /** Without one, no zone is registered or looked up. */
  readonly registry: TimeZoneRegistry | null;

  constructor(tzRegistry: TimeZoneRegistry | null);
  constructor(parser: CalendarParser, tzRegistry: TimeZoneRegistry | null);
  constructor(
    parser?: CalendarParser,
    propertyFactoryRegistry?: PropertyFactoryRegistry,
    parameterFactoryRegistry?: ParameterFactoryRegistry,
    registry?: TimeZoneRegistry | null,
  );
  constructor(...given: readonly (object | null | undefined)[]) {
    const find = <T extends object>(isOne: (part: object) => boolean) =>
      given.find((part): part is T => !!part && isOne(part));
    this.parser = find<CalendarParser>((part) => 'parse' in part) ?? CalendarParserFactory.instance.createParser();
    this.properties = find((part) => part instanceof PropertyFactoryRegistry) ?? new PropertyFactoryRegistry();
    this.parameters = find((part) => part instanceof ParameterFactoryRegistry) ?? new ParameterFactoryRegistry();
    this.registry = given.includes(null)
      ? null
      : (find<TimeZoneRegistry>((part) => 'getTimeZone' in part) ?? TimeZoneRegistryFactory.instance.createRegistry());
  }

  /** Fails with a `ParserException`, or with a `CalendarException` when a date can't be read in a zone declared later. */
  build(text: string): ICalCalendar {
    const handler = new ContentHandlerImpl(this.registry, this.properties, this.parameters);
    this.parser.parse(text, handler);
    return handler.finish();
  }
}
