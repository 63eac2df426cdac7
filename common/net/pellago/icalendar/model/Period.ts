import { isEqual } from '#core/comparing.ts';
import { ClassCastException, IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { KeyIterator, type MutableIterator } from '#core/MutableIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { timeOnClockOf } from '../util/Dates.ts';
import { DateRange } from './DateRange.ts';
import { Dur } from './Dur.ts';
import { DateTime } from './dateValues.ts';
import type { ICalTimeZone } from './ICalTimeZone.ts';

/** A start with an end or a duration, both on the clock of the start. A period has dates of its own. */
export class Period extends DateRange {
  declare readonly rangeStart: DateTime;
  declare readonly rangeEnd: DateTime;
  /** Only where the period was made with one. */
  private readonly duration: Dur | null;

  constructor(start: DateTime, end: DateTime | Dur);
  constructor(period: Period);
  /** As in 19960403T020000Z/PT1H; dates without a final Z are read on the clock of the zone, or of the user. */
  constructor(value: string, zone?: ICalTimeZone | null);
  constructor(first: DateTime | Period | string, second: DateTime | Dur | ICalTimeZone | null = null) {
    const [from, to] =
      first instanceof Period
        ? [first.start, first.end]
        : typeof first === 'string'
          ? read(first, second as ICalTimeZone | null)
          : [first, second as DateTime | Dur];
    const start = from && new DateTime(from);
    const end = to instanceof Dur ? timeOnClockOf(start, to.getTime(start).getTimeInMillis()) : to && new DateTime(to);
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

  /** With false, neither end counts. */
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

  /** The least period with both in it. */
  add(period: Period | null): Period {
    const other = period ?? this;
    return new Period(
      this.start.before(other.start) ? this.start : other.start,
      this.end.after(other.end) ? this.end : other.end,
    );
  }

  /** What of this period lies outside the other: nothing, one part or two. */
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

/** What follows the slash is a duration when it has a letter that only a duration has. */
function read(value: string, zone: ICalTimeZone | null): [DateTime, DateTime | Dur] {
  const slash = value.indexOf('/');
  const start = new DateTime(value.slice(0, Math.max(slash, 0)), zone);
  const end = value.slice(slash + 1);
  return [start, /[WDHMS]/.test(end) ? new Dur(end) : new DateTime(end, zone)];
}

/** Periods in the order of time, no two of them equal. The list keeps copies, so that its clock changes nobody else's. */
export class PeriodList implements Iterable<Period> {
  /** By all that makes two of them equal, as text. */
  private readonly periods = new Map<string, Period>();
  private utc: boolean;
  private zone: ICalTimeZone | null = null;
  /** Marks a list that stands for no periods at all; it blocks no change. */
  readonly isUnmodifiable: boolean;

  constructor(utc?: boolean, unmodifiable?: boolean);
  /** Dates without a final Z are read on the clock of the zone, or of the user. */
  constructor(value: string | null, zone?: ICalTimeZone | null);
  constructor(first: boolean | string | null = true, second: boolean | ICalTimeZone | null = false) {
    this.utc = first !== false;
    this.isUnmodifiable = second === true;
    if (typeof first !== 'string') return;
    const zone = typeof second === 'object' ? second : null;
    for (const piece of first.split(',')) if (piece !== '') this.insert(new Period(piece, zone));
  }

  /** Puts a period on the list's clock; with a list, gives a new one that has the time of both. */
  add(period: Period): boolean;
  add(periods: PeriodList | null): PeriodList;
  add(added: Period | PeriodList | null): boolean | PeriodList {
    if (added instanceof Period) return this.insert(this.onOwnClock(new Period(added)));
    if (added === null) return this;
    if (!(added instanceof PeriodList)) throw new IllegalArgumentException('Argument not a Period');
    const both = new PeriodList();
    both.addAll(this);
    for (const period of added) both.add(period);
    return both.normalise();
  }

  /** Each on the clock that it has. */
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
    this.setClock(utc, null);
  }

  get timeZone(): ICalTimeZone | null {
    return this.zone;
  }

  set timeZone(zone: ICalTimeZone | null) {
    this.setClock(false, zone);
  }

  /** Periods that overlap or touch made one, empty ones left out; this list itself when there are none. */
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
    list.setClock(this.utc, this.zone);
    for (const period of merged) list.add(period);
    return list;
  }

  /** The time of this list outside the other's periods. */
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

  private setClock(utc: boolean, zone: ICalTimeZone | null): void {
    this.utc = utc;
    this.zone = zone;
    const periods = [...this.periods.values()];
    this.periods.clear();
    for (const period of periods) this.insert(this.onOwnClock(period));
  }

  private onOwnClock(period: Period): Period {
    if (this.utc) period.setUtc(true);
    else period.setTimeZone(this.zone);
    return period;
  }
}

function keyOf(period: Period): string {
  return `${period.start.timeZoneId} ${period} ${period.end}`;
}
