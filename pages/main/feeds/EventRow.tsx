import { Icon } from '../components/Icon.tsx';
import { dayAt } from '../dates/days.ts';
import { formatRelativeDay, formatTime } from '../dates/format.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { texts as taskTexts, titleOf } from '../tasks/texts.ts';
import { feedColour } from './colours.ts';
import type { Occurrence } from './events.ts';
import { texts } from './texts.ts';

interface Props {
  occurrence: Occurrence;
  /** Whether the row is a tab stop. */
  isActive: boolean;
  /** In the list of one day: that day, which the row then doesn't repeat. */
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
        <span class="row-title">{title}</span>
        {event.location && <span class="row-note">{event.location}</span>}
        {event.repeatRule && <Icon name="repeat" label={taskTexts().repeats} />}
        <span class="row-date">{formatSpan(occurrence, today, day)}</span>
      </div>
    </div>
  );
}

/** As in "Tomorrow 9:00 AM – 10:00 AM" or "Jan 28 – Feb 4". */
function formatSpan(
  { isAllDay, start, end, firstDay, lastDay }: Occurrence,
  today: number,
  listedDay?: number,
): string {
  const isOneDay = firstDay === lastDay;
  const from = [isOneDay && firstDay === listedDay ? '' : formatRelativeDay(firstDay, today)];
  const to = [isOneDay ? '' : formatRelativeDay(isAllDay ? lastDay : dayAt(end), today)];
  if (!isAllDay) from.push(formatTime(start));
  if (!isAllDay && end > start) to.push(formatTime(end));
  const ends = [from, to].map((parts) => parts.join(' ').trim());
  return ends.filter(Boolean).join(' – ') || texts().allDay;
}
