/*
 * Gives component classes typed read access to their properties. One table links each getter name
 * to a property name and class; the mixin defines the chosen getters at run time, and the types
 * derive matching signatures from the same table. A new getter therefore needs just a table entry
 * and its name in a class's list.
 */
import { ClassCastException } from '#core/errors.ts';
import { Property } from '../Property.ts';
import { Attach } from '../property/Attach.ts';
import * as dates from '../property/dates.ts';
import { Geo } from '../property/Geo.ts';
import { PropertyDuration } from '../property/PropertyDuration.ts';
import * as structured from '../property/structured.ts';
import * as texts from '../property/texts.ts';
import * as utcDates from '../property/utcDates.ts';
import * as words from '../property/words.ts';

/** For each getter, the name and class of the property that it returns. */
const GETTERS = {
  action: [Property.ACTION, words.Action],
  attachment: [Property.ATTACH, Attach],
  calendarScale: [Property.CALSCALE, words.CalScale],
  classification: [Property.CLASS, words.Clazz],
  contact: [Property.CONTACT, texts.Contact],
  created: [Property.CREATED, utcDates.Created],
  dateCompleted: [Property.COMPLETED, utcDates.Completed],
  dateStamp: [Property.DTSTAMP, utcDates.DtStamp],
  description: [Property.DESCRIPTION, texts.Description],
  due: [Property.DUE, dates.Due],
  endDate: [Property.DTEND, dates.DtEnd],
  geographicPos: [Property.GEO, Geo],
  lastModified: [Property.LAST_MODIFIED, utcDates.LastModified],
  location: [Property.LOCATION, texts.Location],
  method: [Property.METHOD, words.Method],
  offsetFrom: [Property.TZOFFSETFROM, structured.TzOffsetFrom],
  offsetTo: [Property.TZOFFSETTO, structured.TzOffsetTo],
  organizer: [Property.ORGANIZER, structured.Organizer],
  percentComplete: [Property.PERCENT_COMPLETE, structured.PercentComplete],
  priority: [Property.PRIORITY, words.Priority],
  productId: [Property.PRODID, texts.ProdId],
  propertyDuration: [Property.DURATION, PropertyDuration],
  recurrenceId: [Property.RECURRENCE_ID, dates.RecurrenceId],
  repeat: [Property.REPEAT, structured.Repeat],
  sequence: [Property.SEQUENCE, structured.ICalSequence],
  startDate: [Property.DTSTART, dates.DtStart],
  status: [Property.STATUS, words.Status],
  summary: [Property.SUMMARY, texts.Summary],
  timeZoneId: [Property.TZID, texts.TzId],
  timeZoneUrl: [Property.TZURL, texts.TzUrl],
  transparency: [Property.TRANSP, words.Transp],
  trigger: [Property.TRIGGER, utcDates.Trigger],
  uid: [Property.UID, texts.Uid],
  url: [Property.URL, texts.Url],
  version: [Property.VERSION, words.Version],
} as const;

type Getters = typeof GETTERS;
/**
 * The class in the table entry determines the type that the getter returns.
 */
type Read<G extends keyof Getters> = InstanceType<Getters[G][1]>;
/**
 * The constructor type is abstract so that abstract base classes are accepted too.
 */
type Holder<A extends unknown[], T> = abstract new (...args: A) => T;

/**
 * A mixin that adds typed getters, each for the first property of a name. A getter throws if a required property is
 * missing or the property has an unexpected class.
 */
export function withGetters<
  A extends unknown[],
  T extends { getProperty(name: string): Property | null },
  R extends keyof Getters,
  O extends keyof Getters = never,
>(base: Holder<A, T>, required: readonly R[], optional: readonly O[] = []) {
  // TypeScript can't extend a class whose instance type is a type parameter, so the base is cast
  // to a plain one here and the real types return in the final cast. Each call creates a new
  // class, which keeps the getters off the shared base.
  abstract class WithGetters extends (base as unknown as Holder<unknown[], object>) {}
  for (const getter of [...required, ...optional]) {
    const [name, type] = GETTERS[getter];
    const isOptional = (optional as readonly string[]).includes(getter);
    // There is a getter but no setter, so assigning to such a name throws in strict mode.
    // Properties are changed through the property list, and the next read sees the change because
    // nothing is cached.
    Object.defineProperty(WithGetters.prototype, getter, {
      get(this: T) {
        const property = this.getProperty(name);
        // An optional getter returns null only when the property is missing; one of the wrong
        // class still throws.
        if (property instanceof type || (isOptional && !property)) return property;
        throw new ClassCastException(`There is no ${name}`);
      },
    });
  }
  // The cast restores the constructor arguments and adds the getters, with null allowed only for
  // the optional ones. Static members of the base are still inherited but don't appear in this
  // type.
  return WithGetters as unknown as Holder<
    A,
    T & { readonly [G in R]: Read<G> } & { readonly [G in O]: Read<G> | null }
  >;
}
