import { utcTime } from '../util/Dates.ts';
import type { Component } from './Component.ts';
import { Dur } from './Dur.ts';
import { DateTime, type ICalDate } from './dateValues.ts';
import { Period, PeriodList } from './Period.ts';
import { Property } from './Property.ts';
import { ICalValue } from './parameter/ICalValue.ts';
import type { ExDate, RDate } from './property/dateLists.ts';
import type { DateProperty } from './property/dates.ts';
import type { PropertyDuration } from './property/PropertyDuration.ts';
import type { ExRule, RRule } from './property/structured.ts';

const DAY = 86_400_000;

/** The occurrences of a component that overlap a window, in the zone of its start. All-day dates are in UTC. */
export function recurrenceSetOf(component: Component, window: Period): PeriodList {
  const one = <P extends Property>(name: string) => component.getProperty(name) as P | null;
  const all = <P extends Property>(name: string) => component.getProperties(name).toArrayList() as P[];
  const occurrences = new PeriodList();
  const date = one<DateProperty>(Property.DTSTART)?.getDate();
  if (!date) return occurrences;
  const hasTime = date instanceof DateTime;
  if (hasTime && !date.isUtc) occurrences.timeZone = date.timeZone;

  const end = (one<DateProperty>(Property.DTEND) ?? one<DateProperty>(Property.DUE))?.getDate();
  const length = one<PropertyDuration>(Property.DURATION)?.duration ?? new Dur(date, end ?? date);
  // One extra day of margin, because days differ in length between zones and at daylight saving changes.
  const earliest = new DateTime(length.negate().getTime(window.start).getTimeInMillis() - DAY);
  const datesOf = ({ recur }: RRule | ExRule) =>
    recur?.getDates(date, earliest, window.end, hasTime ? null : ICalValue.DATE).toArrayList() ?? [];

  // Several properties can give the same start. RDATE periods have their own length, so they are added first and win.
  const starts = new Set<number>();
  const add = (period: Period) => {
    starts.add(period.start.getTimeInMillis());
    occurrences.add(period);
  };
  const extraDates = all<RDate>(Property.RDATE);
  for (const period of extraDates.flatMap(({ periods }) => [...(periods ?? [])])) {
    if (window.intersects(period)) add(period);
  }
  const addDate = (start: ICalDate, isExtra = false, ending: DateTime | Dur = length) => {
    if (starts.has(start.getTimeInMillis())) return;
    const period = new Period(timeOf(start), ending);
    if (window.intersects(period) || (isExtra && window.includes(start))) add(period);
  };
  addDate(date, false, end ? timeOf(end) : length);
  for (const { dates } of extraDates) for (const extra of dates?.toArrayList() ?? []) addDate(extra, true);
  for (const rule of all<RRule>(Property.RRULE)) for (const repeated of datesOf(rule)) addDate(repeated);

  const excluded = all<ExDate>(Property.EXDATE).flatMap(({ dates }) => dates?.toArrayList() ?? []);
  exclude(occurrences, [...excluded, ...all<ExRule>(Property.EXRULE).flatMap(datesOf)], hasTime);
  return occurrences;
}

function timeOf(date: ICalDate): DateTime {
  return date instanceof DateTime ? date : utcTime(date.getTimeInMillis());
}

/** A date-time excludes the occurrence at that instant, whatever its zone. A date excludes its whole day. */
function exclude(occurrences: PeriodList, excluded: readonly ICalDate[], hasTime: boolean): void {
  const isMoment = (date: ICalDate) => hasTime && date instanceof DateTime;
  const moments = new Set(excluded.filter(isMoment).map((date) => date.getTimeInMillis()));
  const days = new Set(excluded.filter((date) => !isMoment(date)).map((date) => date.dateInt));
  for (const period of occurrences) {
    if (moments.has(period.start.getTimeInMillis()) || days.has(period.start.dateInt)) occurrences.remove(period);
  }
}
