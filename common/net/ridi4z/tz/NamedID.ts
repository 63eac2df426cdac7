import { textHash } from '#core/hash.ts';
import type { TZID } from './TZID.ts';

/** A time zone id that is a name, such as "Europe/Berlin". */
export class NamedID implements TZID {
  constructor(private readonly tzid: string) {}

  canonical(): string {
    return this.tzid;
  }

  equals(other: unknown): boolean {
    return other instanceof NamedID && other.tzid === this.tzid;
  }

  hashCode(): number {
    return textHash(this.tzid);
  }

  toString(): string {
    return `NamedID@${this.tzid}`;
  }
}
