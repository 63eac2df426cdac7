import { IllegalStateException } from './errors.ts';

/** The static side of an enum class. Its constants are its own static properties. */
export interface EnumerationClass<T extends Enumeration> {
  readonly prototype: T;
  readonly typeName: string;
}

const valuesCache = new WeakMap<object, readonly Enumeration[]>();

/**
 * Base class for enums. A constant has a name and an ordinal, and is compared by identity. Subclasses declare constants
 * as `static readonly TEXT = new Kind('TEXT', 0)` and their qualified name as `static readonly typeName`.
 * @internal
 */
export abstract class Enumeration {
  protected constructor(
    readonly name: string,
    readonly ordinal: number,
  ) {}

  /** Returns all constants in ordinal order. An alias of a constant is not listed a second time. */
  static values<T extends Enumeration>(this: EnumerationClass<T>): readonly T[] {
    let found = valuesCache.get(this) as readonly T[] | undefined;
    if (!found) {
      const own = Object.values(this).filter((member) => member instanceof (this as never)) as T[];
      found = Object.freeze([...new Set(own)].sort((a, b) => a.ordinal - b.ordinal));
      valuesCache.set(this, found);
    }
    return found;
  }

  static valueOf<T extends Enumeration>(this: EnumerationClass<T>, name: string): T {
    const entry = Enumeration.values.call(this).find((candidate) => candidate.name === name);
    if (!entry) throw new IllegalStateException(`No enum constant ${this.typeName}.${name}`);
    return entry as T;
  }

  compareTo(other: this): number {
    return this.ordinal - other.ordinal;
  }

  toString(): string {
    return this.name;
  }
}
