/*
 * Represents a whole calendar: a property list and a component list that can be looked up by name,
 * validated and written out. Validation goes from the outside in: first the counts of the
 * calendar's own properties, then the kinds of its contents, then the rules tied to its METHOD,
 * and last, on request, each property and component by itself. The first failure throws, so later
 * checks can rely on earlier ones. The METHOD rules come from a text table that is read row by
 * row.
 */
import { textHash } from '#core/hash.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { Strings } from '../util/Strings.ts';
import { ComponentValidator } from '../util/validators.ts';
import type { Component } from './Component.ts';
import { ComponentList } from './ComponentList.ts';
import { CalendarComponent } from './component/CalendarComponent.ts';
import { checkCounts, eachCount } from './component/counts.ts';
import { withGetters } from './component/withGetters.ts';
import { ValidationException } from './exceptions.ts';
import { Property } from './Property.ts';
import { PropertyList } from './PropertyList.ts';
import { type Method, Version } from './property/words.ts';
import { XProperty } from './property/XProperty.ts';

/**
 * For each METHOD and component type, which other components the calendar may contain, in the notation of
 * `checkCounts`. The first row whose type is present applies.
 */
const ALLOWED_COMPONENTS = `
  PUBLISH VEVENT 0 VFREEBUSY VJOURNAL VTODO*
  PUBLISH VFREEBUSY 0 VTODO VJOURNAL VTIMEZONE VALARM
  PUBLISH VTODO 0 VJOURNAL
  REQUEST VEVENT 0 VFREEBUSY VJOURNAL VTODO
  REQUEST VFREEBUSY 0 VTODO VJOURNAL VTIMEZONE VALARM
  REQUEST VTODO 0 VJOURNAL
  REPLY VEVENT ? VTIMEZONE 0 VALARM VFREEBUSY VJOURNAL VTODO
  REPLY VFREEBUSY 0 VTODO VJOURNAL VTIMEZONE VALARM
  REPLY VTODO ? VTIMEZONE 0 VALARM VJOURNAL
  ADD VEVENT 0 VFREEBUSY VJOURNAL VTODO
  ADD VTODO 0 VFREEBUSY VJOURNAL
  ADD VJOURNAL ? VTIMEZONE 0 VFREEBUSY
  CANCEL VEVENT 0 VALARM VFREEBUSY VJOURNAL VTODO
  CANCEL VTODO ? VTIMEZONE 0 VALARM VFREEBUSY VJOURNAL
  CANCEL VJOURNAL 0 VALARM VFREEBUSY
  REFRESH VEVENT 0 VALARM VFREEBUSY VJOURNAL VTODO
  REFRESH VTODO 0 VALARM VFREEBUSY VJOURNAL VTIMEZONE
  COUNTER VEVENT 0 VFREEBUSY VJOURNAL VTODO
  COUNTER VTODO ? VTIMEZONE 0 VFREEBUSY VJOURNAL
  DECLINE-COUNTER VEVENT 0 VFREEBUSY VJOURNAL VTODO VTIMEZONE VALARM
  DECLINE-COUNTER VTODO 0 VALARM VFREEBUSY VJOURNAL`;

/** A calendar's properties and components, with lookup by name. */
class Contents {
  readonly properties: PropertyList;
  readonly components: ComponentList;

  constructor(first: PropertyList | ComponentList | Contents | undefined, second?: ComponentList) {
    // Only this branch copies; the other one keeps the caller's lists, so later changes to them
    // show up in the calendar.
    if (first instanceof Contents) {
      this.properties = new PropertyList(first.properties);
      this.components = new ComponentList(first.components);
    } else {
      this.properties = first instanceof PropertyList ? first : new PropertyList();
      // When the component list comes first, the properties start empty and the second argument is
      // ignored.
      this.components = first instanceof ComponentList ? first : (second ?? new ComponentList());
    }
  }

  getProperties(name: string): PropertyList {
    return this.properties.getProperties(name);
  }

  getProperty(name: string): Property | null {
    return this.properties.getProperty(name);
  }

  getComponents(name: string): ComponentList {
    return this.components.getComponents(name);
  }

  getComponent(name: string): Component | null {
    return this.components.getComponent(name);
  }
}

/** A VCALENDAR: its own properties, and its events, time zones and other components. */
export class ICalCalendar extends withGetters(Contents, ['productId', 'version', 'calendarScale', 'method']) {
  static readonly BEGIN = 'BEGIN';
  static readonly VCALENDAR = 'VCALENDAR';
  static readonly END = 'END';

  /** Uses the given lists without copying them. */
  constructor(properties?: PropertyList, components?: ComponentList);
  constructor(components: ComponentList);
  /** Creates a deep copy. */
  constructor(calendar: ICalCalendar);
  constructor(first?: PropertyList | ComponentList | ICalCalendar, second?: ComponentList) {
    super(first, second);
  }

  /** Throws `ValidationException`. With `recurse`, it also validates each property and component. */
  validate(recurse = true): void {
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
    // This must come before the version check below, which reads a property that has to be
    // present.
    checkCounts(this.properties, '1 PRODID VERSION');
    // Relaxed validation skips just this version check. The counts, the kinds and the METHOD rules
    // still apply.
    if (!isRelaxed && !this.version.equals(Version.VERSION_2_0)) {
      throw new ValidationException(`Unsupported Version: ${this.version.value}`);
    }
    checkCounts(this.properties, '? CALSCALE METHOD');
    // validateMethod casts the components to CalendarComponent, which holds only because this call
    // has already rejected other kinds.
    this.validateKinds();
    // METHOD is optional, so the rules tied to it run only when it is present. They run even
    // without recurse.
    if (this.getProperty(Property.METHOD)) this.validateMethod(this.method);
    if (!recurse) return;
    for (const property of this.properties.toArrayList()) property.validate();
    for (const component of this.components.toArrayList()) component.validate();
  }

  /** Calendars are equal only if they share the same list instances. */
  equals(other: unknown): boolean {
    return (
      other instanceof ICalCalendar && other.properties === this.properties && other.components === this.components
    );
  }

  hashCode(): number {
    // A constant hash agrees with equals and doesn't change when the lists do, but all calendars
    // land in the same hash bucket.
    return textHash(ICalCalendar.VCALENDAR);
  }

  override toString(): string {
    const end = Strings.LINE_SEPARATOR;
    // The parts are joined without separators, as each nested component's text already finishes
    // with a line break.
    return `BEGIN:VCALENDAR${end}${this.properties}${this.components}END:VCALENDAR${end}`;
  }

  private validateKinds(): void {
    const components = this.components.toArrayList();
    if (components.length === 0) throw new ValidationException('Calendar must contain at least one component');
    // Experimental properties are let through; any other must declare itself a calendar property.
    const property = this.properties
      .toArrayList()
      .find((found) => !(found instanceof XProperty || found.isCalendarProperty));
    if (property) throw new ValidationException(`Invalid property: ${property.name}`);
    const component = components.find((found) => !(found instanceof CalendarComponent));
    if (component) throw new ValidationException(`Not a valid calendar component: ${component.name}`);
  }

  private validateMethod(method: Method): void {
    for (const row of ALLOWED_COMPONENTS.trim().split('\n')) {
      // Trimming drops the table's indentation. "REQUEST VEVENT 0 VFREEBUSY VJOURNAL VTODO" splits
      // into the method REQUEST, the type VEVENT and the counts "0 VFREEBUSY VJOURNAL VTODO", so a
      // REQUEST holding both a VEVENT and a VTODO throws.
      const [name, kind = '', ...counts] = row.trim().split(' ');
      // A METHOD that carries parameters matches no row, and some pairs, such as PUBLISH with only
      // a VJOURNAL, have none. The table then imposes nothing, and just the components' own checks
      // below remain.
      if (name !== method.value || !method.getParameters().isEmpty || !this.getComponent(kind)) continue;
      eachCount(counts.join(' '), (check, companion) => {
        // The table uses two marks: 0 forbids a component type, and ? permits at most one of it.
        if (check === 'assertNone') ComponentValidator.assertNone(companion, this.components);
        else ComponentValidator.assertOneOrLess(companion, this.components);
      });
      // Stopping here makes row order matter: a CANCEL with a VEVENT and a VTODO is judged by the
      // VEVENT row alone.
      break;
    }
    // Every component is checked against the method, whether or not a row applied.
    for (const component of this.components.toArrayList() as CalendarComponent[]) component.validate(method);
  }
}
