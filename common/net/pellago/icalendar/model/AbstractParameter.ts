/*
 * Models a named parameter that belongs to a property, along with the names in use and the
 * contract for building one by name. The text form depends on isQuotable, and copying goes through
 * the factory given at construction. Subclasses supply the value; a null value is treated as empty
 * text when written or copied.
 */
import { UnsupportedOperationException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { escapeLineBreaks, Strings } from '../util/Strings.ts';
import { Content } from './Content.ts';

/** Creates parameters by name. */
export interface ParameterFactory {
  createParameter(name: string, value: string): AbstractParameter;
}

/** A property's `NAME=value` parameter. It is immutable, so it can be shared. */
export abstract class AbstractParameter extends Content {
  static readonly ABBREV = 'ABBREV';
  static readonly ALTREP = 'ALTREP';
  static readonly CN = 'CN';
  static readonly CUTYPE = 'CUTYPE';
  static readonly DELEGATED_FROM = 'DELEGATED-FROM';
  static readonly DELEGATED_TO = 'DELEGATED-TO';
  static readonly DIR = 'DIR';
  static readonly ENCODING = 'ENCODING';
  static readonly FMTTYPE = 'FMTTYPE';
  static readonly FBTYPE = 'FBTYPE';
  static readonly LANGUAGE = 'LANGUAGE';
  static readonly MEMBER = 'MEMBER';
  static readonly PARTSTAT = 'PARTSTAT';
  static readonly RANGE = 'RANGE';
  static readonly RELATED = 'RELATED';
  static readonly RELTYPE = 'RELTYPE';
  static readonly ROLE = 'ROLE';
  static readonly RSVP = 'RSVP';
  static readonly SCHEDULE_AGENT = 'SCHEDULE-AGENT';
  static readonly SCHEDULE_STATUS = 'SCHEDULE-STATUS';
  static readonly SENT_BY = 'SENT-BY';
  static readonly TYPE = 'TYPE';
  static readonly TZID = 'TZID';
  static readonly VALUE = 'VALUE';
  static readonly VVENUE = 'VVENUE';
  static readonly EXPERIMENTAL_PREFIX = 'X-';

  /** `factory` is used by `copy`. */
  protected constructor(
    readonly name: string,
    private readonly factory: ParameterFactory | null = null,
  ) {
    super();
  }

  override toString(): string {
    // The value is quoted only when isQuotable asks for it. Double quotes inside it then become
    // apostrophes, because a quoted value ends at the next double quote: a,"b" is written with 'b'
    // inside the quotes.
    const value = escapeLineBreaks(this.value ?? '');
    return `${this.name}=${this.isQuotable() ? Strings.quote(value.replaceAll('"', "'")) : value}`;
  }

  isQuotable(): boolean {
    // Colons, semicolons and commas would otherwise read as separators in the content line. Any
    // character beyond ASCII also forces quoting.
    return /[:;,]|[^\0-\x7f]/.test(this.value ?? '');
  }

  copy(): AbstractParameter {
    if (!this.factory) throw new UnsupportedOperationException('No factory specified');
    return this.factory.createParameter(this.name, this.value ?? '');
  }

  override hashCode(): number {
    return hashOf(super.hashCode(), this.name, this.value ?? 0);
  }
}
