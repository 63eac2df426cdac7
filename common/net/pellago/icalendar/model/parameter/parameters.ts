/*
 * Gives iCalendar parameters their classes by extending the bases that `text`, `uri` and
 * `addresses` generate. Parsing enters through the static `createParameter`, which builds an
 * instance first, so that the constructor can strip quotes or reject the value, and then swaps it
 * for the shared constant with the same value if there is one. A parsed parameter may therefore be
 * a frozen instance that must not be changed in place. `TzId` and `XParameter` have their own
 * factory methods, which return a new object on each call.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { Strings } from '../../util/Strings.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { withConstants } from '../constants.ts';
import type { AddressList } from '../TextList.ts';
import { addresses, NamedParameter, text, unquoted, uri } from './kinds.ts';

export class Abbrev extends text(AbstractParameter.ABBREV) {}

export class AltRep extends uri(AbstractParameter.ALTREP) {}

export class Cn extends text(AbstractParameter.CN) {}

/**
 * The constants aren't a closed list: X-ROBOT is kept as a new instance with that value, while
 * GROUP gives the shared `CuType.GROUP`.
 */
export class CuType extends text(AbstractParameter.CUTYPE, {
  INDIVIDUAL: 'INDIVIDUAL',
  GROUP: 'GROUP',
  RESOURCE: 'RESOURCE',
  ROOM: 'ROOM',
  UNKNOWN: 'UNKNOWN',
}) {}

export class DelegatedFrom extends addresses(AbstractParameter.DELEGATED_FROM) {
  get delegators(): AddressList {
    return this.addresses;
  }
}

export class DelegatedTo extends addresses(AbstractParameter.DELEGATED_TO) {
  get delegatees(): AddressList {
    return this.addresses;
  }
}

export class Dir extends uri(AbstractParameter.DIR) {}

/**
 * Constants are found by value, not by name, and case matters: 7BIT gives `SEVEN_BIT`, but base64
 * in lower case gives a new instance that isn't `BASE64`.
 */
export class Encoding extends text(AbstractParameter.ENCODING, {
  SEVEN_BIT: '7BIT',
  EIGHT_BIT: '8BIT',
  BINARY: 'BINARY',
  QUOTED_PRINTABLE: 'QUOTED-PRINTABLE',
  BASE64: 'BASE64',
}) {}

export class FbType extends text(AbstractParameter.FBTYPE, {
  FREE: 'FREE',
  BUSY: 'BUSY',
  BUSY_UNAVAILABLE: 'BUSY-UNAVAILABLE',
  BUSY_TENTATIVE: 'BUSY-TENTATIVE',
}) {}

export class FmtType extends text(AbstractParameter.FMTTYPE) {}

export class ICalLanguage extends text(AbstractParameter.LANGUAGE) {}

export class ICalMember extends addresses(AbstractParameter.MEMBER) {
  get groups(): AddressList {
    return this.addresses;
  }
}

export class ICalRange extends text(AbstractParameter.RANGE, {
  THISANDPRIOR: 'THISANDPRIOR',
  THISANDFUTURE: 'THISANDFUTURE',
}) {
  constructor(value: string) {
    super(value);
    const acceptsAll = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY);
    // The base constructor has already set the value without its quotes. With the hint on, any
    // text passes and is kept.
    if (!acceptsAll) check(this, 'THISANDPRIOR', 'THISANDFUTURE');
  }
}

export class ICalRole extends text(AbstractParameter.ROLE, {
  CHAIR: 'CHAIR',
  REQ_PARTICIPANT: 'REQ-PARTICIPANT',
  OPT_PARTICIPANT: 'OPT-PARTICIPANT',
  NON_PARTICIPANT: 'NON-PARTICIPANT',
}) {}

export class PartStat extends text(AbstractParameter.PARTSTAT, {
  NEEDS_ACTION: 'NEEDS-ACTION',
  ACCEPTED: 'ACCEPTED',
  DECLINED: 'DECLINED',
  TENTATIVE: 'TENTATIVE',
  DELEGATED: 'DELEGATED',
  COMPLETED: 'COMPLETED',
  IN_PROCESS: 'IN-PROCESS',
}) {}

/** Whether an alarm's offset counts from the start or the end of its event. */
export class Related extends text(AbstractParameter.RELATED, { START: 'START', END: 'END' }) {
  constructor(value: string) {
    super(value);
    // Unlike in `ICalRange`, no hint relaxes this. Case counts, so a lower-case start is rejected.
    check(this, 'START', 'END');
  }
}

export class RelType extends text(AbstractParameter.RELTYPE, {
  PARENT: 'PARENT',
  CHILD: 'CHILD',
  SIBLING: 'SIBLING',
}) {}

/**
 * Derives `value` from the flag, which lets `Rsvp` find its constants: a lower-case true sets the
 * flag, `value` becomes TRUE, and `createParameter` returns the shared `RSVP_POSITIVE`.
 */
class YesOrNo extends NamedParameter {
  readonly rsvp: boolean;

  constructor(rsvp: boolean | string | null) {
    super(AbstractParameter.RSVP, new.target);
    // Null and any text other than true, in whatever case, count as false; nothing is rejected.
    this.rsvp = typeof rsvp === 'string' ? rsvp.toLowerCase() === 'true' : rsvp === true;
  }

  get value(): string {
    return this.rsvp ? 'TRUE' : 'FALSE';
  }
}

/** Whether the attendee is asked to reply. */
export class Rsvp extends withConstants(YesOrNo, { RSVP_POSITIVE: 'TRUE', RSVP_NEGATIVE: 'FALSE' }) {}

export class ScheduleAgent extends text(AbstractParameter.SCHEDULE_AGENT, {
  SERVER: 'SERVER',
  CLIENT: 'CLIENT',
  NONE: 'NONE',
}) {}

export class ScheduleStatus extends text(AbstractParameter.SCHEDULE_STATUS) {}

export class SentBy extends uri(AbstractParameter.SENT_BY) {}

export class Type extends text(AbstractParameter.TYPE) {}

/** The time zone of a date property. */
export class TzId extends text(AbstractParameter.TZID) {
  static readonly PREFIX = '/';

  /** Unlike other parameters, a TZID is unescaped when it is parsed. */
  static override createParameter(_name: string, value: string): TzId {
    return new TzId(Strings.unescape(value));
  }

  override copy(): TzId {
    // The constructor strips quotes, so the value goes in quoted. Bypassing `createParameter`
    // keeps the value, which is already unescaped, from being unescaped twice.
    return new TzId(Strings.quote(this.value));
  }
}

export class Vvenue extends text(AbstractParameter.VVENUE) {}

/** An experimental or unknown parameter, which keeps the name it was written with. */
export class XParameter extends AbstractParameter {
  value: string;

  constructor(name: string, value: string) {
    // This class is its own factory too, but its `createParameter` uses the name it is given.
    super(name, XParameter);
    this.value = unquoted(name, value);
  }

  static createParameter(name: string, value: string): XParameter {
    return new XParameter(name, value);
  }
}

function check(parameter: { value: string }, ...values: readonly string[]): void {
  if (!values.includes(parameter.value)) throw new IllegalArgumentException(`Invalid value [${parameter.value}]`);
}
