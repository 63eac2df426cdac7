import { IllegalArgumentException, IllegalStateException } from '#core/errors.ts';
import { add, compare, type Int64, multiply, subtract } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import { GregorianMath } from '../base/GregorianMath.ts';
import type { UnixTime } from '../base/UnixTime.ts';
import { utcDayOf } from '../base/utcDays.ts';
import type { ExtendedLSE, LeapSecondEvent } from './LeapSecondEvent.ts';
import { DefaultLeapSecondProviderSPI } from './spi/DefaultLeapSecondProviderSPI.ts';
import type { LeapSecondProvider } from './spi/LeapSecondProvider.ts';

/**
 * The table of leap seconds. It converts between POSIX seconds (since 1970-01-01, every day has 86,400) and UTC seconds
 * (since 1972-01-01, including leap seconds).
 */
export class LeapSeconds implements Iterable<ExtendedLSE> {
  /** The seconds from 1970-01-01 to 1972-01-01. */
  static readonly UNIX_OFFSET = 63_072_000;
  private static readonly instance = once(() => new LeapSeconds());

  /** Sorted newest first, so that a search for a recent instant ends at the first entry. */
  private events: readonly SimpleLeapSecondEvent[] = [];

  /** Creates a separate table. The rest of the library uses the shared one from `getInstance`. */
  constructor(private readonly provider: LeapSecondProvider = new DefaultLeapSecondProviderSPI()) {
    for (const [date, shift] of provider.getLeapSecondTable()) this.append(date, shift);
  }

  static getInstance(): LeapSeconds {
    return LeapSeconds.instance();
  }

  isEnabled(): boolean {
    return this.events.length > 0;
  }

  get isExtensible(): boolean {
    return this.isEnabled();
  }

  supportsNegativeLS(): boolean {
    return this.isEnabled() && this.provider.supportsNegativeLS();
  }

  get count(): number {
    return this.events.length;
  }

  /** Returns the net number of leap seconds up to an instant. */
  getCount(until: UnixTime): number {
    return Number(subtract(add(this.enhance(until.posixTime), LeapSeconds.UNIX_OFFSET), until.posixTime));
  }

  /** Adds a newly announced leap second at the end of the given day. */
  registerPositiveLS(year: number, month: number, dayOfMonth: number): void {
    this.register(year, month, dayOfMonth, 1);
  }

  registerNegativeLS(year: number, month: number, dayOfMonth: number): void {
    this.register(year, month, dayOfMonth, -1);
  }

  /** Iterates from the newest event to the oldest. */
  [Symbol.iterator](): Iterator<ExtendedLSE> {
    return this.events[Symbol.iterator]();
  }

  iterator(): Iterator<ExtendedLSE> {
    return this[Symbol.iterator]();
  }

  /** Returns 1 or -1 if the day ends with a leap second, otherwise 0. */
  getShift(date: GregorianDate): number;
  /** Returns 1 if the UTC second is an inserted leap second, otherwise 0. */
  getShift(utc: Int64): number;
  getShift(when: GregorianDate | Int64): number {
    if (typeof when !== 'object') return this.isPositiveLS(when) ? 1 : 0;
    const day = dayNumber(when);
    return this.events.find((event) => event.day === day)?.getShift() ?? 0;
  }

  isPositiveLS(utc: Int64): boolean {
    return this.events.find((event) => event.utc() <= utc)?.isInserted(utc) ?? false;
  }

  /** Returns the first event after a UTC second, or null. */
  getNextEvent(utc: Int64): ExtendedLSE | null {
    return this.events.findLast((event) => event.utc() > utc) ?? null;
  }

  /** Converts POSIX seconds to UTC seconds. */
  enhance(unixTime: Int64): Int64 {
    const raw = subtract(unixTime, LeapSeconds.UNIX_OFFSET);
    const last = this.events.find((event) => event.raw() < raw);
    return last ? add(raw, last.total) : raw;
  }

  /** Converts UTC seconds to POSIX seconds. An inserted second maps to the second before it. */
  strip(utc: Int64): Int64 {
    const last = this.events.find((event) => event.utc() < utc || event.isInserted(utc));
    return add(subtract(utc, last?.total ?? 0), LeapSeconds.UNIX_OFFSET);
  }

  /** The date up to which the table is known to be complete. Conversions ignore it. */
  get dateOfExpiration(): GregorianDate {
    this.checkEnabled();
    return this.provider.getDateOfExpiration();
  }

  /** Orders events by date. */
  compare(first: LeapSecondEvent, second: LeapSecondEvent): number {
    return Math.sign(dayNumber(first.getDate()) - dayNumber(second.getDate()));
  }

  toString(): string {
    if (!this.isEnabled()) return '[PROVIDER=null,EVENTS=[NOT SUPPORTED]]';
    const expires = formatDate(this.dateOfExpiration);
    return `[PROVIDER=${this.provider},EXPIRES=${expires},EVENTS=[${this.events.toReversed().join('|')}]]`;
  }

  private register(year: number, month: number, dayOfMonth: number, shift: number): void {
    GregorianMath.checkDate(year, month, dayOfMonth);
    this.checkEnabled();
    const date = this.provider.getDateOfEvent(year, month, dayOfMonth);
    if (this.events.some((event) => event.day >= dayNumber(date))) {
      throw new IllegalArgumentException('New leap second must be after last leap second.');
    }
    this.append(date, shift);
  }

  private append(date: GregorianDate, shift: number): void {
    const total = (this.events[0]?.total ?? 0) + shift;
    this.events = [new SimpleLeapSecondEvent(date, shift, total), ...this.events];
  }

  private checkEnabled(): void {
    if (!this.isEnabled()) throw new IllegalStateException('Leap seconds not activated.');
  }
}

class SimpleLeapSecondEvent implements ExtendedLSE {
  readonly day: number;
  private readonly lastSecond: Int64;
  private readonly utcSecond: Int64;

  constructor(
    private readonly date: GregorianDate,
    private readonly shift: number,
    /** The sum of all shifts up to and including this one. */
    readonly total: number,
  ) {
    this.day = dayNumber(date);
    this.lastSecond = subtract(multiply(this.day + 1, 86_400), 1);
    this.utcSecond = add(this.lastSecond, total);
  }

  getDate(): GregorianDate {
    return this.date;
  }

  getShift(): number {
    return this.shift;
  }

  utc(): Int64 {
    return this.utcSecond;
  }

  raw(): Int64 {
    return this.lastSecond;
  }

  isInserted(utc: Int64): boolean {
    return this.shift > 0 && compare(utc, this.utcSecond) === 0;
  }

  toString(): string {
    return `LeapSecondEvent[${formatDate(this.date)}: utc=${this.utc()}, raw=${this.raw()} (shift=${this.shift})]`;
  }
}

function dayNumber(date: GregorianDate): number {
  return utcDayOf(date.getYear(), date.getMonth(), date.getDayOfMonth());
}

function formatDate(date: GregorianDate): string {
  return `${date.getYear()}-${date.getMonth()}-${date.getDayOfMonth()}`;
}
