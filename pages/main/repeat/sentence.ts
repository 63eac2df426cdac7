// A repeat as a sentence. Word order differs too much between the languages for a table of texts.
import { formatDay } from '../dates/format.ts';
import { countOf, locale } from '../locale.ts';
import { dayName, isLunisolar, monthName, weekdayName } from './names.ts';
import { GREGORIAN, hasDays, hasMonthDays, LAST, type Repeat, type Unit, weekdaysInOrder } from './Repeat.ts';
import { REPEAT_FROM } from './repeatFrom.ts';
import { texts } from './texts.ts';

/**
 * Up to three chosen dates are written out. From four on, the sentence gives their number and the
 * last date, so that it stays short.
 */
const MAX_DATES_LISTED = 3;

/** Describes a normalized repeat. */
export const describeRepeat = (repeat: Repeat): string => ({ en: english, zh: chinese })[locale.language](repeat);

const formatDate = (day: number) => formatDay(day, { dateStyle: 'medium' });
const list = (items: string[]) => new Intl.ListFormat(locale.language).format(items);
/**
 * The order comes from `weekdaysInOrder`, not from the order in which the repeat stores its days.
 * English uses long names for one or two days and short ones from three on; Chinese uses short
 * names throughout.
 */
const weekdayList = ({ weekdays }: Repeat) =>
  list(
    weekdaysInOrder()
      .filter((weekday) => weekdays.includes(weekday))
      .map((weekday) => weekdayName(weekday, weekdays.length > 2 || locale.language === 'zh' ? 'short' : 'long')),
  );
/**
 * A repeat without a list of month days gives its single `monthDay` as a list of one, so that both
 * cases can be mapped and joined alike.
 */
const daysOf = (repeat: Repeat) => (hasMonthDays(repeat) ? repeat.monthDays : [repeat.monthDay]);
/**
 * Sorting a copy leaves the repeat unchanged and makes the stored order irrelevant: [5, 1, 2, 3,
 * 4] also becomes "12345". `skip` isn't looked at, so "Every weekday" can still be followed by
 * "skipping holidays".
 */
const isEveryWeekday = (repeat: Repeat) =>
  repeat.kind === 'week' && repeat.interval === 1 && hasDays(repeat) && repeat.weekdays.toSorted().join('') === '12345';
/** "Every day, skipping days off" has a shorter name. */
const isEveryWorkday = ({ kind, interval, skip }: Repeat) => kind === 'day' && interval === 1 && skip === 'daysOff';

/**
 * A pattern followed by the clauses that apply: a forgetting curve counted from completion, with
 * no skips and no end, gives "Along the forgetting curve, counted from completion".
 */
function english(repeat: Repeat): string {
  const { end, until, count } = repeat;
  const skips = {
    none: '',
    weekends: 'skipping weekends',
    holidays: 'skipping holidays',
    daysOff: 'on working days only',
    workdays: 'on days off only',
  };
  // "Every working day" already contains its skip, so the clause is left out there; it would
  // otherwise read "Every working day, on working days only".
  const clauses = [
    englishPattern(repeat),
    !isEveryWorkday(repeat) && skips[repeat.skip],
    {
      [REPEAT_FROM.dueDate]: 'including missed dates',
      [REPEAT_FROM.completion]: 'counted from completion',
      [REPEAT_FROM.dueDateSkippingMissed]: '',
    }[repeat.from],
    end === 'until' && until !== null && `until ${formatDate(until)}`,
    end === 'count' && `${countOf(count, 'time')} left`,
  ];
  // Clauses that don't apply are `false` or an empty string. Both must go before joining, or they
  // would leave stray commas.
  return clauses.filter(Boolean).join(', ');
}

function englishPattern(repeat: Repeat): string {
  // The special cases come first, because a curve and chosen dates use neither the interval nor
  // the calendar.
  const { kind, interval, calendar, dates } = repeat;
  if (kind === 'curve') return 'Along the forgetting curve';
  if (kind === 'dates') {
    if (dates.length <= MAX_DATES_LISTED) return `On ${list(dates.map(formatDate))}`;
    // Takes the last element as the final date, so it relies on the dates being in ascending
    // order.
    return `On ${dates.length} chosen dates, until ${formatDate(dates[dates.length - 1])}`;
  }
  // Has to be tested before the general form, which would spell out all five days.
  if (isEveryWeekday(repeat)) return 'Every weekday';
  if (isEveryWorkday(repeat)) return 'Every working day';
  // "Every year on lunar 8/15" names its calendar with the date.
  const namesCalendar = calendar !== GREGORIAN && !(kind === 'year' && hasDays(repeat));
  const unit = namesCalendar ? `${texts().calendarAdjectives[calendar]} ${kind}` : kind;
  const every = `Every ${interval === 1 ? unit : countOf(interval, unit)}`;
  return hasDays(repeat) ? `${every} on ${englishDays(repeat, kind)}` : every;
}

/**
 * Expects a repeat for which `hasDays` is true, and returns what follows "on". The weekly case and
 * the day kinds come before plain dates, since `monthDay` is used only for the latter.
 */
function englishDays(repeat: Repeat, unit: Unit): string {
  const { calendar, month, monthDay, dayKind } = repeat;
  const t = texts();
  if (unit === 'week') return weekdayList(repeat);
  if (dayKind === 'firstWorkday') return 'the first working day';
  if (dayKind === 'lastWorkday') return 'the last working day';
  if (dayKind === 'weekday') {
    const weekday = `the ${t.ordinals[repeat.ordinal]?.toLowerCase()} ${weekdayName(repeat.weekday)}`;
    return unit === 'year' ? `${weekday} of ${monthName(calendar, month)}` : weekday;
  }
  // The days 1 and 15 become "the 1st and 15th". `LAST` gives "the last day", sharing the article.
  if (unit === 'month') return `the ${list(daysOf(repeat).map(englishOrdinal))}`;
  const adjective = t.calendarAdjectives[calendar];
  // Lunisolar months are given by number, as in "lunar 8/15". The other calendars use month names,
  // and those other than the Gregorian add the calendar in brackets.
  if (isLunisolar(calendar)) {
    return monthDay === LAST ? `the last day of ${adjective} month ${month}` : `${adjective} ${month}/${monthDay}`;
  }
  const name = monthName(calendar, month);
  if (calendar === GREGORIAN) return monthDay === LAST ? `the last day of ${name}` : `${name} ${monthDay}`;
  return `${monthDay === LAST ? 'the last day of' : monthDay} ${name} (${adjective})`;
}

function englishOrdinal(day: number): string {
  if (day === LAST) return 'last day';
  // 11 to 13 take "th" despite their last digit. Otherwise the last digit is the index: 22 finds
  // "nd", 30 finds "th", and 4 to 9 lie past the end of the table and fall back to "th".
  const suffix = day >= 11 && day <= 13 ? undefined : ['th', 'st', 'nd', 'rd'][day % 10];
  return `${day}${suffix ?? 'th'}`;
}

/**
 * The same clauses in the same order as in `english`, joined with a full-width comma. A new skip
 * or `from` value needs a text in both functions.
 */
function chinese(repeat: Repeat): string {
  const { end, until, count } = repeat;
  const skips = {
    none: '',
    weekends: '跳过周末',
    holidays: '跳过法定节假日',
    daysOff: '仅限工作日',
    workdays: '仅限休息日',
  };
  const clauses = [
    chinesePattern(repeat),
    !isEveryWorkday(repeat) && skips[repeat.skip],
    {
      [REPEAT_FROM.dueDate]: '不跳过错过的日期',
      [REPEAT_FROM.completion]: '从完成日算起',
      [REPEAT_FROM.dueDateSkippingMissed]: '',
    }[repeat.from],
    end === 'until' && until !== null && `直到${formatDate(until)}`,
    end === 'count' && `还剩${count}次`,
  ];
  return clauses.filter(Boolean).join('，');
}

function chinesePattern(repeat: Repeat): string {
  const { kind, interval, calendar, dates } = repeat;
  if (kind === 'curve') return '按遗忘曲线';
  if (kind === 'dates') {
    if (dates.length <= MAX_DATES_LISTED) return list(dates.map(formatDate));
    return `共${dates.length}个选定日期，至${formatDate(dates[dates.length - 1])}`;
  }
  if (isEveryWeekday(repeat)) return '每周一至周五';
  if (isEveryWorkday(repeat)) return '每个法定工作日';
  // Months need a measure word after a number: an interval of 1 gives 每月, but 3 gives 每3个月.
  const unit = { day: '天', week: '周', month: interval === 1 ? '月' : '个月', year: '年' }[kind];
  const every = `每${interval === 1 ? '' : interval}${unit}`;
  // Not limited to other calendars as in English, so whatever the table holds for the Gregorian
  // calendar is put into the sentence too.
  const calendarName = texts().calendarAdjectives[calendar];
  if (!hasDays(repeat)) return calendarName + every;
  // With an interval of 1, 每 goes straight before the weekdays and the unit is dropped. With 2,
  // the list follows 每2周的.
  if (kind === 'week') return `${interval === 1 ? '每' : `${every}的`}${weekdayList(repeat)}`;
  const start = interval === 1 ? every : `${every}的`;
  if (kind === 'month') return calendarName + start + chineseDays(repeat);
  // A yearly rule names its calendar next to the month, whereas a monthly one starts with it.
  return start + calendarName + monthName(calendar, repeat.month) + chineseDays(repeat);
}

function chineseDays(repeat: Repeat): string {
  const t = texts();
  if (repeat.dayKind === 'weekday') return t.ordinals[repeat.ordinal] + weekdayName(repeat.weekday, 'short');
  if (repeat.dayKind !== 'date') return t.dayKinds[repeat.dayKind];
  // `LAST` is a marker and not a day number, so it must be replaced before `dayName` is called.
  return list(daysOf(repeat).map((day) => (day === LAST ? t.lastDay : dayName(repeat.calendar, day))));
}
