import { Icon } from '../components/Icon.tsx';
import { formatRelativeDay, formatTime, isolate } from '../dates/format.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { texts as taskTexts, titleOf } from '../tasks/texts.ts';
import { feedColour } from './colours.ts';
import type { Occurrence } from './events.ts';
import { texts } from './texts.ts';

interface Props {
  occurrence: Occurrence;
  /** Whether the row is a tab stop. */
  isActive: boolean;
  /** In the list of one day: that day, of which the row then shows only the hours. */
  day?: number;
}

/** An event can't be changed, but its row takes the focus, so that the arrow keys can scroll past it. */
export function EventRow({ occurrence, isActive, day }: Props) {
  const today = useCell(useWorkspace().today);
  const { event } = occurrence;
  const title = titleOf(event);
  return (
    <div class="row event-row" data-colour={feedColour(event.feedId)}>
      <span class="checkbox-slot">
        <Icon name="calendar" label={texts().event} />
      </span>
      <div
        class="row-main"
        data-control="open"
        tabIndex={isActive ? 0 : -1}
        title={`${title}\n${event.location}`.trim()}
      >
        <span class="row-title" dir="auto">
          {title}
        </span>
        {event.location && <span class="row-note">{event.location}</span>}
        {event.repeatRule && <Icon name="repeat" label={taskTexts().repeats} />}
        <span class="row-date">
          {isolate(day === undefined ? formatDates(occurrence, today) : formatHours(occurrence, day))}
        </span>
      </div>
    </div>
  );
}

/** As in "Jan 28 – Feb 4", "Jan 21 9:00 AM – Jan 23" or "Tomorrow 9:00 AM – 10:00 AM". */
function formatDates(occurrence: Occurrence, today: number): string {
  const { isAllDay, start, firstDay, lastDay } = occurrence;
  const [first, last] = [formatRelativeDay(firstDay, today), formatRelativeDay(lastDay, today)];
  if (firstDay === lastDay) return isAllDay ? first : `${first} ${formatHours(occurrence, firstDay)}`;
  return isAllDay ? `${first} – ${last}` : `${first} ${formatTime(start)} – ${last}`;
}

/** The part of a day that the occurrence takes up. */
function formatHours({ isAllDay, start, end, firstDay, lastDay }: Occurrence, day: number): string {
  if (isAllDay || (day > firstDay && day < lastDay)) return texts().allDay;
  if (firstDay < lastDay) return day === firstDay ? texts().from(formatTime(start)) : texts().until(formatTime(end));
  return end > start ? `${formatTime(start)} – ${formatTime(end)}` : formatTime(start);
}
