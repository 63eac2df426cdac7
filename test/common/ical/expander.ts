const WEEKDAYS = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];
const DAY = 86_400;

/** A rule with its parts named as in RFC 5545. A BYDAY entry is [ordinal, weekday], where 0 = Sunday. */
export interface Rule {
  FREQ: 'SECONDLY' | 'MINUTELY' | 'HOURLY' | 'DAILY' | 'WEEKLY' | 'MONTHLY' | 'YEARLY';
  INTERVAL: number;
  WKST: number;
  BYMONTH: number[];
  BYWEEKNO: number[];
  BYYEARDAY: number[];
  BYMONTHDAY: number[];
  BYDAY: [number, number][];
  BYHOUR: number[];
  BYMINUTE: number[];
  BYSECOND: number[];
  BYSETPOS: number[];
}

export function formatRule(rule: Rule): string {
  const weekdays = rule.BYDAY.map(([num, weekday]) => `${num || ''}${WEEKDAYS[weekday]}`);
  const parts = Object.entries({ ...rule, WKST: WEEKDAYS[rule.WKST], BYDAY: weekdays });
  return `RRULE:${parts.flatMap(([name, value]) => (String(value) === '' ? [] : [`${name}=${value}`])).join(';')}`;
}

/** Formats epoch seconds as "20240105T090000". */
export function formatTime(time: number): string {
  return new Date(time * 1000).toISOString().replace(/[-:]|\.000Z/g, '');
}

/** Returns the calendar fields of an epoch day, computed with `Date`. */
function fieldsOf(day: number) {
  const date = new Date(day * DAY * 1000);
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + 1];
  return {
    year,
    month,
    monthDay: date.getUTCDate(),
    monthLength: new Date(Date.UTC(year, month, 0)).getUTCDate(),
    yearDay: day - Date.UTC(year, 0, 1) / DAY / 1000 + 1,
    yearLength: (Date.UTC(year + 1, 0, 1) - Date.UTC(year, 0, 1)) / DAY / 1000,
    weekday: date.getUTCDay(),
  };
}

/** Returns the weekday ordinal of a period's `position`-th day, counted from the start and (negative) from the end. */
function weekOrdinals(position: number, length: number): [number, number] {
  return [Math.ceil(position / 7), -Math.ceil((length - position + 1) / 7)];
}

/** Whether the day matches the rule's day-level parts. INTERVAL, BYSETPOS and the time parts aren't checked here. */
function matchesDay(rule: Rule, start: number, day: number): boolean {
  const { year, month, monthDay, monthLength, yearDay, yearLength, weekday } = fieldsOf(day);
  const first = fieldsOf(Math.floor(start / DAY));
  const yearly = rule.FREQ === 'YEARLY';
  const inYear = yearly && rule.BYMONTH.length === 0;
  const ordinals = [0, ...(inYear ? weekOrdinals(yearDay, yearLength) : weekOrdinals(monthDay, monthLength))];
  // A week belongs to the year of its fourth day.
  const fourth = fieldsOf(day - ((7 + weekday - rule.WKST) % 7) + 3);
  const weeks: number[] = fourth.year === year ? weekOrdinals(fourth.yearDay, yearLength) : [];
  const results: boolean[] = [];
  const check = (list: unknown[], test: () => boolean) => list.length > 0 && results.push(test());
  if (yearly) {
    check(rule.BYYEARDAY, () => rule.BYYEARDAY.some((n) => n === yearDay || n === yearDay - yearLength - 1));
    // Like other clients, ignore BYWEEKNO if BYYEARDAY or BYMONTHDAY is present.
    const weekNos = rule.BYYEARDAY.length + rule.BYMONTHDAY.length === 0 ? rule.BYWEEKNO : [];
    check(weekNos, () => weekNos.some((n) => weeks.includes(n)));
  }
  check(rule.BYMONTHDAY, () => rule.BYMONTHDAY.some((n) => n === monthDay || n === monthDay - monthLength - 1));
  check(rule.BYDAY, () => rule.BYDAY.some(([num, day]) => day === weekday && ordinals.includes(num)));
  if (results.includes(false) || (rule.BYMONTH.length > 0 && !rule.BYMONTH.includes(month))) return false;
  // Parts that the rule omits default to the start's values.
  if (rule.FREQ === 'WEEKLY') return rule.BYDAY.length > 0 || weekday === first.weekday;
  if ((rule.FREQ !== 'MONTHLY' && !yearly) || results.length > 0) return true;
  return monthDay === first.monthDay && (!inYear || month === first.month);
}

/** Returns a running number for the period of the rule's frequency that contains `time`. */
function periodOf({ FREQ, WKST }: Rule, time: number): number {
  const units = { SECONDLY: 1, MINUTELY: 60, HOURLY: 3600, DAILY: DAY, WEEKLY: 7 * DAY };
  // 1970 began on a Thursday.
  if (FREQ === 'WEEKLY') return Math.floor((time + (4 - WKST) * DAY) / units.WEEKLY);
  if (FREQ !== 'MONTHLY' && FREQ !== 'YEARLY') return Math.floor(time / units[FREQ]);
  const { year, month } = fieldsOf(Math.floor(time / DAY));
  return FREQ === 'YEARLY' ? year : year * 12 + month;
}

/**
 * A brute-force reference implementation. Returns the occurrences in [start, end) by testing every candidate time on
 * every day. BYSETPOS is applied to whole periods, including what lies outside the range.
 */
export function expand(rule: Rule, start: number, end: number): number[] {
  const unit = { SECONDLY: 1, MINUTELY: 60, HOURLY: 3600 }[rule.FREQ as string] ?? DAY;
  const values = (list: number[], length: number, seconds: number) => {
    const startValue = Math.floor(start / seconds) % length;
    return Array.from({ length }, (_, value) => value).filter((value) =>
      list.length > 0 ? list.includes(value) : seconds >= unit || value === startValue,
    );
  };
  const [minutes, seconds] = [values(rule.BYMINUTE, 60, 60), values(rule.BYSECOND, 60, 1)];
  const times = values(rule.BYHOUR, 24, 3600).flatMap((hour) =>
    minutes.flatMap((minute) => seconds.map((second) => hour * 3600 + minute * 60 + second)),
  );
  const within = (date: number) => date >= start && date < end;
  const margin = unit < DAY ? 0 : 366;
  const needsWholePeriod = margin > 0 || rule.BYSETPOS.length > 0;
  const periods = new Map<number, number[]>();
  for (let day = Math.floor(start / DAY) - margin; day * DAY < end + margin * DAY; day++) {
    if (!matchesDay(rule, start, day)) continue;
    for (const date of times.map((time) => day * DAY + time).filter((date) => needsWholePeriod || within(date))) {
      const period = periodOf(rule, date) - periodOf(rule, start);
      if (period < 0 || period % rule.INTERVAL !== 0) continue;
      const dates = periods.get(period);
      if (dates) dates.push(date);
      else periods.set(period, [date]);
    }
  }
  const isSelected = ({ length }: number[], i: number) =>
    rule.BYSETPOS.length === 0 || rule.BYSETPOS.includes(i + 1) || rule.BYSETPOS.includes(i - length);
  return [...periods.values()].flatMap((dates) => dates.filter((date, i) => isSelected(dates, i) && within(date)));
}
