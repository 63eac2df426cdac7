import { UnsupportedOperationException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { escapeLineBreaks, Strings } from '../util/Strings.ts';
import type { AbstractParameter } from './AbstractParameter.ts';
import { Content, isSameName } from './Content.ts';
import { ParameterList } from './ParameterList.ts';

/** Creates properties by name, either complete or empty for a parser to fill. */
export interface PropertyFactory {
  createProperty(name: string, parameters?: ParameterList, value?: string | null): Property;
}

/** One content line: a name, ordered parameters and a value. Subclasses parse the string value into typed fields. */
export abstract class Property extends Content {
  static readonly PRODID = 'PRODID';
  static readonly VERSION = 'VERSION';
  static readonly CALSCALE = 'CALSCALE';
  static readonly METHOD = 'METHOD';
  static readonly BUSYTYPE = 'BUSYTYPE';
  static readonly CLASS = 'CLASS';
  static readonly CREATED = 'CREATED';
  static readonly DESCRIPTION = 'DESCRIPTION';
  static readonly DTSTART = 'DTSTART';
  static readonly GEO = 'GEO';
  static readonly LAST_MODIFIED = 'LAST-MODIFIED';
  static readonly LOCATION = 'LOCATION';
  static readonly ORGANIZER = 'ORGANIZER';
  static readonly PERCENT_COMPLETE = 'PERCENT-COMPLETE';
  static readonly PRIORITY = 'PRIORITY';
  static readonly DTSTAMP = 'DTSTAMP';
  static readonly SEQUENCE = 'SEQUENCE';
  static readonly STATUS = 'STATUS';
  static readonly SUMMARY = 'SUMMARY';
  static readonly TRANSP = 'TRANSP';
  static readonly UID = 'UID';
  static readonly URL = 'URL';
  static readonly RECURRENCE_ID = 'RECURRENCE-ID';
  static readonly COMPLETED = 'COMPLETED';
  static readonly DUE = 'DUE';
  static readonly FREEBUSY = 'FREEBUSY';
  static readonly TZID = 'TZID';
  static readonly TZNAME = 'TZNAME';
  static readonly TZOFFSETFROM = 'TZOFFSETFROM';
  static readonly TZOFFSETTO = 'TZOFFSETTO';
  static readonly TZURL = 'TZURL';
  static readonly ACTION = 'ACTION';
  static readonly REPEAT = 'REPEAT';
  static readonly TRIGGER = 'TRIGGER';
  static readonly REQUEST_STATUS = 'REQUEST-STATUS';
  static readonly DTEND = 'DTEND';
  static readonly DURATION = 'DURATION';
  static readonly ATTACH = 'ATTACH';
  static readonly ATTENDEE = 'ATTENDEE';
  static readonly CATEGORIES = 'CATEGORIES';
  static readonly COMMENT = 'COMMENT';
  static readonly CONTACT = 'CONTACT';
  static readonly EXDATE = 'EXDATE';
  static readonly EXRULE = 'EXRULE';
  static readonly RELATED_TO = 'RELATED-TO';
  static readonly RESOURCES = 'RESOURCES';
  static readonly RDATE = 'RDATE';
  static readonly RRULE = 'RRULE';
  static readonly COUNTRY = 'COUNTRY';
  static readonly EXTENDED_ADDRESS = 'EXTENDED-ADDRESS';
  static readonly LOCALITY = 'LOCALITY';
  static readonly LOCATION_TYPE = 'LOCATION-TYPE';
  static readonly NAME = 'NAME';
  static readonly POSTALCODE = 'POSTAL-CODE';
  static readonly REGION = 'REGION';
  static readonly STREET_ADDRESS = 'STREET-ADDRESS';
  static readonly TEL = 'TEL';
  static readonly EXPERIMENTAL_PREFIX = 'X-';

  /** Uses the given list without copying it. `factory` is used by `copy`. */
  protected constructor(
    readonly name: string,
    protected readonly parameters: ParameterList = new ParameterList(),
    private readonly factory: PropertyFactory | null = null,
  ) {
    super();
  }

  /** Throws `ValidationException`. */
  abstract validate(): void;

  /** Whether commas, semicolons, backslashes and line breaks in the value are escaped when it is written. */
  get isEscapable(): boolean {
    return false;
  }

  get isCalendarProperty(): boolean {
    return [Property.PRODID, Property.VERSION, Property.CALSCALE, Property.METHOD].some((name) =>
      isSameName(name, this.name),
    );
  }

  /** Returns the property's own list or, given a name, a new list of the matching parameters. */
  getParameters(name?: string): ParameterList {
    return name === undefined ? this.parameters : this.parameters.getParameters(name);
  }

  getParameter(name: string): AbstractParameter | null {
    return this.parameters.getParameter(name);
  }

  /** The unfolded content line, including its line end. */
  override toString(): string {
    const value = this.value ?? '';
    const text = escapeLineBreaks(this.isEscapable ? Strings.escape(value) : value);
    return `${this.name}${this.parameters}:${text}${Strings.LINE_SEPARATOR}`;
  }

  override equals(other: unknown): boolean {
    return super.equals(other) && this.parameters.equals((other as Property).parameters);
  }

  override hashCode(): number {
    return hashOf(super.hashCode(), this.name.toUpperCase(), this.parameters.hashCode());
  }

  override freeze(): this {
    this.parameters.freeze();
    return super.freeze();
  }

  /** Reparses the value, so the copy shares no mutable state. */
  copy(): Property {
    if (!this.factory) throw new UnsupportedOperationException('No factory specified');
    return this.factory.createProperty(this.name, new ParameterList(this.parameters), this.value);
  }
}
