/*
 * Converts between signed text and a read-only number of milliseconds, on which writing, equality
 * and hashing all rest. Text that is too short, unsigned or not numeric is rejected with an
 * exception.
 */
import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import { longHash } from '#core/hash.ts';

/** An offset from UTC, such as +0530. */
export class UtcOffset {
  /** Milliseconds east of UTC, in whole seconds. */
  readonly offset: number;

  constructor(value: string | number) {
    // Rounds down, not towards zero: 1500 becomes 1000, but -1500 becomes -2000.
    this.offset = typeof value === 'number' ? Math.floor(value / 1000) * 1000 : read(value);
  }

  toString(): string {
    const seconds = Math.abs(this.offset) / 1000;
    const fields = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
    // Seconds are written only if they aren't zero: 19800000 gives 05, 30 and 0, and so +0530.
    if (fields[2] === 0) fields.pop();
    return (this.offset < 0 ? '-' : '+') + fields.map((field) => String(field).padStart(2, '0')).join('');
  }

  equals(other: unknown): boolean {
    return other instanceof UtcOffset && other.offset === this.offset;
  }

  hashCode(): number {
    return longHash(this.offset);
  }
}

/** Seconds are read only from a seven-character value. */
function read(value: string): number {
  if (value.length < 5) {
    throw new IllegalArgumentException(`Invalid UTC offset [${value}] - must be of the form: (+/-)HHMM[SS]`);
  }
  if (!/^[-+]/.test(value)) throw new IllegalArgumentException('UTC offset value must be signed');
  const fields = [value.slice(1, 3), value.slice(3, 5), value.length === 7 ? value.slice(5) : '00'];
  if (!fields.every((field) => /^\d\d$/.test(field)))
    throw new NumberFormatException(`Invalid number format: '${value}'`);
  const [hours, minutes, seconds] = fields.map(Number) as [number, number, number];
  // For -0330 this is (3 * 60 + 30) * 60 = 12600 seconds, so the result is -12600000.
  const offset = ((hours * 60 + minutes) * 60 + seconds) * 1000;
  return value.startsWith('-') ? 0 - offset : offset; // `-offset` could be a negative zero
}
