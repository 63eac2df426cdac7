import { compare } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { isUnixTime } from '../base/UnixTime.ts';
import type { ChronoDisplay } from './ChronoDisplay.ts';
import { type ChronoElement, NO_SYMBOL } from './ChronoElement.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import type { Chronology } from './Chronology.ts';
import type { ElementRule } from './ElementRule.ts';
import { newElementId } from './elementIds.ts';
import type { ValueType } from './ValueType.ts';

/** For each name, the first instance of every distinct element. Equal elements take their id from it. */
const elementsByName = new Map<string, BasicElement<unknown>[]>();

/** The base class of elements. Two elements are equal if they have the same class and name and `doEquals` is true. */
export abstract class BasicElement<V> implements ChronoElement<V> {
  private ownId = -1;

  protected constructor(
    private readonly name: string,
    private readonly type: ValueType<V>,
    /** The default bounds, which don't depend on a particular date: 1 and 31 for the day of the month. */
    private readonly minimum: V,
    private readonly maximum: V,
    private readonly symbol = NO_SYMBOL,
  ) {
    if (!Array.from(name).some((character) => character > ' ')) {
      throw new IllegalArgumentException('Element name is empty or contains only white space.');
    }
  }

  get id(): number {
    if (this.ownId < 0) this.ownId = this.findId();
    return this.ownId;
  }

  elementName(): string {
    return this.name;
  }

  getType(): ValueType<V> {
    return this.type;
  }

  getSymbol(): string {
    return this.symbol;
  }

  getDefaultMinimum(): V {
    return this.minimum;
  }

  getDefaultMaximum(): V {
    return this.maximum;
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

  /** Whether the element is a field of the local date or time, which an instant has only in a time zone. */
  isLocal(): boolean {
    return true;
  }

  getDisplayName(_language: string): string {
    return this.name;
  }

  compare(first: ChronoDisplay, second: ChronoDisplay): number {
    const other = second.get<V | null>(this);
    const own = other === null ? null : first.get<V | null>(this);
    return other === null || own === null ? 0 : compare(own, other);
  }

  /** Returns the element's own rule for a chronology that has not registered it, or null if it has none. */
  derive<T extends ChronoEntity<T>>(_chronology: Chronology<T>): ElementRule<T, V> | null {
    return null;
  }

  /** Returns the element whose base unit this one inherits, or null. */
  getParent(): ChronoElement<unknown> | null {
    return null;
  }

  /** Returns an error message if the element can't be used with the chronology, otherwise null. */
  getVeto(chronology: Chronology<unknown>): string | null {
    if (!this.isLocal() || !isUnixTime(chronology.chronoType.prototype)) return null;
    return [
      `Accessing the local element [${this.name}] from a global type requires a timezone.`,
      `- Try to apply a zonal query like "${this.name}.atUTC()".`,
      '- Or try to first convert the global type to a zonal timestamp: "moment.toZonalTimestamp(...)".',
      '- If used in formatting then consider setting a timezone attribute.',
    ].join('\n');
  }

  equals(other: unknown): boolean {
    if (this === other) return true;
    return (
      other instanceof BasicElement &&
      other.constructor === this.constructor &&
      other.name === this.name &&
      this.doEquals(other as this)
    );
  }

  hashCode(): number {
    return textHash(this.name);
  }

  toString(): string {
    return `BasicElement@${this.name}`;
  }

  /** Override to compare more than the class and name, such as the calendar that the element belongs to. */
  protected doEquals(_other: this): boolean {
    return true;
  }

  private findId(): number {
    const sameName = elementsByName.get(this.name) ?? [];
    const equal = sameName.find((element) => element.equals(this));
    if (equal) return equal.ownId;
    elementsByName.set(this.name, [...sameName, this]);
    return newElementId();
  }
}
