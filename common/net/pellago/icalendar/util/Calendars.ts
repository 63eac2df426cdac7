/*
 * Static helpers for calendars as a whole: they parse text, combine two calendars, put a lone
 * component in one, and break one up by UID. Merging fills a new calendar, while splitting may
 * hand back its argument. Splitting and reading the UID throw a ConstraintViolationException when
 * the calendar lacks a zone or a consistent UID that they depend on.
 */
import { ValueMap } from '#core/ValueMap.ts';
import { CalendarBuilder } from '../data/CalendarBuilder.ts';
import { unfold } from '../data/internal/unfold.ts';
import { AbstractParameter } from '../model/AbstractParameter.ts';
import type { Component } from '../model/Component.ts';
import { ComponentList } from '../model/ComponentList.ts';
import { VTimeZone } from '../model/component/VTimeZone.ts';
import { ConstraintViolationException } from '../model/exceptions.ts';
import { ICalCalendar } from '../model/ICalCalendar.ts';
import { IndexedComponentList } from '../model/IndexedComponentList.ts';
import { Property } from '../model/Property.ts';
import { PropertyList } from '../model/PropertyList.ts';
import type { Uid } from '../model/property/texts.ts';

/** Loads, merges and splits whole calendars. */
export class Calendars {
  private constructor() {}

  static load(text: string): ICalCalendar {
    // Long iCalendar lines are folded over several text lines, so they are joined before the
    // builder reads them.
    return new CalendarBuilder().build(unfold(text));
  }

  /** A calendar with the properties and components of both, without duplicates. */
  static merge(c1: ICalCalendar, c2: ICalCalendar): ICalCalendar {
    const merged = new ICalCalendar();
    merged.properties.addAll(c1.properties.toArrayList());
    // The properties of c1 go in unchecked and come first. Each one of c2 is checked against
    // everything added so far.
    for (const property of c2.properties.toArrayList()) {
      if (!merged.properties.contains(property)) merged.properties.add(property);
    }
    merged.components.addAll(new Set([...c1.components.toArrayList(), ...c2.components.toArrayList()]));
    return merged;
  }

  static wrap(component: Component): ICalCalendar {
    const components = new ComponentList();
    components.add(component);
    return new ICalCalendar(components);
  }

  /**
   * Returns one calendar per UID, with that UID's components and the zones they refer to, and without METHOD.
   * Components that have no UID share one calendar.
   */
  static split(calendar: ICalCalendar): ICalCalendar[] {
    const components = calendar.components.toArrayList();
    const others = components.filter((component) => !(component instanceof VTimeZone));
    // With a single component, or with zones only, there is nothing to divide, and the caller gets
    // the same object back.
    if (components.length <= 1 || others.length === 0) return [calendar];
    const zones = new IndexedComponentList(calendar.getComponents('VTIMEZONE'), Property.TZID);
    // Components of one event hold separate UID property objects. A plain Map would compare these
    // by identity and give each component its own calendar.
    const parts = new ValueMap<Property | null, ICalCalendar>();
    for (const component of others) {
      const uid = component.getProperty(Property.UID);
      const part = parts.get(uid) ?? new ICalCalendar(withoutMethod(calendar.properties));
      parts.set(uid, part);
      for (const property of component.properties.toArrayList()) {
        const id = property.getParameter(AbstractParameter.TZID)?.value;
        if (id === undefined) continue;
        const zone = zones.getComponent(id);
        // One undeclared zone aborts the whole split, and no parts are returned.
        if (!zone) throw new ConstraintViolationException(`Time zone [${id}] is not declared`);
        // DTSTART and DTEND often name the same zone, which must go into the part only once.
        if (!part.components.contains(zone)) part.components.add(zone);
      }
      part.components.add(component);
    }
    return [...parts.values()];
  }

  static getUid(calendar: ICalCalendar): Uid {
    const uids = calendar.components
      .toArrayList()
      .flatMap((component) => component.getProperties(Property.UID).toArrayList() as Uid[]);
    const [uid] = uids;
    if (!uid) throw new ConstraintViolationException('Calendar must specify a single unique identifier (UID)');
    // Several components may repeat one UID, as an event and its changed occurrences do; only a
    // differing value fails.
    if (uids.some((other) => !other.equals(uid))) {
      throw new ConstraintViolationException('More than one UID found in calendar');
    }
    return uid;
  }

  /** The calendar's MIME type. */
  static getContentType(calendar: ICalCalendar, charset: string | null = null): string {
    const method = calendar.getProperty(Property.METHOD)?.value;
    // With both values present this gives, for example, "text/calendar; method=PUBLISH;
    // charset=utf-8".
    return `text/calendar${method == null ? '' : `; method=${method}`}${charset === null ? '' : `; charset=${charset}`}`;
  }
}

function withoutMethod(properties: PropertyList): PropertyList {
  // Removing from the given list instead would strip METHOD from the calendar that is being split.
  const copy = new PropertyList(properties);
  copy.removeAll(copy.getProperties(Property.METHOD).toArrayList());
  return copy;
}
