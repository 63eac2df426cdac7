import { hashOf } from '#core/hash.ts';

/** What a property and a parameter have in common: a name and a value that can be written as text. */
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

  /** From now on it refuses every change, so that many calendars may hold it. */
  freeze(): this {
    return Object.freeze(this);
  }
}

/** Names in a calendar text are the same in any mix of letter case. */
export function isSameName(one: string, other: string): boolean {
  return one === other || (one.length === other.length && one.toUpperCase() === other.toUpperCase());
}
