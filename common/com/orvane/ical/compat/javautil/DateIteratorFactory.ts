import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { RecurrenceIterable, RecurrenceIterator } from '../../iter/RecurrenceIterator.ts';
import { type ContentLine, RecurrenceIteratorFactory } from '../../iter/RecurrenceIteratorFactory.ts';
import { DTBuilder } from '../../util/DTBuilder.ts';
import { DateTimeValueImpl, type DateValue, DateValueImpl } from '../../values/DateValue.ts';
import { Frequency } from '../../values/Frequency.ts';
import { RRule } from '../../values/RRule.ts';
import type { DateIterable, DateIterator } from './DateIterator.ts';

/**
 * Creates recurrence iterators that take and return `OVCalendar`. The start's fields are interpreted as local time in
 * `tzid`, and occurrences are returned in UTC. Pass the host's UTC zone ID to get local times back unconverted.
 */
export class DateIteratorFactory {
  private constructor() {}

  /** A null `start` means now. */
  static createDateIterator(
    rdata: string,
    start: OVCalendar | null,
    tzid: string | null,
    strict: boolean,
  ): DateIterator;
  static createDateIterator(rit: RecurrenceIterator): DateIterator;
  static createDateIterator(
    source: string | RecurrenceIterator,
    start: OVCalendar | null = null,
    tzid: string | null = null,
    strict = true,
  ): DateIterator {
    return typeof source === 'object' && source
      ? new RecurrenceIteratorWrapper(source)
      : DateIteratorFactory.createDateIterable(source, start, tzid, strict).iterator();
  }

  /** Accepts rule text or a parsed rule. */
  static createDateIterable(
    rdata: string | RRule,
    start: OVCalendar | null,
    tzid: string | null,
    strict: boolean,
  ): DateIterable {
    const lines = rdata instanceof RRule ? [rdata] : RecurrenceIteratorFactory.parseContentLines(rdata, tzid, strict);
    const dtStart = DateIteratorFactory.dateToDateValue(start, !lines.some(specifiesTimes));
    return new RecurrenceIterableWrapper(
      RecurrenceIteratorFactory.createRecurrenceIterable(lines, dtStart, tzid, strict),
    );
  }

  static dateValueToDate(dvUtc: DateValue): OVCalendar {
    const { year, month, day, hour, minute, second } = new DTBuilder(dvUtc);
    return new OVCalendar(year, month - 1, day, hour, minute, second, 0, CalendarWrapperUtils.getGMTTimeZoneId());
  }

  static dateToDateValue(date: OVCalendar | null | undefined, midnightAsDate: boolean): DateValue {
    const { year, month, day, hour, minute, second } = date ?? CalendarWrapperUtils.now();
    return midnightAsDate && hour === 0 && minute === 0 && second === 0
      ? new DateValueImpl(year, month + 1, day)
      : new DateTimeValueImpl(year, month + 1, day, hour, minute, second);
  }
}

/** Whether the rule sets times of day. If so, a start at midnight is a date-time rather than an all-day date. */
function specifiesTimes(line: ContentLine): boolean {
  if (!(line instanceof RRule)) return false;
  const times = [line.getByHour(), line.getByMinute(), line.getBySecond()];
  return (line.freq ?? Frequency.DAILY).ordinal < Frequency.DAILY.ordinal || times.some((list) => list.length > 0);
}

class RecurrenceIteratorWrapper implements DateIterator {
  constructor(private readonly dates: RecurrenceIterator) {}

  hasNext(): boolean {
    return this.dates.hasNext();
  }

  next(): OVCalendar {
    return DateIteratorFactory.dateValueToDate(this.dates.next());
  }

  remove(): void {}

  advanceTo(newStartUtc?: OVCalendar | null): void {
    this.dates.advanceTo(DateIteratorFactory.dateToDateValue(newStartUtc, true));
  }
}

class RecurrenceIterableWrapper implements DateIterable {
  constructor(private readonly dates: RecurrenceIterable) {}

  iterator(): DateIterator {
    return new RecurrenceIteratorWrapper(this.dates.iterator());
  }
}
