import { isEqual } from '#core/comparing.ts';
import { ClassCastException, IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { KeyIterator, type MutableIterator } from '#core/MutableIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { inZoneOf } from '../util/Dates.ts';
import { DateRange } from './DateRange.ts';
import { Dur } from './Dur.ts';
import { DateTime } from './dateValues.ts';
import type { ICalTimeZone } from './ICalTimeZone.ts';

/** A start with an end or a duration. Both dates are copies, in the zone of the start. */
export class Period extends DateRange {
  declare readonly rangeStart: DateTime;
  declare readonly rangeEnd: DateTime;
  /** Null unless the period was created with a duration. */
  private readonly duration: Dur | null;

  constructor(start: DateTime, end: DateTime | Dur);
  constructor(period: Period);
  /** Parses a value such as 19960403T020000Z/PT1H. Times without a Z are in the given zone, or else the user's. */
  constructor(value: string, zone?: ICalTimeZone | null);
  constructor(first: DateTime | Period | string, second: DateTime | Dur | ICalTimeZone | null = null) {
    const [from, to] =
      first instanceof Period
        ? [first.start, first.end]
        : typeof first === 'string'
          ? read(first, second as ICalTimeZone | null)
          : [first, second as DateTime | Dur];
    const start = from && new DateTime(from);
    const end = to instanceof Dur ? inZoneOf(start, to.getTime(start).getTimeInMillis()) : to && new DateTime(to);
    if (start?.isUtc && end) end.isUtc = true;
    else if (start && end) end.timeZone = start.timeZone;
    super(start, end);
    this.duration = first instanceof Period ? first.duration : to instanceof Dur ? to : null;
  }

  get start(): DateTime {
    return this.rangeStart;
  }

  get end(): DateTime {
    return this.rangeEnd;
  }

  get isEmpty(): boolean {
    return this.start.compareTo(this.end) === 0;
  }

  getDuration(): Dur {
    return this.duration ?? new Dur(this.start, this.end);
  }

  /** `false` excludes both ends; a number is a mask as in `DateRange`. */
  override includes(date: OVCalendar | null, inclusive: number | boolean = true): boolean {
    return super.includes(date, typeof inclusive === 'number' ? inclusive : inclusive ? 3 : 0);
  }

  setUtc(utc: boolean): void {
    this.start.isUtc = utc;
    this.end.isUtc = utc;
  }

  setTimeZone(zone: ICalTimeZone | null): void {
    this.start.timeZone = zone;
    this.end.timeZone = zone;
  }

  /** The shortest period that contains both. */
  add(period: Period | null): Period {
    const other = period ?? this;
    return new Period(
      this.start.before(other.start) ? this.start : other.start,
      this.end.after(other.end) ? this.end : other.end,
    );
  }

  /** The parts of this period that lie outside the other: none, one or two. */
  subtract(period: Period): PeriodList {
    const rest = new PeriodList();
    if (period.contains(this)) return rest;
    if (!period.intersects(this)) {
      rest.add(this);
      return rest;
    }
    if (this.start.before(period.start)) rest.add(new Period(this.start, period.start));
    if (this.end.after(period.end)) rest.add(new Period(period.end, this.end));
    return rest;
  }

  compareTo(period: Period): number {
    if (!period) throw new ClassCastException('Cannot compare this object to null');
    return (
      this.start.compareTo(period.start) ||
      this.end.compareTo(period.end) ||
      this.getDuration().compareTo(period.getDuration())
    );
  }

  equals(other: unknown): boolean {
    return (
      other instanceof Period &&
      this.start.equals(other.start) &&
      this.end.equals(other.end) &&
      isEqual(this.duration, other.duration)
    );
  }

  hashCode(): number {
    return hashOf(this.duration?.hashCode() ?? 0, this.start.hashCode());
  }

  override toString(): string {
    return `${this.start}/${this.duration ?? this.end}`;
  }
}

/** The text after the slash is a duration if it contains a unit letter. */
function read(value: string, zone: ICalTimeZone | null): [DateTime, DateTime | Dur] {
  const slash = value.indexOf('/');
  const start = new DateTime(value.slice(0, Math.max(slash, 0)), zone);
  const end = value.slice(slash + 1);
  return [start, /[WDHMS]/.test(end) ? new Dur(end) : new DateTime(end, zone)];
}

/** A sorted set of periods. It stores copies, so changing its zone doesn't affect the caller's periods. */
export class PeriodList implements Iterable<Period> {
  /** Keyed by `keyOf`, which is the same for equal periods. */
  private readonly periods = new Map<string, Period>();
  private utc: boolean;
  private zone: ICalTimeZone | null = null;
  /** Marks the placeholder for "no periods". It doesn't prevent changes. */
  readonly isUnmodifiable: boolean;

  constructor(utc?: boolean, unmodifiable?: boolean);
  /** Times without a Z are in the given zone, or else the user's. */
  constructor(value: string | null, zone?: ICalTimeZone | null);
  constructor(first: boolean | string | null = true, second: boolean | ICalTimeZone | null = false) {
    this.utc = first !== false;
    this.isUnmodifiable = second === true;
    if (typeof first !== 'string') return;
    const zone = typeof second === 'object' ? second : null;
    for (const piece of first.split(',')) if (piece !== '') this.insert(new Period(piece, zone));
  }

  /** Adds a period, converted to the list's zone. Given a list, returns the normalised union as a new list. */
  add(period: Period): boolean;
  add(periods: PeriodList | null): PeriodList;
  add(added: Period | PeriodList | null): boolean | PeriodList {
    if (added instanceof Period) return this.insert(this.toListZone(new Period(added)));
    if (added === null) return this;
    if (!(added instanceof PeriodList)) throw new IllegalArgumentException('Argument not a Period');
    const both = new PeriodList();
    both.addAll(this);
    for (const period of added) both.add(period);
    return both.normalise();
  }

  /** Unlike `add`, this leaves each period in its own zone. */
  addAll(periods: Iterable<Period>): boolean {
    for (const period of periods) this.insert(new Period(period));
    return true;
  }

  remove(period: Period): boolean {
    return this.periods.delete(keyOf(period));
  }

  removeAll(periods: Iterable<Period>): boolean {
    const size = this.size();
    for (const period of periods) this.remove(period);
    return this.size() < size;
  }

  retainAll(periods: Iterable<Period>): boolean {
    const kept = new Set(Array.from(periods, keyOf));
    return this.removeAll([...this].filter((period) => !kept.has(keyOf(period))));
  }

  contains(period: Period): boolean {
    return this.periods.has(keyOf(period));
  }

  containsAll(periods: Iterable<Period>): boolean {
    return Array.from(periods).every((period) => this.contains(period));
  }

  clear(): void {
    this.periods.clear();
  }

  isEmpty(): boolean {
    return this.periods.size === 0;
  }

  size(): number {
    return this.periods.size;
  }

  iterator(): MutableIterator<Period> {
    const source = { keys: () => this[Symbol.iterator](), delete: (period: Period) => this.remove(period) };
    return new KeyIterator(source, (period) => period);
  }

  [Symbol.iterator](): Iterator<Period> {
    return [...this.periods.values()].sort((a, b) => a.compareTo(b))[Symbol.iterator]();
  }

  isUtc(): boolean {
    return this.utc;
  }

  setUtc(utc: boolean): void {
    this.convertTo(utc, null);
  }

  get timeZone(): ICalTimeZone | null {
    return this.zone;
  }

  set timeZone(zone: ICalTimeZone | null) {
    this.convertTo(false, zone);
  }

  /** Merges periods that overlap or touch and drops empty ones. Returns this list if nothing changes. */
  normalise(): PeriodList {
    const merged: Period[] = [];
    for (const period of this) {
      if (period.isEmpty) continue;
      const previous = merged.at(-1);
      if (!previous || previous.before(period)) merged.push(period);
      else if (!previous.contains(period)) merged[merged.length - 1] = previous.add(period);
    }
    if (merged.length === this.size()) return this;
    const list = new PeriodList();
    list.convertTo(this.utc, this.zone);
    for (const period of merged) list.add(period);
    return list;
  }

  /** The parts of this list's periods that lie outside the other's. */
  subtract(subtractions: PeriodList | null): PeriodList {
    let rest: PeriodList = this;
    for (const subtraction of subtractions ?? []) {
      const parts = new PeriodList();
      for (const period of rest) parts.addAll(period.subtract(subtraction));
      rest = parts;
    }
    return rest;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof PeriodList &&
      other.size() === this.size() &&
      this.containsAll(other) &&
      isEqual(this.zone, other.zone) &&
      this.utc === other.utc
    );
  }

  hashCode(): number {
    return hashOf(String(this), this.zone?.hashCode() ?? 0, this.utc ? 1 : 0);
  }

  toString(): string {
    return [...this].join(',');
  }

  private insert(period: Period): boolean {
    const key = keyOf(period);
    const isNew = !this.periods.has(key);
    if (isNew) this.periods.set(key, period);
    return isNew;
  }

  private convertTo(utc: boolean, zone: ICalTimeZone | null): void {
    this.utc = utc;
    this.zone = zone;
    const periods = [...this.periods.values()];
    this.periods.clear();
    for (const period of periods) this.insert(this.toListZone(period));
  }

  private toListZone(period: Period): Period {
    if (this.utc) period.setUtc(true);
    else period.setTimeZone(this.zone);
    return period;
  }
}

function keyOf(period: Period): string {
  return `${period.start.timeZoneId} ${period} ${period.end}`;
}
