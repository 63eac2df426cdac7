/*
 * Gives tests a minimal entity whose values come from a map keyed by element id, and an attribute
 * query that holds nothing. The constructor's pairs and later calls of with fill the same map,
 * which contains, get and message then read.
 */
import type { AttributeKey } from '#chrono/engine/AttributeKey.ts';
import type { AttributeQuery } from '#chrono/engine/AttributeQuery.ts';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { ChronoEntity } from '#chrono/engine/ChronoEntity.ts';
import { ValidationElement } from '#chrono/engine/ValidationElement.ts';
import { ChronoException } from '#core/errors.ts';

/** An empty set of attributes, so that every lookup returns its default. */
export const noSettings: AttributeQuery = {
  contains: () => false,
  get: <V>(_key: AttributeKey<V>, defaultValue?: V) => defaultValue as V,
};

/** A stand-in for a parser's result: a mutable map from elements to values. */
export class Parsed extends ChronoEntity<Parsed> {
  private readonly values = new Map<number, unknown>();

  /**
   * A later pair with the same element id replaces the earlier one.
   */
  constructor(...values: readonly (readonly [ChronoElement<unknown>, unknown])[]) {
    super();
    for (const [element, value] of values) this.values.set(element.id, value);
  }

  get message(): string | undefined {
    return this.values.get(ValidationElement.ERROR_MESSAGE.id) as string | undefined;
  }

  getChronology(): never {
    throw new ChronoException('Parsed values have no chronology.');
  }

  override contains(element: ChronoElement<unknown>): boolean {
    return this.values.has(element.id);
  }

  /**
   * Asks for the key and not the value, so an element stored with undefined counts as present and
   * does not throw.
   */
  override get(element: object): never {
    const { id } = element as ChronoElement<unknown>;
    if (!this.values.has(id)) throw new ChronoException('Not parsed.');
    return this.values.get(id) as never;
  }

  override isValid(): boolean {
    return true;
  }

  /**
   * Changes this object in place, so other holders of the reference see the new value.
   */
  override with(element: object, value?: unknown): this {
    this.values.set((element as ChronoElement<unknown>).id, value);
    return this;
  }
}
