import { BasicElement } from '../engine/BasicElement.ts';

/** These elements would have a localized name. The library has none, so their display name is the empty string. */
const LOCALIZED_SYMBOLS = 'GuyYQMwWdEeHhKkms';
const LOCALIZED_NAMES = new Set(['YEAR_OF_DISPLAY', 'MONTH_AS_NUMBER', 'HOUR_FROM_0_TO_24', 'DAY_OF_MONTH']);

/** The base class of elements that have a display name. */
export abstract class DisplayElement<V> extends BasicElement<V> {
  override getDisplayName(_language: string): string {
    const isLocalized = LOCALIZED_SYMBOLS.includes(this.getSymbol()) || LOCALIZED_NAMES.has(this.elementName());
    return isLocalized ? '' : this.elementName();
  }
}
