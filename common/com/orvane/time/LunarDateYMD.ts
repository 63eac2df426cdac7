import { GeneralException } from '#core/errors.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { StringUtils } from '#task/StringUtils.ts';
import { DateYMD } from '#task/util/DateYMD.ts';

/** A Gregorian date (month 1 to 12) as users of the lunar calendar pass it around. Its fields are not validated. */
export class LunarDateYMD extends DateYMD {
  /** Reads the decimal number yyyymmdd. The day is only checked against 31. */
  static override parseDateInt(dateInt: number): LunarDateYMD {
    if (!DateYMD.isDateInt(dateInt)) throw new GeneralException('IllegalArgumentException');
    const { year, month, day } = DateYMD.parseDateInt(dateInt);
    return new LunarDateYMD(year, month, day);
  }

  static covertCalWraToDateYMD(date: OVCalendar): LunarDateYMD {
    return new LunarDateYMD(date.year, date.month + 1, date.day);
  }

  toYMString(): string {
    return StringUtils.formatTwoDigital(this.year) + StringUtils.formatTwoDigital(this.month);
  }

  /** Midnight in the user's zone. */
  toCalendar(): OVCalendar {
    return CalendarWrapperUtils.getInstance(this.year, this.month - 1, this.day);
  }

  minus(days: number): LunarDateYMD {
    return LunarDateYMD.covertCalWraToDateYMD(
      CalendarWrapperUtils.getInstance(this.year, this.month - 1, this.day - days),
    );
  }
}
