/*
 * Turns one content line into a property for tests that don't need the whole parser.
 */
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { ParameterFactoryImpl } from '#icalendar/model/ParameterFactoryImpl.ts';
import type { Property } from '#icalendar/model/Property.ts';
import { PropertyFactoryImpl } from '#icalendar/model/PropertyFactoryImpl.ts';
import { DateListProperty } from '#icalendar/model/property/dateLists.ts';
import { DateProperty } from '#icalendar/model/property/dates.ts';
import { Strings } from '#icalendar/util/Strings.ts';

/** Parses a content line without quotes in the parser's order: an empty property, its parameters, then its value. */
export function read(line: string): Property {
  // The first colon ends the parameters, so their values can't contain one. The s flag lets the
  // value span line breaks.
  const [, name = '', parameters = '', value = ''] = /^([^;:]*)([^:]*):(.*)$/s.exec(line) ?? [];
  const property = PropertyFactoryImpl.instance.createProperty(name);
  for (const [, key = '', text = ''] of parameters.matchAll(/;([^=]*)=([^;]*)/g)) {
    property.getParameters().add(ParameterFactoryImpl.instance.createParameter(key, text));
    const hasZone = property instanceof DateProperty || property instanceof DateListProperty;
    // The zone has to be known before the value is set, because it decides which instant a local
    // time means.
    if (key === 'TZID' && hasZone) property.setTimeZone(ICalTimeZone.getTimeZone(text));
  }
  // This is asked after the parameters are added, since VALUE=URI turns unescaping off for an X-
  // property.
  property.value = property.isEscapable ? Strings.unescape(value) : value;
  return property;
}
