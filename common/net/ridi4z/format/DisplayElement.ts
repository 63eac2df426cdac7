import { BasicElement } from '../engine/BasicElement.ts';

/** These elements would have a name in the reader's language, of which the library has none. */
const NAMELESS_SYMBOLS = 'GuyYQMwWdEeHhKkms';
const NAMELESS = new Set(['YEAR_OF_DISPLAY', 'MONTH_AS_NUMBER', 'HOUR_FROM_0_TO_24', 'DAY_OF_MONTH']);

/** The base of elements with a name for readers. */
export abstract class DisplayElement<V> extends BasicElement<V> {
  override getDisplayName(_language: string): string {
    const nameless = NAMELESS_SYMBOLS.includes(this.getSymbol()) || NAMELESS.has(this.elementName());
    return nameless ? '' : this.elementName();
  }
}
