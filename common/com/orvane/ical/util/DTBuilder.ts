/*
 * Does calendar arithmetic on plain numeric fields that callers may change freely. Carrying waits
 * until `normalize` runs, which `toDateTime` and `toDate` call before they build a value, so both
 * also change the builder itself. `compareTo`, `equals` and `hashCode` instead pack the raw fields
 * into a date key and a time key, and carry nothing.
 */
import { dateOf, dayIn, dayOf, lengthOfMonth, monthIn, yearIn } from '#core/gregorian.ts';
import { type DateTimeValue, DateTimeValueImpl, type DateValue, DateValueImpl, hasTime } from '../values/DateValue.ts';

const DAY = 86_400;

/** A mutable date and time. Fields may go out of range; `toDate` and `toDateTime` normalize them. */
export class DTBuilder {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;

  constructor(value: DateValue);
  constructor(year?: number, month?: number, day?: number, hour?: number, minute?: number, second?: number);
  constructor(first: DateValue | number = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0) {
    const value = typeof first === 'number' ? null : first;
    const time = value && hasTime(value) ? value : null;
    this.year = value ? value.year() : (first as number);
    this.month = value ? value.month() : month;
    this.day = value ? value.day() : day;
    this.hour = time ? time.hour() : hour;
    this.minute = time ? time.minute() : minute;
    this.second = time ? time.second() : second;
  }

  toDateTime(): DateTimeValue {
    this.normalize();
    return new DateTimeValueImpl(this.year, this.month, this.day, this.hour, this.minute, this.second);
  }

  /**
   * The time is carried before it is dropped, so hour 24 on 1 May gives 2 May.
   */
  toDate(): DateValue {
    this.normalize();
    return new DateValueImpl(this.year, this.month, this.day);
  }

  /** Compares without normalizing. If `value` has no time, only the dates are compared. */
  compareTo(value: DateValue): number {
    const other = new DTBuilder(value);
    // A date difference of 0 falls through `||`, so the time decides only between equal dates.
    return Math.sign(this.dateKey() - other.dateKey() || (hasTime(value) ? this.timeKey() - other.timeKey() : 0));
  }

  /** Carries out-of-range fields into larger ones. A day past the end of the month rolls over instead of clamping. */
  normalize(): void {
    const time = this.hour * 3600 + this.minute * 60 + this.second;
    if (this.second < 0 || this.second > 59 || this.minute < 0 || this.minute > 59 || this.hour < 0 || this.hour > 23) {
      // Rounding down keeps `rest` non-negative: second -1 at 00:00 gives `days` -1 and `rest`
      // 86399, which is 23:59:59 one day earlier.
      const days = Math.floor(time / DAY);
      const rest = time - days * DAY;
      this.day += days;
      this.hour = Math.floor(rest / 3600);
      this.minute = Math.floor(rest / 60) % 60;
      this.second = rest % 60;
    }
    // The month must be in range before the day check looks up its length. Month 14 of 2023
    // becomes month 2 of 2024, and month 0 becomes month 12 of 2022.
    if (this.month < 1 || this.month > 12) {
      const years = Math.floor((this.month - 1) / 12);
      this.year += years;
      this.month -= years * 12;
    }
    if (this.day < 1 || (this.day > 28 && this.day > lengthOfMonth(this.year, this.month))) {
      const date = dateOf(dayOf(this.year, this.month, this.day));
      this.year = yearIn(date);
      this.month = monthIn(date);
      this.day = dayIn(date);
    }
  }

  toString(): string {
    return `${this.year}-${this.month}-${this.day} ${this.hour}:${this.minute}:${this.second}`;
  }

  equals(other: unknown): boolean {
    return other instanceof DTBuilder && this.dateKey() === other.dateKey() && this.timeKey() === other.timeKey();
  }

  hashCode(): number {
    // The factor exceeds the largest in-range time key, 98043 for 23:59:59, so the keys don't
    // overlap before `| 0` cuts the sum to 32 bits.
    return (this.dateKey() * 131_072 + this.timeKey()) | 0;
  }

  private dateKey(): number {
    // Keys sort like dates only while the month is 0 to 15 and the day 0 to 31.
    return this.year * 512 + this.month * 32 + this.day;
  }

  private timeKey(): number {
    return this.hour * 4096 + this.minute * 64 + this.second;
  }
}
