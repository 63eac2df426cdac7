/*
 * Keeps one map of switches for the whole program. A value set here wins over the Configurator's,
 * even if it is false, and a key found in neither place is off.
 */
import { once } from '#core/once.ts';
import { Configurator } from './Configurator.ts';

/** Global switches for tolerating non-standard calendars. The host may change them at any time. */
export class CompatibilityHints {
  static readonly KEY_RELAXED_UNFOLDING = 'icalendar.unfolding.relaxed';
  static readonly KEY_RELAXED_PARSING = 'icalendar.parsing.relaxed';
  static readonly KEY_RELAXED_VALIDATION = 'icalendar.validation.relaxed';
  static readonly KEY_OUTLOOK_COMPATIBILITY = 'icalendar.compatibility.outlook';
  static readonly KEY_NOTES_COMPATIBILITY = 'icalendar.compatibility.notes';
  static readonly KEY_VCARD_COMPATIBILITY = 'icalendar.compatibility.vcard';

  private constructor() {}

  static isHintEnabled(key: string): boolean {
    return hints().get(key) ?? Configurator.getProperty(key) === 'true';
  }

  static setHintEnabled(key: string, enabled: boolean): void {
    hints().set(key, enabled);
  }

  static clearHintEnabled(key: string): void {
    // Unlike setting false, this lets the next lookup ask the Configurator again.
    hints().delete(key);
  }
}

/**
 * Clearing the Outlook key removes this initial true as well.
 */
const hints = once(() => new Map([[CompatibilityHints.KEY_OUTLOOK_COMPATIBILITY, true]]));
