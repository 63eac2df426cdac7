const WEEKDAYS = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];
const DAY = 86_400;

/** A rule by its parts, as RFC 5545 names them. A weekday is its ordinal and 0 for Sunday to 6. */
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

export function textOf(rule: Rule): string {
  const weekdays = rule.BYDAY.map(([num, weekday]) => `${num || ''}${WEEKDAYS[weekday]}`);
  const parts = Object.entries({ ...rule, WKST: WEEKDAYS[rule.WKST], BYDAY: weekdays });
  return `RRULE:${parts.flatMap(([name, value]) => (String(value) === '' ? [] : [`${name}=${value}`])).join(';')}`;
}

/** Seconds since 1970 as "20240105T090000". */
export function textOfTime(time: number): string {
  return new Date(time * 1000).toISOString().replace(/[-:]|\.000Z/g, '');
}

/** All that a rule can ask of a day, on the platform's own calendar. Days count from 1970. */
function describe(day: number) {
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

/** The place of a day in its period and from its end, counted in weeks. */
function weeksIn(place: number, length: number): [number, number] {
  return [Math.ceil(place / 7), -Math.ceil((length - place + 1) / 7)];
}

/** Whether a day may have dates of the rule: every part that speaks of days is asked, and nothing else. */
function isNamed(rule: Rule, start: number, day: number): boolean {
  const { year, month, monthDay, monthLength, yearDay, yearLength, weekday } = describe(day);
  const first = describe(Math.floor(start / DAY));
  const yearly = rule.FREQ === 'YEARLY';
  const inYear = yearly && rule.BYMONTH.length === 0;
  const ordinals = [0, ...(inYear ? weeksIn(yearDay, yearLength) : weeksIn(monthDay, monthLength))];
  // A week belongs to the year of its fourth day.
  const fourth = describe(day - ((7 + weekday - rule.WKST) % 7) + 3);
  const weeks: number[] = fourth.year === year ? weeksIn(fourth.yearDay, yearLength) : [];
  const named: boolean[] = [];
  const ask = (list: unknown[], test: () => boolean) => list.length > 0 && named.push(test());
  if (yearly) {
    ask(rule.BYYEARDAY, () => rule.BYYEARDAY.some((n) => n === yearDay || n === yearDay - yearLength - 1));
    // Other clients pass over week numbers where days are numbered.
    const weekNos = rule.BYYEARDAY.length + rule.BYMONTHDAY.length === 0 ? rule.BYWEEKNO : [];
    ask(weekNos, () => weekNos.some((n) => weeks.includes(n)));
  }
  ask(rule.BYMONTHDAY, () => rule.BYMONTHDAY.some((n) => n === monthDay || n === monthDay - monthLength - 1));
  ask(rule.BYDAY, () => rule.BYDAY.some(([num, day]) => day === weekday && ordinals.includes(num)));
  if (named.includes(false) || (rule.BYMONTH.length > 0 && !rule.BYMONTH.includes(month))) return false;
  // What the rule leaves open, its start says.
  if (rule.FREQ === 'WEEKLY') return rule.BYDAY.length > 0 || weekday === first.weekday;
  if ((rule.FREQ !== 'MONTHLY' && !yearly) || named.length > 0) return true;
  return monthDay === first.monthDay && (!inYear || month === first.month);
}

/** Counts the periods of the frequency through, whatever their length. */
function periodOf({ FREQ, WKST }: Rule, time: number): number {
  const units = { SECONDLY: 1, MINUTELY: 60, HOURLY: 3600, DAILY: DAY, WEEKLY: 7 * DAY };
  // 1970 began on a Thursday.
  if (FREQ === 'WEEKLY') return Math.floor((time + (4 - WKST) * DAY) / units.WEEKLY);
  if (FREQ !== 'MONTHLY' && FREQ !== 'YEARLY') return Math.floor(time / units[FREQ]);
  const { year, month } = describe(Math.floor(time / DAY));
  return FREQ === 'YEARLY' ? year : year * 12 + month;
}

/**
 * The dates of a rule from its start to before the end, the slow way: every day of every period is asked, and every
 * hour, minute and second of it that the rule names or steps through. Places are those of whole periods.
 */
export function expand(rule: Rule, start: number, end: number): number[] {
  const unit = { SECONDLY: 1, MINUTELY: 60, HOURLY: 3600 }[rule.FREQ as string] ?? DAY;
  const values = (list: number[], length: number, seconds: number) => {
    const own = Math.floor(start / seconds) % length;
    return Array.from({ length }, (_, value) => value).filter((value) =>
      list.length > 0 ? list.includes(value) : seconds >= unit || value === own,
    );
  };
  const [minutes, seconds] = [values(rule.BYMINUTE, 60, 60), values(rule.BYSECOND, 60, 1)];
  const times = values(rule.BYHOUR, 24, 3600).flatMap((hour) =>
    minutes.flatMap((minute) => seconds.map((second) => hour * 3600 + minute * 60 + second)),
  );
  const within = (date: number) => date >= start && date < end;
  const margin = unit < DAY ? 0 : 366;
  const needsWhole = margin > 0 || rule.BYSETPOS.length > 0;
  const periods = new Map<number, number[]>();
  for (let day = Math.floor(start / DAY) - margin; day * DAY < end + margin * DAY; day++) {
    if (!isNamed(rule, start, day)) continue;
    for (const date of times.map((time) => day * DAY + time).filter((date) => needsWhole || within(date))) {
      const period = periodOf(rule, date) - periodOf(rule, start);
      if (period < 0 || period % rule.INTERVAL !== 0) continue;
      const dates = periods.get(period);
      if (dates) dates.push(date);
      else periods.set(period, [date]);
    }
  }
  const isPicked = ({ length }: number[], i: number) =>
    rule.BYSETPOS.length === 0 || rule.BYSETPOS.includes(i + 1) || rule.BYSETPOS.includes(i - length);
  return [...periods.values()].flatMap((dates) => dates.filter((date, i) => isPicked(dates, i) && within(date)));
}
