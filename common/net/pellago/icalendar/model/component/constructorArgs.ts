import type { ComponentList } from '../ComponentList.ts';
import { Dur } from '../Dur.ts';
import { ICalDate } from '../dateValues.ts';
import type { Property } from '../Property.ts';
import { PropertyList } from '../PropertyList.ts';
import { DtStart } from '../property/dates.ts';
import { PropertyDuration } from '../property/PropertyDuration.ts';
import { Summary } from '../property/texts.ts';
import { DtStamp } from '../property/utcDates.ts';

/** The constructor arguments of events, tasks and journals: an existing property list, or dates and a summary. */
export type ComponentArgs =
  | []
  | [properties: PropertyList, parts?: ComponentList]
  | [start: ICalDate, summary: string]
  | [start: ICalDate, end: ICalDate | Dur, summary: string];

/** Returns the given property list, or builds a new one that starts with a DTSTAMP. */
export function propertiesOf(args: ComponentArgs, End: new (date: ICalDate) => Property): PropertyList {
  const [first, ...rest] = args;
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
