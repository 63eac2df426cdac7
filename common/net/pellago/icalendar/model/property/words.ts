import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { withConstants } from '../constants.ts';
import { ValidationException } from '../exceptions.ts';
import type { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { holding, NamedProperty, parametersOf, partsOf, wholeNumber, word } from './kinds.ts';

/** What an alarm does. */
export class Action extends word(Property.ACTION, {
  AUDIO: 'AUDIO',
  DISPLAY: 'DISPLAY',
  EMAIL: 'EMAIL',
  PROCEDURE: 'PROCEDURE',
}) {}

export class BusyType extends word(Property.BUSYTYPE, {
  BUSY: 'BUSY',
  BUSY_UNAVAILABLE: 'BUSY-UNAVAILABLE',
  BUSY_TENTATIVE: 'BUSY-TENTATIVE',
}) {}

export class CalScale extends word(Property.CALSCALE, { GREGORIAN: 'GREGORIAN' }) {
  override validate(): void {
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
    const value = isRelaxed ? this.value?.toUpperCase() : this.value;
    if (value !== 'GREGORIAN') throw new ValidationException(`Invalid value [${this.value}]`);
  }
}

/** Who may see a component. */
export class Clazz extends word(Property.CLASS, {
  PUBLIC: 'PUBLIC',
  PRIVATE: 'PRIVATE',
  CONFIDENTIAL: 'CONFIDENTIAL',
}) {}

/** What the sender of a calendar wants of those who get it. */
export class Method extends word(Property.METHOD, {
  PUBLISH: 'PUBLISH',
  REQUEST: 'REQUEST',
  REPLY: 'REPLY',
  ADD: 'ADD',
  CANCEL: 'CANCEL',
  REFRESH: 'REFRESH',
  COUNTER: 'COUNTER',
  DECLINE_COUNTER: 'DECLINE-COUNTER',
}) {}

/** From 1, the highest, to 9; 0 says nothing. */
export class Priority extends withConstants(holding(Property.PRIORITY, 'level', wholeNumber), {
  UNDEFINED: '0',
  HIGH: '1',
  MEDIUM: '5',
  LOW: '9',
}) {}

export class Status extends word(Property.STATUS, {
  VEVENT_TENTATIVE: 'TENTATIVE',
  VEVENT_CONFIRMED: 'CONFIRMED',
  VEVENT_CANCELLED: 'CANCELLED',
  VTODO_NEEDS_ACTION: 'NEEDS-ACTION',
  VTODO_COMPLETED: 'COMPLETED',
  VTODO_IN_PROCESS: 'IN-PROCESS',
  VTODO_CANCELLED: 'CANCELLED',
  VJOURNAL_DRAFT: 'DRAFT',
  VJOURNAL_FINAL: 'FINAL',
  VJOURNAL_CANCELLED: 'CANCELLED',
}) {}

/** Whether an event takes up the time of those who attend it. */
export class Transp extends word(Property.TRANSP, { OPAQUE: 'OPAQUE', TRANSPARENT: 'TRANSPARENT' }) {}

class VersionRange extends NamedProperty {
  minVersion: string | null = null;
  maxVersion: string | null = null;

  constructor(minVersion: string | null, maxVersion: string | null);
  constructor(parameters: ParameterList, minVersion: string | null, maxVersion: string | null);
  /** The text holds both, with a semicolon between them, or the greatest alone. */
  constructor(text?: string | null);
  constructor(parameters: ParameterList, text: string | null);
  constructor(...given: readonly (ParameterList | string | null | undefined)[]) {
    super(Property.VERSION, parametersOf(given), new.target);
    const texts = partsOf(given);
    if (texts.length === 1) this.value = texts[0] ?? null;
    else [this.minVersion = null, this.maxVersion = null] = texts;
  }

  get value(): string {
    return [this.minVersion, this.maxVersion].filter((version) => version !== null).join(';');
  }

  set value(text: string | null) {
    const end = text?.indexOf(';') ?? -1;
    this.minVersion = text !== null && end >= 0 ? text.slice(0, end) : null;
    this.maxVersion = text?.slice(end + 1) ?? null;
  }

  override validate(): void {}
}

/** Which versions of the standard can read a calendar. */
export class Version extends withConstants(VersionRange, { VERSION_2_0: '2.0' }) {}
