import { hashOf } from '#core/hash.ts';

/** The base of properties and parameters: a name and a string value. */
export abstract class Content {
  abstract readonly name: string;
  abstract get value(): string | null;
  abstract set value(text: string | null);

  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof Content &&
        other.constructor === this.constructor &&
        other.name === this.name &&
        other.value === this.value)
    );
  }

  hashCode(): number {
    return hashOf(this.name, this.value ?? 0);
  }

  /** Makes the object immutable, so that calendars can share it. */
  freeze(): this {
    return Object.freeze(this);
  }
}

/** Compares property or parameter names, which are case-insensitive. */
export function isSameName(one: string, other: string): boolean {
  return one === other || (one.length === other.length && one.toUpperCase() === other.toUpperCase());
}
