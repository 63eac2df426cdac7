import { GeneralException } from '#core/errors.ts';
import { Utils } from '#task/Utils.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime } from './DateValue.ts';
import { PeriodValueImpl } from './PeriodValue.ts';

const DATE = /(\d{4,})(\d\d)(\d\d)(?:T([0-1]\d|2[0-3])([0-5]\d)([0-5]\d)(Z)?)?/u;

/** Parses the date and period values of content lines. */
export class IcalParseUtil {
  /** The regular expression source for a DATE or DATE-TIME, without anchors. */
  static readonly DATE_VALUE = DATE.source;

  private constructor() {}

  /** Joins folded lines (RFC 5545, section 3.1). */
  static unfoldIcal(text: string): string {
    return text.replace(/(?:\r\n?|\n)[ \t]/g, '');
  }

  /** Parses the first date found anywhere in the string. A time without "Z" is converted from `tzid` to UTC. */
  static parseDateValue(text: string | null, tzid: string | null = null): DateValue {
    const [match, year, month, day, hour, minute, second, utc] = DATE.exec(text ?? '') ?? [];
    if (match === undefined) throw new GeneralException('ParseException');
    const date = new DTBuilder(Utils.stringToInt(year), Number(month), Number(day));
    if (hour === undefined) return date.toDate();
    date.hour = Number(hour);
    date.minute = Number(minute);
    date.second = Number(second);
    return utc ? date.toDateTime() : TimeUtils.toUtc(date.toDateTime(), tzid);
  }

  /** Parses "start/end". */
  static parsePeriodValue(text: string, tzid: string | null = null): PeriodValueImpl {
    const parseError = (offset: number) => new GeneralException(`ParseException ${text}, ${offset}`);
    const slash = text.indexOf('/');
    if (slash < 0) throw parseError(text.length);
    const start = IcalParseUtil.parseDateValue(text.slice(0, slash), tzid);
    const end = IcalParseUtil.parseDateValue(text.slice(slash + 1), tzid);
    if (hasTime(start) !== hasTime(end)) throw parseError(0);
    if (start.compareTo(end) > 0) throw parseError(text.length);
    return PeriodValueImpl.create(start, end);
  }
}
