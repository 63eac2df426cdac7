import { type HolidayRRule, HolidayRRules } from '#holiday/index.ts';
import { Log } from '#task/util/index.ts';
import type { Task } from '../../../shell/messages.ts';
import { dayOfCalendar, fieldsOfDay, taskDate } from '../dates/days.ts';
import type { Workspace } from '../state/Workspace.ts';
import { addTask } from '../tasks/actions.ts';
import { festivalName } from './texts.ts';

export interface Countdown {
  festival: HolidayRRule;
  day: number;
}

/** Each festival on its next day, which may be today; the nearest first. */
export function countdownsFrom(today: number): Countdown[] {
  return [...HolidayRRules.getTraditionalHolidays(), ...HolidayRRules.getModernHolidays()]
    .flatMap((festival) => {
      const day = nextDayOf(festival, today);
      return day === undefined ? [] : [{ festival, day }];
    })
    .sort((a, b) => a.day - b.day);
}

/** Undefined once the library's tables have ended. */
function nextDayOf(festival: HolidayRRule, today: number): number | undefined {
  const { year } = fieldsOfDay(today);
  try {
    // In January, the coming New Year's Eve belongs to the lunar year that began the year before.
    const days = [year - 1, year, year + 1].map((candidate) => dayOfCalendar(festival.getDateByYear(candidate)));
    return days.find((day) => day >= today);
  } catch (error) {
    Log.w('Countdowns', `${festival.key} has no date: ${error}`);
    return undefined;
  }
}

/** Adds a task that repeats on the festival to the inbox. */
export const addFestivalTask = (workspace: Workspace, { festival, day }: Countdown): Promise<Task> =>
  addTask(workspace, { title: festivalName(festival), date: taskDate(day), repeatRule: festival.rrule });
