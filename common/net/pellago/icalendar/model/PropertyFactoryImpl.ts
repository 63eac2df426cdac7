/*
 * Chooses the implementation for a property from its name and lets that implementation build the
 * object from the parameters and value. Construction fills the name table, after which lookups go
 * through `createProperty`. Most callers can share the lazily built instance, while a registry is
 * a separate object that starts with the same built-in names and takes more through `register`.
 */
import { once } from '#core/once.ts';
import { AbstractContentFactory } from './AbstractContentFactory.ts';
import type { ParameterList } from './ParameterList.ts';
import { Property, type PropertyFactory } from './Property.ts';
import { Attach } from './property/Attach.ts';
import * as dateLists from './property/dateLists.ts';
import * as dates from './property/dates.ts';
import { Geo } from './property/Geo.ts';
import { PropertyDuration } from './property/PropertyDuration.ts';
import { RequestStatus } from './property/RequestStatus.ts';
import * as structured from './property/structured.ts';
import * as texts from './property/texts.ts';
import * as utcDates from './property/utcDates.ts';
import * as words from './property/words.ts';
import { XProperty } from './property/XProperty.ts';

/** Creates properties by case-sensitive name. An unknown name gives an `XProperty`. */
export class PropertyFactoryImpl extends AbstractContentFactory<PropertyFactory> implements PropertyFactory {
  constructor() {
    super();
    // Runs for the registry subclass too, so the built-in names are in place before its first
    // `register` call.
    for (const [name, factory] of factories()) this.registerDefaultFactory(name, factory);
  }

  static get instance(): PropertyFactoryImpl {
    return instance();
  }

  /**
   * Parameters and value are handed on untouched, so what an omitted one means is up to the chosen
   * factory. For example, 'DTSTART' goes to `dates.DtStart`, while 'dtstart' matches no entry and
   * goes to `XProperty` under that same spelling.
   */
  createProperty(name: string, parameters?: ParameterList, value?: string | null): Property {
    return (this.getFactory(name) ?? XProperty).createProperty(name, parameters, value);
  }
}

/** A factory in which the host can register more names. Built-in names can't be overridden. */
export class PropertyFactoryRegistry extends PropertyFactoryImpl {
  /**
   * Needs a registry made with `new`, since the `instance` getter it inherits gives the shared
   * `PropertyFactoryImpl`, which lacks this method.
   */
  register(name: string, factory: PropertyFactory): void {
    this.registerExtendedFactory(name, factory);
  }
}

/**
 * The arrow function delays construction until the first use of `instance`. By then `factories`,
 * which the constructor needs and which is initialised only below, is ready.
 */
const instance = once(() => new PropertyFactoryImpl());

/**
 * A function rather than an array, so the property classes are read when a factory is constructed
 * and not while this module loads. A new property class needs an entry here, or its name will keep
 * producing an `XProperty` from the built-in factory.
 */
const factories = (): readonly (readonly [string, PropertyFactory])[] => [
  [Property.ACTION, words.Action],
  [Property.ATTACH, Attach],
  [Property.ATTENDEE, structured.Attendee],
  [Property.CALSCALE, words.CalScale],
  [Property.CATEGORIES, texts.Categories],
  [Property.CLASS, words.Clazz],
  [Property.COMMENT, texts.Comment],
  [Property.COMPLETED, utcDates.Completed],
  [Property.CONTACT, texts.Contact],
  [Property.COUNTRY, texts.Country],
  [Property.CREATED, utcDates.Created],
  [Property.DESCRIPTION, texts.Description],
  [Property.DTEND, dates.DtEnd],
  [Property.DTSTAMP, utcDates.DtStamp],
  [Property.DTSTART, dates.DtStart],
  [Property.DUE, dates.Due],
  [Property.DURATION, PropertyDuration],
  [Property.EXDATE, dateLists.ExDate],
  [Property.EXRULE, structured.ExRule],
  [Property.EXTENDED_ADDRESS, texts.ExtendedAddress],
  [Property.FREEBUSY, structured.FreeBusy],
  [Property.GEO, Geo],
  [Property.LAST_MODIFIED, utcDates.LastModified],
  [Property.LOCALITY, texts.Locality],
  [Property.LOCATION, texts.Location],
  [Property.LOCATION_TYPE, texts.LocationType],
  [Property.METHOD, words.Method],
  [Property.NAME, texts.Name],
  [Property.ORGANIZER, structured.Organizer],
  [Property.PERCENT_COMPLETE, structured.PercentComplete],
  [Property.POSTALCODE, texts.Postalcode],
  [Property.PRIORITY, words.Priority],
  [Property.PRODID, texts.ProdId],
  [Property.RDATE, dateLists.RDate],
  [Property.RECURRENCE_ID, dates.RecurrenceId],
  [Property.REGION, texts.Region],
  [Property.RELATED_TO, texts.RelatedTo],
  [Property.REPEAT, structured.Repeat],
  [Property.REQUEST_STATUS, RequestStatus],
  [Property.RESOURCES, texts.Resources],
  [Property.RRULE, structured.RRule],
  [Property.SEQUENCE, structured.ICalSequence],
  [Property.STATUS, words.Status],
  [Property.STREET_ADDRESS, texts.StreetAddress],
  [Property.SUMMARY, texts.Summary],
  [Property.TEL, texts.Tel],
  [Property.TRANSP, words.Transp],
  [Property.TRIGGER, utcDates.Trigger],
  [Property.TZID, texts.TzId],
  [Property.TZNAME, texts.TzName],
  [Property.TZOFFSETFROM, structured.TzOffsetFrom],
  [Property.TZOFFSETTO, structured.TzOffsetTo],
  [Property.TZURL, texts.TzUrl],
  [Property.UID, texts.Uid],
  [Property.URL, texts.Url],
  [Property.VERSION, words.Version],
];
