/*
 * Declares properties whose text is parsed into a typed value, such as an address, a recurrence
 * rule, a UTC offset or a list of periods. Each class hands `typed` a default and a parser. The
 * constructor starts from the default, sends a string or an explicit null through the parser, and
 * stores an already typed value without copying it. The named accessor and `value` work on the
 * same slot, so a write through one shows in the other. Null text is handled per class: it may
 * throw, clear the value or keep the current one.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { Utils } from '#task/Utils.ts';
import { Uris } from '../../util/Uris.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { ValidationException } from '../exceptions.ts';
import { PeriodList } from '../Period.ts';
import { Property } from '../Property.ts';
import { Recur } from '../Recur.ts';
import { UtcOffset } from '../UtcOffset.ts';
import { integer, type PropertyArgs, typed, uri } from './kinds.ts';

const { CN, CUTYPE, DELEGATED_FROM, DELEGATED_TO, DIR, FBTYPE, LANGUAGE } = AbstractParameter;
const { MEMBER, PARTSTAT, ROLE, RSVP, SCHEDULE_AGENT, SCHEDULE_STATUS, SENT_BY } = AbstractParameter;

export class Attendee extends typed(
  Property.ATTENDEE,
  'calAddress',
  uri,
  ...[CUTYPE, MEMBER, ROLE, PARTSTAT, RSVP, DELEGATED_TO, DELEGATED_FROM],
  ...[SENT_BY, CN, DIR, LANGUAGE, SCHEDULE_AGENT, SCHEDULE_STATUS],
) {}

/**
 * Null text clears the address here, whereas the `uri` parser that `Attendee` uses throws on it.
 */
export class Organizer extends typed(
  Property.ORGANIZER,
  'calAddress',
  { initial: (): string | null => null, read: (text) => (text === null ? null : Uris.create(text)) },
  ...[CN, DIR, SENT_BY, LANGUAGE, SCHEDULE_STATUS],
) {}

/** The recurrence rule of a series. The default is a single occurrence. */
export class RRule extends typed(Property.RRULE, 'recur', {
  initial: () => new Recur(Recur.DAILY, 1),
  read: (text) => new Recur(text),
}) {}

/** A rule for the occurrences to exclude from a series. */
export class ExRule extends typed(Property.EXRULE, 'recur', {
  initial: (): Recur | null => new Recur(Recur.DAILY, 1),
  read: (text) => (text === null ? null : new Recur(text)),
}) {}

/** The offset from UTC before an observance takes effect. */
export class TzOffsetFrom extends typed(Property.TZOFFSETFROM, 'offset', {
  initial: (): UtcOffset | null => null,
  read: (text) => new UtcOffset(required(text, 'An offset is needed.')),
}) {}

/** The offset from UTC while an observance is in effect. */
export class TzOffsetTo extends typed(Property.TZOFFSETTO, 'offset', {
  initial: (): UtcOffset | null => null,
  // Null keeps the current offset, which in a new property is still null.
  read: (text, current) => (text === null ? current : new UtcOffset(text)),
}) {
  /**
   * Lets `createProperty` pass a null value on to `read` instead of throwing.
   */
  static override readonly needsValue = false;
}

export class PercentComplete extends typed(Property.PERCENT_COMPLETE, 'percentage', {
  initial: () => 0,
  read: (text, current) => (text === null ? current : Utils.stringToInt(text)),
}) {
  override validate(): void {
    // Both bounds are valid: 0 and 100 pass, 101 throws. NaN fails the comparisons, so it throws
    // too. Setting the value checks no range.
    if (this.percentage >= 0 && this.percentage <= 100) return;
    throw new ValidationException(`${this.name} with invalid value: ${this.percentage}`);
  }
}

/** How many times an alarm repeats. */
export class Repeat extends typed(Property.REPEAT, 'count', integer) {}

/** The revision number of a component. */
export class ICalSequence extends typed(Property.SEQUENCE, 'sequenceNo', integer) {}

/** Free or busy periods, in UTC. */
export class FreeBusy extends typed(
  Property.FREEBUSY,
  'periods',
  {
    initial: (): PeriodList | null => new PeriodList(),
    read: (text) => (text === null ? null : new PeriodList(text)),
  },
  FBTYPE,
) {
  constructor(...args: PropertyArgs<PeriodList | string | null>) {
    super(...args);
    // A null list passes here; `validate` rejects it.
    if (this.periods && !this.periods.isUtc()) throw new IllegalArgumentException('Periods must be in UTC format');
  }

  /**
   * Repeats the UTC check, because `periods` and `value` can be replaced after construction
   * without it.
   */
  override validate(): void {
    super.validate();
    const periods = required(this.periods, 'There are no periods.');
    if (!periods.isUtc()) throw new ValidationException('Periods must be in UTC format');
  }
}
