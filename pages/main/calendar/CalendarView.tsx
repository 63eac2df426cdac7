/*
 * Shows a month as a grid, with a list of the chosen day's entries below it. `position` holds both
 * the month and the day, and the header buttons and the grid move it. The month and the number of
 * lines that fit in a cell determine what `useEntries` loads, and its result feeds both the grid
 * and the day list.
 */
import { useEffect, useLayoutEffect, useMemo, useState } from 'preact/hooks';
import { IconButton } from '../components/IconButton.tsx';
import { Select } from '../components/Select.tsx';
import { ViewHeader } from '../components/View.tsx';
import { formatDay } from '../dates/format.ts';
import { FeedList } from '../feeds/FeedList.tsx';
import { reportLoadFailure } from '../state/failures.ts';
import { useCell, useQuery, useSelection, useWorkspace } from '../state/hooks.ts';
import { DayList } from './DayList.tsx';
import { SECOND_CALENDARS, secondCalendarOf } from './dayLabels.ts';
import { type EntriesByDay, entriesBetween, loadFirstTasks } from './entries.ts';
import { addMonths, gridOf, positionAt, turnMonth } from './grid.ts';
import { MonthGrid, useLineCount } from './MonthGrid.tsx';
import { secondCalendarName, texts } from './texts.ts';

export function CalendarView() {
  const workspace = useWorkspace();
  const today = useCell(workspace.today);
  const secondCalendar = useSelection(workspace.preferences, (all) => secondCalendarOf(all.secondCalendar));
  // Today is only the starting position. When the date changes at midnight, the user stays on the
  // day they were viewing.
  const [position, setPosition] = useState(() => positionAt(today));
  const [weeksRef, lineCount] = useLineCount(position.month);
  const days = useEntries(position.month, lineCount);
  const title = formatDay(position.month, { year: 'numeric', month: 'long' });
  const t = texts();
  return (
    <>
      <ViewHeader title={title}>
        <IconButton
          icon="back"
          data-repeatable
          label={t.previous}
          onClick={() => setPosition((now) => turnMonth(now, -1))}
        />
        <button type="button" class="button button-small" onClick={() => setPosition(positionAt(today))}>
          {t.today}
        </button>
        <IconButton
          icon="forward"
          data-repeatable
          label={t.next}
          onClick={() => setPosition((now) => turnMonth(now, 1))}
        />
      </ViewHeader>
      <div class="calendar">
        <MonthGrid label={title} onMove={setPosition} {...{ position, days, secondCalendar, lineCount, weeksRef }} />
        <DayList
          key={position.day}
          day={position.day}
          entries={days?.get(position.day)}
          secondCalendar={secondCalendar}
        />
        <div class="calendar-footer">
          <FeedList />
          <Select
            label={t.secondCalendar}
            value={secondCalendar}
            options={SECOND_CALENDARS.map((calendar) => [calendar, secondCalendarName(calendar)])}
            onChange={(calendar) => workspace.setPreference('secondCalendar', calendar)}
          />
        </div>
      </div>
    </>
  );
}

/** The entries of a month's grid, with the tasks that its cells show already loaded. */
function useEntries(month: number, lineCount: number): EntriesByDay | undefined {
  const workspace = useWorkspace();
  const revision = useCell(workspace.revision);
  /** The shown month and its two neighbours, as of this revision. */
  const cache = useMemo(() => new Map<number, Promise<EntriesByDay>>(), [revision]);
  // Loads the whole range of the grid, from its `firstDay` to its `lastDay`. The cache keeps the
  // promise and not its result, so a second call for the same month joins a load that is still
  // running.
  const load = (wanted: number) => {
    const { firstDay, lastDay } = gridOf(wanted);
    const loading =
      cache.get(wanted) ??
      entriesBetween(workspace, firstDay, lastDay).then(async (entries) => {
        // Awaited before the entries are handed over, so that the cells don't appear first and
        // fill in later.
        await loadFirstTasks(workspace, entries, lineCount);
        return entries;
      });
    cache.set(wanted, loading);
    return loading;
  };
  const days = useQuery(() => load(month), [month]);
  // With the neighbours loaded ahead, turning the month doesn't flash an empty grid.
  useEffect(() => {
    if (!days) return;
    // Waits until the shown month is ready and the browser is idle, so that loading ahead doesn't
    // compete with it.
    const handle = requestIdleCallback(() => {
      const kept = [month, addMonths(month, 1), addMonths(month, -1)];
      // Keeps the cache at three months at most, however far the user turns.
      for (const cached of cache.keys()) if (!kept.includes(cached)) cache.delete(cached);
      // A failed neighbour is dropped without a message, as the user hasn't asked for it. Turning
      // to that month then tries again instead of meeting the stored failure.
      for (const wanted of kept) load(wanted).catch(() => cache.delete(wanted));
    });
    // Turning on quickly cancels the pending load for the neighbours of a month already left.
    return () => cancelIdleCallback(handle);
  }, [days]);
  // Cells that have grown need more tasks, but not the repeats calculated again.
  useLayoutEffect(() => {
    // The cache ignores `lineCount`, so a month loaded ahead for 3 lines may be shown when 5 fit.
    // This loads the first tasks again for the current count.
    if (days) loadFirstTasks(workspace, days, lineCount).catch((error) => reportLoadFailure(workspace, error));
  }, [workspace, days, lineCount]);
  return days;
}
