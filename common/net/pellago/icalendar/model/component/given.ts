import type { ComponentList } from '../ComponentList.ts';
import { Dur } from '../Dur.ts';
import { ICalDate } from '../dateValues.ts';
import type { Property } from '../Property.ts';
import { PropertyList } from '../PropertyList.ts';
import { DtStart } from '../property/dates.ts';
import { PropertyDuration } from '../property/PropertyDuration.ts';
import { Summary } from '../property/texts.ts';
import { DtStamp } from '../property/utcDates.ts';

/** What events, tasks and journals are made from: a list that they keep as their own, or when and what they are. */
export type Given =
  | []
  | [properties: PropertyList, parts?: ComponentList]
  | [start: ICalDate, summary: string]
  | [start: ICalDate, end: ICalDate | Dur, summary: string];

/** A component that isn't given a list begins with a time stamp. */
export function propertiesOf(given: Given, End: new (date: ICalDate) => Property): PropertyList {
  const [first, ...rest] = given;
  if (first instanceof PropertyList) return first;
  const properties = new PropertyList();
  properties.add(new DtStamp());
  if (first) properties.add(new DtStart(first));
  for (const part of rest) {
    if (part instanceof Dur) properties.add(new PropertyDuration(part));
    else if (part instanceof ICalDate) properties.add(new End(part));
    else if (typeof part === 'string') properties.add(new Summary(part));
  }
  return properties;
}
