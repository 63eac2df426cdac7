/*
 * An immutable pair of a name and a value type that identifies an attribute. Both parts decide
 * equality.
 */
import { textHash } from '#core/hash.ts';
import { required } from '#core/required.ts';
import type { AttributeKey } from '../engine/AttributeKey.ts';
import { simpleName, type ValueType } from '../engine/ValueType.ts';

/** The key of a format attribute. */
export class PredefinedKey<V> implements AttributeKey<V> {
  private constructor(
    private readonly keyName: string,
    private readonly valueType: ValueType<V>,
  ) {}

  static valueOf<V>(name: string, type: ValueType<V>): PredefinedKey<V> {
    return new PredefinedKey(
      required(name, 'Missing name of attribute key.'),
      required(type, 'Missing type of attribute.'),
    );
  }

  name(): string {
    return this.keyName;
  }

  type(): ValueType<V> {
    return this.valueType;
  }

  equals(other: unknown): boolean {
    // Types are compared by identity, so keys with the same name but different types are not
    // equal.
    return other instanceof PredefinedKey && other.keyName === this.keyName && other.valueType === this.valueType;
  }

  hashCode(): number {
    // Equal keys share a name, so hashing the name alone agrees with `equals`; same-named keys of
    // different types merely collide.
    return textHash(this.keyName);
  }

  toString(): string {
    return `${simpleName(this.valueType)}@${this.keyName}`;
  }
}
