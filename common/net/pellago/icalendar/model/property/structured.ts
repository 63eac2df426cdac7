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
import { address, type Given, holding, wholeNumber } from './kinds.ts';

const { CN, CUTYPE, DELEGATED_FROM, DELEGATED_TO, DIR, FBTYPE, LANGUAGE } = AbstractParameter;
const { MEMBER, PARTSTAT, ROLE, RSVP, SCHEDULE_AGENT, SCHEDULE_STATUS, SENT_BY } = AbstractParameter;

export class Attendee extends holding(
  Property.ATTENDEE,
  'calAddress',
  address,
  ...[CUTYPE, MEMBER, ROLE, PARTSTAT, RSVP, DELEGATED_TO, DELEGATED_FROM],
  ...[SENT_BY, CN, DIR, LANGUAGE, SCHEDULE_AGENT, SCHEDULE_STATUS],
) {}

export class Organizer extends holding(
  Property.ORGANIZER,
  'calAddress',
  { initial: (): string | null => null, read: (text) => (text === null ? null : Uris.create(text)) },
  ...[CN, DIR, SENT_BY, LANGUAGE, SCHEDULE_STATUS],
) {}

/** The rule of a series. Until it has one, its event comes once. */
export class RRule extends holding(Property.RRULE, 'recur', {
  initial: () => new Recur(Recur.DAILY, 1),
  read: (text) => new Recur(text),
}) {}

/** The rule of what a series leaves out. */
export class ExRule extends holding(Property.EXRULE, 'recur', {
  initial: (): Recur | null => new Recur(Recur.DAILY, 1),
  read: (text) => (text === null ? null : new Recur(text)),
}) {}

/** How far a zone's clock was ahead of UTC before its observance began. */
export class TzOffsetFrom extends holding(Property.TZOFFSETFROM, 'offset', {
  initial: (): UtcOffset | null => null,
  read: (text) => new UtcOffset(required(text, 'An offset is needed.')),
}) {}

/** How far it is ahead since. */
export class TzOffsetTo extends holding(Property.TZOFFSETTO, 'offset', {
  initial: (): UtcOffset | null => null,
  read: (text, held) => (text === null ? held : new UtcOffset(text)),
}) {
  static override readonly needsValue = false;
}

export class PercentComplete extends holding(Property.PERCENT_COMPLETE, 'percentage', {
  initial: () => 0,
  read: (text, held) => (text === null ? held : Utils.stringToInt(text)),
}) {
  override validate(): void {
    if (this.percentage >= 0 && this.percentage <= 100) return;
    throw new ValidationException(`${this.name} with invalid value: ${this.percentage}`);
  }
}

/** How often an alarm goes off again. */
export class Repeat extends holding(Property.REPEAT, 'count', wholeNumber) {}

/** How often a component was changed. */
export class ICalSequence extends holding(Property.SEQUENCE, 'sequenceNo', wholeNumber) {}

/** When somebody is free, or busy, in UTC. */
export class FreeBusy extends holding(
  Property.FREEBUSY,
  'periods',
  {
    initial: (): PeriodList | null => new PeriodList(),
    read: (text) => (text === null ? null : new PeriodList(text)),
  },
  FBTYPE,
) {
  constructor(...given: Given<PeriodList | string | null>) {
    super(...given);
    if (this.periods && !this.periods.isUtc()) throw new IllegalArgumentException('Periods must be in UTC format');
  }

  override validate(): void {
    super.validate();
    const periods = required(this.periods, 'There are no periods.');
    if (!periods.isUtc()) throw new ValidationException('Periods must be in UTC format');
  }
}
