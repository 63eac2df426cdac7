/*
 * Answers element queries for a Persian year, month and day under a chosen algorithm. Each query
 * first checks that the element is registered. `get` and `getMaximum` then try the view's own
 * computation, which covers what depends on the algorithm, and fall back to the delegate when that
 * returns null. An element whose value or maximum changes with the start or length of the year
 * therefore needs a branch in `ownValue` or `ownMaximum`, or the delegate's own calendar system
 * would answer for it.
 */
import { ChronoException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { type ChronoDisplay, MISSING } from '../../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../../engine/ChronoElement.ts';
import { EpochDays } from '../../../engine/EpochDays.ts';
import { countInMonth, weekdayOf } from '../../../internal/date/weekRules.ts';
import type { ZonalOffset } from '../../../tz/ZonalOffset.ts';
import { CommonElements } from '../../CommonElements.ts';
import { PersianAlgorithm } from '../../PersianAlgorithm.ts';
import { PersianCalendar } from '../../PersianCalendar.ts';
import { daysBeforeMonth, daysInMonth, TO_GREGORIAN } from './persianArithmetic.ts';

/** A read-only view of a day's date under one of the algorithms. Exposed as `PersianCalendar.Date`. */
export class PersianDateView implements ChronoDisplay {
  constructor(
    /** Only holds the year, month and day. Anything that depends on the start of the year must use `algorithm`. */
    private readonly delegate: PersianCalendar,
    private readonly algorithm: PersianAlgorithm,
    private readonly offset: ZonalOffset,
  ) {}

  /** The week elements are not supported. */
  contains(element: ChronoElement<unknown>): boolean {
    return PersianCalendar.axis().isRegistered(element);
  }

  get<V>(element: ChronoElement<V>): V {
    this.checkRegistered(element);
    // `??` falls back on null only, so a computed 0, such as a day number at its epoch, is kept.
    return (this.ownValue(element) as V | null) ?? this.delegate.get(element);
  }

  getInt(element: ChronoElement<number>): number {
    // An unregistered element gives `MISSING` here, while `get` throws.
    return this.contains(element) ? this.get(element) : MISSING;
  }

  getMinimum<V>(element: ChronoElement<V>): V {
    this.checkRegistered(element);
    return this.delegate.getMinimum(element);
  }

  getMaximum<V>(element: ChronoElement<V>): V {
    this.checkRegistered(element);
    return (this.ownMaximum(element) as V | null) ?? this.delegate.getMaximum(element);
  }

  hasTimezone(): boolean {
    return this.algorithm === PersianAlgorithm.ASTRONOMICAL;
  }

  getTimezone(): ZonalOffset {
    if (!this.hasTimezone()) throw new ChronoException('Timezone offset not defined.');
    return this.offset;
  }

  equals(other: unknown): boolean {
    // The offset counts for every algorithm, even one for which `hasTimezone` is false.
    return (
      other instanceof PersianDateView &&
      other.algorithm === this.algorithm &&
      other.offset.equals(this.offset) &&
      other.delegate.equals(this.delegate)
    );
  }

  hashCode(): number {
    // Leaves out the offset, so views that differ only in it share a hash code. Equal views still
    // have equal ones.
    return (7 * this.delegate.hashCode() + 31 * textHash(this.algorithm.name)) | 0;
  }

  /** "AP-1404-01-02[BIRASHK]" or "AP-1404-01-01[ASTRONOMICAL+03:30]" */
  toString(): string {
    return `${this.delegate}[${this.algorithm}${this.hasTimezone() ? this.offset : ''}]`;
  }

  private checkRegistered(element: ChronoElement<unknown>): void {
    if (!this.contains(element)) throw new ChronoException('Persian dates only support registered elements.');
  }

  /** Computes an element's value without the delegate's calendar system. Null if the delegate's value can be used. */
  private ownValue(element: ChronoElement<unknown>): unknown {
    const { delegate } = this;
    // A function, so that the conversion to a day number runs only for the elements that need it.
    const utcDays = () => this.algorithm.transform(delegate, this.offset);
    if (element instanceof EpochDays) return element.transform(utcDays(), EpochDays.UTC);
    if (element === PersianCalendar.DAY_OF_WEEK) return weekdayOf(utcDays());
    // Only the last month varies in length, so no leap year test is needed. Day 1 of month 7 is 30
    // × 6 + 6 + 1 = 187.
    if (element === PersianCalendar.DAY_OF_YEAR) return daysBeforeMonth(delegate.monthNumber) + delegate.dayOfMonth;
    if (element === CommonElements.RELATED_GREGORIAN_YEAR) return delegate.year + TO_GREGORIAN;
    return null;
  }

  private ownMaximum(element: ChronoElement<unknown>): number | null {
    const { year, monthNumber, dayOfMonth } = this.delegate;
    const isLeapYear = () => this.algorithm.isLeapYear(year, this.offset);
    if (element === PersianCalendar.DAY_OF_MONTH) return daysInMonth(monthNumber, isLeapYear);
    if (element === PersianCalendar.DAY_OF_YEAR) return isLeapYear() ? 366 : 365;
    // The length of the last month matters here: the weekday of day 2 falls on 2, 9, 16 and 23,
    // and in a leap year on 30 too.
    if (element === PersianCalendar.WEEKDAY_IN_MONTH) {
      return countInMonth(dayOfMonth, daysInMonth(monthNumber, isLeapYear));
    }
    return null;
  }
}
