/*
 * Holds the dates of a multi-valued property and keeps its date-times in step with the list's own
 * zone setting. The type decides whether entries are plain dates or date-times. Adding a
 * date-time, or changing the list's zone or UTC flag, rewrites the zone of the date-time objects
 * themselves.
 */
import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { utcTime } from '../util/Dates.ts';
import { DateTime, ICalDate } from './dateValues.ts';
import { ICalTimeZone } from './ICalTimeZone.ts';
import { ICalValue } from './parameter/ICalValue.ts';

/** A list of dates, or of date-times that share one zone: UTC, a named zone or the user's. */
export class DateList extends CustomArrayList<ICalDate> {
  readonly type: ICalValue;
  private zone: ICalTimeZone | null;
  /**
   * Never true while a zone is set. When this is false and the zone is null, date-times use the
   * user's zone. Parsing doesn't set it, even if the values end in Z.
   */
  private utc = false;

  constructor(unmodifiable?: boolean);
  constructor(type: ICalValue | null, zone?: ICalTimeZone | null);
  /** Parses comma-separated values. A value that ends in Z stays in UTC. */
  constructor(value: string | null, type: ICalValue | null, zone?: ICalTimeZone | null);
  constructor(dates: DateList, type: ICalValue);
  constructor(...args: readonly unknown[]) {
    super();
    const [source] = args;
    // Arguments are found by class, not by position, so one body serves all the overloads. A null
    // or absent type falls back to DATE-TIME, and a boolean is ignored.
    this.type = args.find((arg) => arg instanceof ICalValue) ?? ICalValue.DATE_TIME;
    this.zone = args.find((arg) => arg instanceof ICalTimeZone) ?? null;
    if (typeof source === 'string') {
      for (const piece of source.split(',')) {
        // This calls the inherited add because the override would move a value ending in Z to the
        // list's zone. Empty pieces are skipped, so "20200101,,20200102" gives two dates.
        if (piece !== '') super.add(this.hasTimes ? new DateTime(piece, this.zone) : new ICalDate(piece));
      }
    } else if (source instanceof DateList) {
      if (this.hasTimes && !this.type.equals(ICalValue.DATE_TIME)) {
        throw new IllegalArgumentException('Type must be either DATE or DATE-TIME');
      }
      // Each entry is a new object, since add changes the zone of the date-time it receives and
      // would otherwise alter the source list.
      for (const date of source.toArrayList()) this.add(this.hasTimes ? new DateTime(date) : new ICalDate(date));
    }
  }

  /** Converts a date-time to the list's zone. In a list of date-times, a date becomes midnight UTC. */
  override add(date: ICalDate): boolean {
    if (!(date instanceof ICalDate)) throw new IllegalArgumentException('Argument not a Date');
    // The caller's object is changed and stored, not a copy.
    if (date instanceof DateTime) return super.add(this.toListZone(date));
    if (!this.hasTimes) return super.add(date);
    const time = utcTime(date.getTimeInMillis());
    time.timeZone = this.zone;
    return super.add(time);
  }

  size(): number {
    return this.getSize();
  }

  isUtc(): boolean {
    return this.utc;
  }

  setUtc(utc: boolean): void {
    this.convertTo(utc, null);
  }

  getTimeZone(): ICalTimeZone | null {
    return this.zone;
  }

  setTimeZone(zone: ICalTimeZone | null): void {
    this.convertTo(false, zone);
  }

  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof DateList &&
        this.type.equals(other.type) &&
        this.getSize() === other.getSize() &&
        this.toArrayList().every((date, i) => date.equals(other.get(i))) &&
        isEqual(this.zone, other.zone) &&
        this.utc === other.utc)
    );
  }

  hashCode(): number {
    const dates = this.toArrayList().map((date) => date.hashCode());
    return hashOf(this.type.hashCode(), ...dates, this.zone?.hashCode() ?? 0, this.utc ? 1 : 0);
  }

  override toString(): string {
    return this.toArrayList().join(',');
  }

  private get hasTimes(): boolean {
    // True for every type but DATE, including ones that the copying constructor rejects.
    return !this.type.equals(ICalValue.DATE);
  }

  private convertTo(utc: boolean, zone: ICalTimeZone | null): void {
    // Both fields must be set before the loop, because toListZone reads them. In a list of plain
    // dates only the fields change.
    this.utc = utc;
    this.zone = zone;
    if (!this.hasTimes) return;
    for (const date of this.toArrayList()) if (date instanceof DateTime) this.toListZone(date);
  }

  private toListZone(time: DateTime): DateTime {
    if (this.utc) time.isUtc = true;
    else time.timeZone = this.zone;
    return time;
  }
}

/** Orders dates chronologically. */
export class DateListComparator {
  compare(one: unknown, other: unknown): number {
    return one instanceof ICalDate && other instanceof ICalDate ? one.compareTo(other) : -1;
  }
}
