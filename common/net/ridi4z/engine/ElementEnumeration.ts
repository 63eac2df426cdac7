/*
 * Supplies the common element behaviour for enumeration constants: the constant's name serves as
 * element name and display name, and the flags default to false. Subclasses add the type and
 * default bounds.
 */
import { compare } from '#core/comparing.ts';
import { Enumeration } from '#core/Enumeration.ts';
import type { ChronoDisplay } from './ChronoDisplay.ts';
import { type ChronoElement, NO_SYMBOL } from './ChronoElement.ts';
import { newElementId } from './elementIds.ts';
import type { ValueType } from './ValueType.ts';

/** The base class of enumerations whose constants are elements. */
export abstract class ElementEnumeration<V> extends Enumeration implements ChronoElement<V> {
  private ownId = -1;

  abstract getType(): ValueType<V>;
  abstract getDefaultMinimum(): V;
  abstract getDefaultMaximum(): V;

  get id(): number {
    // The id is taken on first read and then kept, with -1 meaning not yet assigned. Its value
    // depends on the order of first use, so it must not be stored.
    if (this.ownId < 0) this.ownId = newElementId();
    return this.ownId;
  }

  elementName(): string {
    return this.name;
  }

  getSymbol(): string {
    return NO_SYMBOL;
  }

  compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return compare(first.get(this), second.get(this));
  }

  isDateElement(): boolean {
    return false;
  }

  isTimeElement(): boolean {
    return false;
  }

  isLenient(): boolean {
    return false;
  }

  getDisplayName(_language: string): string {
    return this.name;
  }
}
