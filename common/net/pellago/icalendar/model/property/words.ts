/*
 * Declares the properties whose value is a keyword, a priority level or a version range. Keyword
 * classes store the text unchanged and list their usual values as constants, but their inherited
 * `validate` doesn't compare the value with that list; `CalScale` overrides it to do so.
 * `Priority` parses its text to an integer, and `Version` splits its text into two fields.
 */
import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { withConstants } from '../constants.ts';
import { ValidationException } from '../exceptions.ts';
import type { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { integer, keyword, NamedProperty, parametersOf, partsOf, typed } from './kinds.ts';

/** What an alarm does. */
export class Action extends keyword(Property.ACTION, {
  AUDIO: 'AUDIO',
  DISPLAY: 'DISPLAY',
  EMAIL: 'EMAIL',
  PROCEDURE: 'PROCEDURE',
}) {}

/**
 * The constant names have underscores where the stored values have hyphens.
 */
export class BusyType extends keyword(Property.BUSYTYPE, {
  BUSY: 'BUSY',
  BUSY_UNAVAILABLE: 'BUSY-UNAVAILABLE',
  BUSY_TENTATIVE: 'BUSY-TENTATIVE',
}) {}

export class CalScale extends keyword(Property.CALSCALE, { GREGORIAN: 'GREGORIAN' }) {
  override validate(): void {
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
    // With the hint enabled, "gregorian" passes; without it, only the exact upper-case form does.
    // Null fails either way. The stored value keeps its case.
    const value = isRelaxed ? this.value?.toUpperCase() : this.value;
    if (value !== 'GREGORIAN') throw new ValidationException(`Invalid value [${this.value}]`);
  }
}

/** The CLASS property: who may see a component. */
export class Clazz extends keyword(Property.CLASS, {
  PUBLIC: 'PUBLIC',
  PRIVATE: 'PRIVATE',
  CONFIDENTIAL: 'CONFIDENTIAL',
}) {}

/** The scheduling method (RFC 5546) with which a calendar is sent. */
export class Method extends keyword(Property.METHOD, {
  PUBLISH: 'PUBLISH',
  REQUEST: 'REQUEST',
  REPLY: 'REPLY',
  ADD: 'ADD',
  CANCEL: 'CANCEL',
  REFRESH: 'REFRESH',
  COUNTER: 'COUNTER',
  DECLINE_COUNTER: 'DECLINE-COUNTER',
}) {}

/** From 1 (highest) to 9 (lowest); 0 means undefined. */
export class Priority extends withConstants(typed(Property.PRIORITY, 'level', integer), {
  UNDEFINED: '0',
  HIGH: '1',
  MEDIUM: '5',
  LOW: '9',
}) {}

/**
 * The prefix names the component that a status is meant for. Three constants have the text
 * "CANCELLED", so the value alone doesn't tell which component it belongs to.
 */
export class Status extends keyword(Property.STATUS, {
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

/** Whether an event blocks its attendees' time. */
export class Transp extends keyword(Property.TRANSP, { OPAQUE: 'OPAQUE', TRANSPARENT: 'TRANSPARENT' }) {}

/**
 * Holds the two versions as separate fields and computes `value` from them, so a change to either
 * field shows in the string at once.
 */
class VersionRange extends NamedProperty {
  minVersion: string | null = null;
  maxVersion: string | null = null;

  constructor(minVersion: string | null, maxVersion: string | null);
  constructor(parameters: ParameterList, minVersion: string | null, maxVersion: string | null);
  /** Parses "min;max", or only the maximum version. */
  constructor(text?: string | null);
  constructor(parameters: ParameterList, text: string | null);
  constructor(...args: readonly (ParameterList | string | null | undefined)[]) {
    super(Property.VERSION, parametersOf(args), new.target);
    // Without the parameter list, the number of texts selects the form: one is parsed as a range,
    // two are taken as minimum and maximum without parsing, and none leaves both null.
    const texts = partsOf(args);
    if (texts.length === 1) this.value = texts[0] ?? null;
    else [this.minVersion = null, this.maxVersion = null] = texts;
  }

  get value(): string {
    // A null version is left out along with its semicolon; if both are null, the result is an
    // empty string.
    return [this.minVersion, this.maxVersion].filter((version) => version !== null).join(';');
  }

  set value(text: string | null) {
    // "1.0;2.0" gives end 3, so the minimum is "1.0" and the maximum is "2.0". For "2.0", end is
    // -1: the minimum is null and the slice from 0 takes the whole text. Null text clears both.
    const end = text?.indexOf(';') ?? -1;
    this.minVersion = text !== null && end >= 0 ? text.slice(0, end) : null;
    this.maxVersion = text?.slice(end + 1) ?? null;
  }

  /**
   * Accepts any range, even one with neither version set.
   */
  override validate(): void {}
}

/** The iCalendar versions that can read a calendar. */
export class Version extends withConstants(VersionRange, { VERSION_2_0: '2.0' }) {}
