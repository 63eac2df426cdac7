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

/** The first of each group of equal elements, by name. */
const originals = new Map<string, BasicElement<unknown>[]>();

/** A named element. Two are equal when class and name agree, and whatever else `doEquals` compares. */
export abstract class BasicElement<V> implements ChronoElement<V> {
  private ownId = -1;

  protected constructor(
    private readonly name: string,
    private readonly type: ValueType<V>,
    /** The bounds hold without any context: a month has at most 31 days. */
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

  getDisplayName(_language: string): string {
    return this.name;
  }

  compare(first: ChronoDisplay, second: ChronoDisplay): number {
    const other = second.get<V | null>(this);
    const own = other === null ? null : first.get<V | null>(this);
    return other === null || own === null ? 0 : compare(own, other);
  }

  /** The rule that the element brings along for a chronology that has registered none. */
  derive<T extends ChronoEntity<T>>(_chronology: Chronology<T>): ElementRule<T, V> | null {
    return null;
  }

  /** The element whose base unit this one shares. */
  getParent(): ChronoElement<unknown> | null {
    return null;
  }

  /** Why the element can't be used with a chronology, or null. */
  getVeto(chronology: Chronology<unknown>): string | null {
    if (!isUnixTime(chronology.chronoType.prototype)) return null;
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

  /** What equal elements of one kind share besides their name, such as the calendar that they belong to. */
  protected doEquals(_other: this): boolean {
    return true;
  }

  private findId(): number {
    const namesakes = originals.get(this.name) ?? [];
    const equal = namesakes.find((element) => element.equals(this));
    if (equal) return equal.ownId;
    originals.set(this.name, [...namesakes, this]);
    return newElementId();
  }
}
