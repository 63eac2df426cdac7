/*
 * Builds the values that a condition can take, each paired with the text to show for it. Lists and
 * tags are read from the workspace when the function is called, while the other kinds have fixed
 * entries, except that the number of days is taken from the values already chosen.
 */
import { FilterParseUtils } from '#task/filter/index.ts';
import { Constants } from '#task/index.ts';
import { listName } from '../lists/texts.ts';
import type { Workspace } from '../state/Workspace.ts';
import { sortTags } from '../tasks/tags.ts';
import { texts as taskTexts } from '../tasks/texts.ts';
import type { Kind } from './rows.ts';
import { texts } from './texts.ts';

const { FilterDuedateType: Due, FilterTaskType, NOTAG_FLAG, WITH_TAG_FLAG } = FilterParseUtils;

export type Choice = [value: string, text: string];

const DEFAULT_DAY_COUNT = 7;

export const nextDaysValue = (count: number): string => `${count}days`;

/** The count of a "next N days" value. */
export function dayCountIn(values: readonly string[]): number | undefined {
  // The whole value must match, so "14days" gives 14 and "-3days" is skipped. The first match
  // decides.
  const value = values.find((candidate) => /^\d+days$/.test(candidate));
  return value === undefined ? undefined : Number.parseInt(value, 10);
}

/** The values to choose from. They include the `chosen` ones, even a deleted list or a tag that no task has any more. */
export function choicesFor(workspace: Workspace, kind: Exclude<Kind, 'keywords'>, chosen: readonly string[]): Choice[] {
  const t = texts();
  const { priorities, task, note, completed } = taskTexts();
  switch (kind) {
    case 'list': {
      const existing: Choice[] = [
        ...workspace.lists.value.map((list): Choice => [list.sid, listName(list)]),
        [Constants.EntityIdentify.FILTER_CALENDAR_ID, t.calendars],
      ];
      // With lists a and b, the chosen values b and x leave x as deleted. The calendars entry is
      // already among the existing ones, so choosing it never makes it look deleted.
      const deleted = chosen.filter((value) => !existing.some(([sid]) => sid === value)).sort();
      return [...existing, ...deleted.map((sid): Choice => [sid, t.deletedList])];
    }
    case 'tag': {
      // The set keeps a tag that is both in use and chosen from appearing twice. The two flags may
      // be among the chosen values, but are taken out here because they are appended below with
      // their own texts.
      const names = sortTags(new Set([...workspace.tags.value, ...chosen])).filter(
        (name) => name !== WITH_TAG_FLAG && name !== NOTAG_FLAG,
      );
      return [...names.map((name): Choice => [name, `#${name}`]), [WITH_TAG_FLAG, t.anyTag], [NOTAG_FLAG, t.noTag]];
    }
    case 'date': {
      // The entry has to equal the chosen value to match it: "14days" offers 14 days, and without
      // such a value it is 7.
      const dayCount = dayCountIn(chosen) ?? DEFAULT_DAY_COUNT;
      return [
        [Due.TYPE_OVERDUE, t.dates.overdue],
        [Due.TYPE_TODAY, t.dates.today],
        [Due.TYPE_TOMORROW, t.dates.tomorrow],
        [Due.TYPE_THISWEEK, t.dates.thisWeek],
        [Due.TYPE_NEXTWEEK, t.dates.nextWeek],
        [Due.TYPE_THISMONTH, t.dates.thisMonth],
        [Due.TYPE_NEXT_MONTH, t.dates.nextMonth],
        [Due.TYPE_NODUE, t.dates.none],
        [Due.TYPE_RECURRING, t.dates.repeating],
        [nextDaysValue(dayCount), t.nextDays(dayCount)],
      ];
    }
    case 'priority':
      return Object.entries(priorities).reverse();
    case 'type':
      return [
        [FilterTaskType.TYPE_TASK, task],
        [FilterTaskType.TYPE_NOTE, note],
      ];
    case 'status':
      return [
        [Constants.TaskStatusKey.UNCOMPLETED, t.open],
        [Constants.TaskStatusKey.COMPLETED, completed],
      ];
  }
}
