import type { RefObject } from 'preact';
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { fieldsOfDay } from '../dates/days.ts';
import { formatDay } from '../dates/format.ts';
import { feedColour } from '../feeds/colours.ts';
import { useCell, useTask, useWorkspace } from '../state/hooks.ts';
import { titleOf } from '../tasks/texts.ts';
import { dayLabel, type SecondCalendar } from './dayLabels.ts';
import { type EntriesByDay, type Entry, isEvent, type TaskEntry } from './entries.ts';
import { chooseDay, gridOf, monthOf, type Position, positionAfterKey, positionAt } from './grid.ts';

/** In pixels; the stylesheet reads it from the grid's style. */
const LINE_HEIGHT = 19;

/** How many entries fit into a cell. The ref belongs on the element that holds the weeks. */
export function useLineCount(month: number): [RefObject<HTMLTableSectionElement | null>, number] {
  const weeks = useRef<HTMLTableSectionElement>(null);
  const [count, setCount] = useState(1);
  // Another month can have another number of weeks.
  useLayoutEffect(() => {
    const room = weeks.current?.querySelector('.day-entries');
    if (!room) return;
    const measure = () => setCount(Math.max(1, Math.floor(room.clientHeight / LINE_HEIGHT)));
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(room);
    return () => observer.disconnect();
  }, [month]);
  return [weeks, count];
}

interface Props {
  label: string;
  position: Position;
  onMove: (position: Position) => void;
  /** While a month is loading, these are still the previous one's. */
  days: EntriesByDay | undefined;
  secondCalendar: SecondCalendar;
  lineCount: number;
  weeksRef: RefObject<HTMLTableSectionElement | null>;
}

const weekFrom = (start: number): number[] => Array.from({ length: 7 }, (_, offset) => start + offset);

/** One tab stop: the chosen day. The arrow keys, Home, End, Page Up and Page Down choose another. */
export function MonthGrid({ label, position, onMove, days, secondCalendar, lineCount, weeksRef }: Props) {
  const { today, clockTicks } = useWorkspace();
  const { firstDay, lastDay } = gridOf(position.month);
  const weeks = Array.from({ length: (lastDay + 1 - firstDay) / 7 }, (_, index) => weekFrom(firstDay + index * 7));
  const isFocusPending = useRef(false);
  useLayoutEffect(() => {
    if (isFocusPending.current) weeksRef.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus();
    isFocusPending.current = false;
  }, [position]);
  // At midnight the choice of today moves on to the new day. A day that was chosen on purpose afterwards stays.
  useLayoutEffect(() => {
    let wasToday = false;
    const follow = () => {
      const isToday = position.day === today.value;
      wasToday ||= isToday;
      // The move replaces the day's list, and with it a dialog that one of its rows has opened.
      if (isToday || !wasToday || document.querySelector(':modal')) return;
      isFocusPending.current = Boolean(document.activeElement?.closest('.month, .chosen-day'));
      onMove(positionAt(today.value));
    };
    follow();
    return clockTicks.subscribe(follow);
  }, [position]);
  const onKeyDown = (event: KeyboardEvent) => {
    const target = !(event.altKey || event.ctrlKey || event.metaKey) && positionAfterKey(position, event.key);
    if (!target) return;
    event.preventDefault();
    isFocusPending.current = true;
    onMove(target);
  };

  return (
    <table
      class="month"
      // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: ARIA allows a table to be a grid.
      role="grid"
      aria-label={label}
      style={{ '--line-height': `${LINE_HEIGHT}px` }}
      onKeyDown={onKeyDown}
    >
      <thead>
        <tr>
          {weeks[0].map((day) => (
            <th key={day} scope="col">
              {formatDay(day, { weekday: 'short' })}
            </th>
          ))}
        </tr>
      </thead>
      <tbody ref={weeksRef}>
        {weeks.map((week) => (
          <tr key={week[0]}>
            {week.map((day) => (
              <DayCell
                key={day}
                entries={days?.get(day) ?? []}
                onChoose={() => onMove(chooseDay(position, day))}
                {...{ day, position, secondCalendar, lineCount }}
              />
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

interface CellProps extends Pick<Props, 'position' | 'secondCalendar' | 'lineCount'> {
  day: number;
  entries: readonly Entry[];
  onChoose: () => void;
}

function DayCell({ day, entries, onChoose, position, secondCalendar, lineCount }: CellProps) {
  const today = useCell(useWorkspace().today);
  const label = dayLabel(secondCalendar, day);
  const isChosen = day === position.day;
  const hiddenCount = entries.length - lineCount;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: The grid handles the keys.
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: In a grid, this element is a gridcell.
    <td
      class={`day ${monthOf(day) === position.month ? '' : 'is-outside'}`}
      aria-selected={isChosen}
      aria-current={day === today ? 'date' : undefined}
      tabIndex={isChosen ? 0 : -1}
      onClick={onChoose}
    >
      <span class="visually-hidden">{`${formatDay(day, { dateStyle: 'full' })} ${label?.full ?? ''}`}</span>
      <div class="day-heading" aria-hidden="true">
        <span class="day-number">{fieldsOfDay(day).day}</span>
        {label && <bdi class={`day-label ${label.isSpecial ? 'is-special' : ''}`}>{label.short}</bdi>}
      </div>
      <div class="day-entries">
        {entries.slice(0, lineCount).map((entry, index) => (
          <div key={index} class="day-line">
            {isEvent(entry) ? (
              <span class="chip is-event" dir="auto" data-colour={feedColour(entry.event.feedId)}>
                {titleOf(entry.event)}
              </span>
            ) : (
              <TaskChip entry={entry} />
            )}
            {hiddenCount > 0 && index === lineCount - 1 && <span class="day-more">+{hiddenCount}</span>}
          </div>
        ))}
      </div>
    </td>
  );
}

function TaskChip({ entry }: { entry: TaskEntry }) {
  const task = useTask(entry.taskId);
  return (
    <span class={`chip is-${entry.kind}`} dir="auto" data-priority={task?.priority}>
      {task && titleOf(task)}
    </span>
  );
}
