/*
 * Declares the properties that hold plain text, a URI or a list of texts. Classes built on `text`
 * store the string as it is and report it as escapable; those built on `typed` parse it. The
 * parameters listed after the name may each occur at most once, which is checked in `validate` and
 * not on construction.
 */
import { required } from '#core/required.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { Property } from '../Property.ts';
import { LocationTypeList, TextList } from '../TextList.ts';
import { text, typed, uri } from './kinds.ts';

const { ABBREV, ALTREP, LANGUAGE, RELTYPE, TYPE, VVENUE } = AbstractParameter;

export class Summary extends text(Property.SUMMARY, ALTREP, LANGUAGE) {}

export class Description extends text(Property.DESCRIPTION, ALTREP, LANGUAGE) {}

export class Comment extends text(Property.COMMENT, ALTREP, LANGUAGE) {}

export class Location extends text(Property.LOCATION, ALTREP, LANGUAGE, VVENUE) {}

export class Contact extends text(Property.CONTACT, ALTREP, LANGUAGE) {}

export class TzName extends text(Property.TZNAME, LANGUAGE) {}

/** The name by which a calendar's dates refer to a declared zone. */
export class TzId extends text(Property.TZID) {
  /**
   * In iCalendar, a leading slash marks a zone ID as globally unique. `value` keeps the slash, as
   * the text is stored unchanged.
   */
  static readonly PREFIX = '/';
}

export class Uid extends text(Property.UID) {}

/** The program that wrote a calendar. */
export class ProdId extends text(Property.PRODID) {}

export class RelatedTo extends text(Property.RELATED_TO, RELTYPE) {}

export class Name extends text(Property.NAME) {}

export class Tel extends text(Property.TEL, TYPE) {}

export class Country extends text(Property.COUNTRY, ABBREV) {}

export class Locality extends text(Property.LOCALITY) {}

export class Postalcode extends text(Property.POSTALCODE) {}

export class Region extends text(Property.REGION, ABBREV) {}

export class StreetAddress extends text(Property.STREET_ADDRESS) {}

export class ExtendedAddress extends text(Property.EXTENDED_ADDRESS) {}

/**
 * `uri` is null after `new Url()`, but an explicit null text throws.
 */
export class Url extends typed(Property.URL, 'uri', uri) {}

/** The URL of an up-to-date definition of a zone. It is never fetched. */
export class TzUrl extends typed(Property.TZURL, 'uri', uri) {}

/**
 * `initial` runs for each instance, so two properties never share a default list. A list given to
 * the constructor is not copied.
 */
export class Categories extends typed(
  Property.CATEGORIES,
  'categories',
  { initial: () => new TextList(), read: (text) => new TextList(required(text, 'Categories are needed.')) },
  LANGUAGE,
) {}

/**
 * Null text is accepted by the constructor and the `value` setter, unlike in `Categories`.
 * `createProperty` still rejects it, because `needsValue` stays true.
 */
export class Resources extends typed(
  Property.RESOURCES,
  'resources',
  { initial: () => new TextList(), read: (text) => new TextList(text ?? '') },
  ALTREP,
  LANGUAGE,
) {}

export class LocationType extends typed(
  Property.LOCATION_TYPE,
  'locationTypes',
  { initial: () => new LocationTypeList(), read: (text) => new LocationTypeList(text) },
  LANGUAGE,
) {}
