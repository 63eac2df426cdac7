/*
 * Turns a parser's events into an `ICalCalendar`. Components go onto a stack as they start and are
 * popped as they end, each then joining its parent or, if outermost, the calendar. One property at
 * a time is under construction: it takes its parameters before its value, then joins the innermost
 * open component. A date whose zone isn't registered yet is remembered and parsed again by
 * `finish()`, which must therefore be called after the last event.
 */
import { ClassCastException } from '#core/errors.ts';
import { Log } from '#task/util/Log.ts';
import { AbstractParameter } from '../model/AbstractParameter.ts';
import type { Component } from '../model/Component.ts';
import { ComponentFactory } from '../model/ComponentFactory.ts';
import { NestingComponent } from '../model/component/NestingComponent.ts';
import { Observance } from '../model/component/Observance.ts';
import { VTimeZone } from '../model/component/VTimeZone.ts';
import { CalendarException } from '../model/exceptions.ts';
import { ICalCalendar } from '../model/ICalCalendar.ts';
import { ICalTimeZone } from '../model/ICalTimeZone.ts';
import type { ParameterFactoryRegistry } from '../model/ParameterFactoryImpl.ts';
import type { Property } from '../model/Property.ts';
import type { PropertyFactoryRegistry } from '../model/PropertyFactoryImpl.ts';
import { TzId } from '../model/parameter/parameters.ts';
import { DateListProperty, RDate } from '../model/property/dateLists.ts';
import { DateProperty, DtStart } from '../model/property/dates.ts';
import { XProperty } from '../model/property/XProperty.ts';
import type { TimeZoneRegistry } from '../model/TimeZoneRegistry.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { Constants } from '../util/Constants.ts';
import { Strings } from '../util/Strings.ts';
import { TimeZones } from '../util/TimeZones.ts';
import type { ContentHandler } from './ContentHandler.ts';

/** Limits nesting, so that recursive code can't overflow the stack. Real calendars have three levels. */
const MAX_DEPTH = 100;

/** Builds a calendar from a parser's events. */
export class ContentHandlerImpl implements ContentHandler {
  private readonly calendar = new ICalCalendar();
  /** The stack of open components, outermost first. */
  protected readonly open: Component[] = [];
  /**
   * Null between properties, except that one whose value failed stays until the next
   * `startProperty` replaces it.
   */
  protected property: Property | null = null;
  /**
   * May include properties that aren't dates; `finish()` passes over them.
   */
  private readonly datesMissingTimezones: Property[] = [];

  constructor(
    private readonly registry: TimeZoneRegistry | null,
    private readonly properties: PropertyFactoryRegistry,
    private readonly parameters: ParameterFactoryRegistry,
  ) {}

  /** Returns the calendar, after reparsing the dates whose zone was declared after them. */
  finish(): ICalCalendar {
    for (const property of this.datesMissingTimezones) {
      const zone = this.registry?.getTimeZone(property.getParameter(AbstractParameter.TZID)?.value ?? '');
      // A date whose zone was never declared keeps the value from its first parsing.
      if (!zone || !isDated(property)) continue;
      // The text is taken before the zone changes, because assigning it below parses it anew:
      // 090000 then means nine o'clock in the declared zone.
      const { value } = property;
      property.setTimeZone(zone);
      try {
        property.value = value;
      } catch (error) {
        throw new CalendarException(error);
      }
    }
    return this.calendar;
  }

  startCalendar(): void {}

  endCalendar(): void {}

  startComponent(name: string): void {
    // Checked before the push, so 100 components may be open and the 101st throws.
    if (this.open.length === MAX_DEPTH) throw new CalendarException('Components are nested too deep');
    this.open.push(this.createComponent(name));
  }

  endComponent(_name: string): void {
    const component = this.open.pop();
    if (!component) throw new CalendarException('Expected component not initialised');
    const parent = this.open.at(-1);
    // Only outermost components pass through `addToCalendar`, so a nested zone isn't registered. A
    // parent that can't nest drops the component.
    if (!parent) this.addToCalendar(component);
    else if (parent instanceof NestingComponent) parent.parts.add(component);
  }

  startProperty(name: string): void {
    this.property = this.properties.createProperty(name.toUpperCase());
  }

  parameter(name: string, value: string): void {
    const property = this.openProperty();
    const parameter = this.parameters.createParameter(name.toUpperCase(), Strings.escapeNewline(value));
    // Added even if the zone is unknown, since `finish()` reads the name from this parameter.
    property.getParameters().add(parameter);
    if (!(parameter instanceof TzId) || !this.registry || property instanceof XProperty) return;
    const zone = this.registry.getTimeZone(parameter.value);
    if (zone) setTimeZone(property, zone);
    else this.datesMissingTimezones.push(property);
  }

  propertyValue(value: string): void {
    const property = this.openProperty();
    // The times at which an observance begins replace any zone that TZID has set. The wall clock
    // must be in place before the value, which is parsed by it. TZID is removed afterwards, so
    // `finish()` no longer finds the declared name there.
    const isOnset =
      (property instanceof DtStart || property instanceof RDate) && this.open.at(-1) instanceof Observance;
    if (isOnset) property.setTimeZone(new WallClock());
    property.value = property.isEscapable ? Strings.unescape(value) : value.trim();
    if (isOnset) property.getParameters().removeAll(AbstractParameter.TZID);
  }

  endProperty(_name: string): void {
    const property = Constants.forProperty(this.openProperty());
    // The only place where a property is stored, so one whose value failed never reaches the
    // calendar.
    (this.open.at(-1) ?? this.calendar).properties.add(property);
    this.property = null;
  }

  /**
   * Registering a zone as soon as it ends lets later properties find it at once; earlier ones wait
   * for `finish()`. Subclasses can override this to avoid keeping components.
   */
  protected addToCalendar(component: Component): void {
    this.calendar.components.add(component);
    if (component instanceof VTimeZone) this.registry?.register(new ICalTimeZone(component));
  }

  protected createComponent(name: string): Component {
    return ComponentFactory.instance.createComponent(name);
  }

  private openProperty(): Property {
    if (!this.property) throw new CalendarException('Expected property not initialised');
    return this.property;
  }
}

/**
 * A zone without an offset, for the local times at which an observance begins. Parsing them in the user's zone would
 * shift a time that falls into the user's own daylight saving gap.
 */
class WallClock extends ICalTimeZone {
  constructor() {
    super(null, null);
  }

  /**
   * UTC has no daylight saving gap, so a time such as 02:30 exists on each day and keeps its
   * digits.
   */
  override getLocalId(): string {
    return TimeZones.utcTimeZone.getLocalId();
  }
}

function isDated(property: Property): property is DateProperty | DateListProperty {
  return property instanceof DateProperty || property instanceof DateListProperty;
}

/**
 * For a property that isn't a date, relaxed parsing logs the mismatch and keeps the TZID parameter
 * without applying the zone. Otherwise the exception goes to the parser, which wraps it or reports
 * it to `unreadable`.
 */
function setTimeZone(property: Property, zone: ICalTimeZone): void {
  if (isDated(property)) {
    property.setTimeZone(zone);
    return;
  }
  const error = new ClassCastException(`${property.name} has no time zone`);
  if (!CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING)) throw error;
  Log.w('CalendarBuilder', `Error setting timezone [${zone.id}] on property [${property.name}]`, error);
}
