import { IllegalStateException } from './errors.ts';

/** The class of one enumeration: its entries are its own static members. */
export interface EnumerationClass<T extends Enumeration> {
  readonly prototype: T;
  readonly typeName: string;
}

const entries = new WeakMap<object, readonly Enumeration[]>();

/**
 * A value with a fixed name and place among its kind, equal only to itself:
 * `static readonly TEXT = new Kind('TEXT', 0)`, with the qualified name in `static readonly typeName`.
 * @internal
 */
export abstract class Enumeration {
  protected constructor(
    readonly name: string,
    readonly ordinal: number,
  ) {}

  /** All entries in their order. A member that is another name of an entry doesn't count again. */
  static values<T extends Enumeration>(this: EnumerationClass<T>): readonly T[] {
    let found = entries.get(this) as readonly T[] | undefined;
    if (!found) {
      const own = Object.values(this).filter((member) => member instanceof (this as never)) as T[];
      found = Object.freeze([...new Set(own)].sort((a, b) => a.ordinal - b.ordinal));
      entries.set(this, found);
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
