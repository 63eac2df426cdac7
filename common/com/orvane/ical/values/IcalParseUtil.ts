import { GeneralException } from '#core/errors.ts';
import { Utils } from '#task/Utils.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime } from './DateValue.ts';
import { PeriodValueImpl } from './PeriodValue.ts';

const DATE = /(\d{4,})(\d\d)(\d\d)(?:T([0-1]\d|2[0-3])([0-5]\d)([0-5]\d)(Z)?)?/u;

/** Reads the dates and periods of content lines. */
export class IcalParseUtil {
  /** The pattern of a DATE or DATE-TIME, without anchors. */
  static readonly DATE_VALUE = DATE.source;

  private constructor() {}

  /** Joins the lines that were folded to keep them short. */
  static unfoldIcal(text: string): string {
    return text.replace(/(?:\r\n?|\n)[ \t]/g, '');
  }

  /** The first date in the text, whatever stands around it. A time without "Z" is read in the zone and given in UTC. */
  static parseDateValue(text: string | null, tzid: string | null = null): DateValue {
    const [found, year, month, day, hour, minute, second, utc] = DATE.exec(text ?? '') ?? [];
    if (found === undefined) throw new GeneralException('ParseException');
    const date = new DTBuilder(Utils.stringToInt(year), Number(month), Number(day));
    if (hour === undefined) return date.toDate();
    date.hour = Number(hour);
    date.minute = Number(minute);
    date.second = Number(second);
    return utc ? date.toDateTime() : TimeUtils.toUtc(date.toDateTime(), tzid);
  }

  /** Reads "start/end". */
  static parsePeriodValue(text: string, tzid: string | null = null): PeriodValueImpl {
    const failure = (at: number) => new GeneralException(`ParseException ${text}, ${at}`);
    const slash = text.indexOf('/');
    if (slash < 0) throw failure(text.length);
    const start = IcalParseUtil.parseDateValue(text.slice(0, slash), tzid);
    const end = IcalParseUtil.parseDateValue(text.slice(slash + 1), tzid);
    if (hasTime(start) !== hasTime(end)) throw failure(0);
    if (start.compareTo(end) > 0) throw failure(text.length);
    return PeriodValueImpl.create(start, end);
  }
}
