import { NoSuchElementException } from '#core/errors.ts';
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { FIRST_YEAR, LAST_YEAR } from '#recurrence/lunar/internal/lunarMonths.ts';
import { LunarUtil } from '#recurrence/lunar/LunarUtil.ts';
import { RecurrenceGenerator } from '#recurrence/RecurrenceGenerator.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { RepeatFromStatus } from '#task/RepeatFromStatus.ts';

/** A festival that the user can count down to. */
export class HolidayRRule {
  constructor(
    /** The translation key of the festival's name. */
    readonly key: string,
    /** Month × 100 + day, in the lunar calendar if `isLunar` is set; -1 if the date has to be computed from `rrule`. */
    readonly date: number,
    /** A repeat-rule string that repeats on the festival. */
    readonly rrule: string,
    readonly isLunar = false,
  ) {}

  /**
   * The festival's date at midnight in the user's zone. For a lunar festival `year` is the lunar year, so the date may
   * fall early in the next Gregorian year. A festival without a fixed date ignores `year` and gives its first date from
   * today on; it throws when there is none.
   */
  getDateByYear(year: number): OVCalendar {
    if (this.date === -1) return nextDateOf(this.rrule);
    const month = Math.trunc(this.date / 100);
    const day = this.date % 100;
    if (this.isLunar) return lunarDateIn(year, month, day);
    const lastDay = CalendarWrapperUtils.getInstance(year, month - 1, 1).getMaxDayOfMonth();
    return CalendarWrapperUtils.getInstance(year, month - 1, Math.min(day, lastDay));
  }
}

/** Day 30 means the last day of the month. A year after the table gives the date in the table's last year. */
function lunarDateIn(year: number, month: number, day: number): OVCalendar {
  const lunarYear = Math.min(year, LAST_YEAR);
  const isLastDay = day === 30 && lunarYear >= FIRST_YEAR;
  const lunarDay = isLastDay ? LunarUtil.getLunarMonthDays(lunarYear, month) : day;
  return LunarUtil.getPreviousLunarDate(month, lunarDay, lunarYear);
}

function nextDateOf(rrule: string): OVCalendar {
  const today = DateTimeUtils.getTodayDate();
  const zone = CalendarWrapperUtils.getCurrentTimeZoneID();
  const start = new OVCalendar(today.year, today.month, today.day - 2, 0, 0, 0, 0, zone);
  const [date] = RecurrenceGenerator.getInstance().occurrenceDatesOfRule(
    rrule,
    start,
    RepeatFromStatus.RepeatFromStatusDefault,
    [],
    today,
    null,
    null,
    1,
    true,
    zone,
  );
  if (!date) throw new NoSuchElementException(`The rule has no further date: ${rrule}`);
  return date;
}
