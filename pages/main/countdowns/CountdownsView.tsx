/*
 * Lists the coming festivals with the days left until each, and lets the user turn one into a
 * repeating task. The view derives the list from the workspace's current day and passes each row
 * its entry and the difference in days. A row's button saves through the workspace and then
 * reports the result in the workspace's shared message cell.
 */
import { useMemo } from 'preact/hooks';
import { Icon } from '../components/Icon.tsx';
import { ViewHeader } from '../components/View.tsx';
import { formatDay } from '../dates/format.ts';
import { reportIfNotSaved } from '../state/failures.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { addFestivalTask, type Countdown, countdownsFrom } from './countdowns.ts';
import { festivalName, texts } from './texts.ts';

export function CountdownsView() {
  const today = useCell(useWorkspace().today);
  // Looked up again only when the day changes, since each festival is dated for three years. Both
  // values count days, so subtraction gives the days left: 20007 - 20000 is 7.
  const countdowns = useMemo(() => countdownsFrom(today), [today]);
  const t = texts();
  return (
    <>
      <ViewHeader title={t.countdowns} />
      <div class="countdowns">
        <ul aria-label={t.countdowns}>
          {countdowns.map((countdown) => (
            <CountdownRow key={countdown.festival.key} countdown={countdown} daysLeft={countdown.day - today} />
          ))}
        </ul>
      </div>
    </>
  );
}

/**
 * `daysLeft` is never negative, because `countdownsFrom` drops days before today; 0 shows a word
 * instead of a number.
 */
function CountdownRow({ countdown, daysLeft }: { countdown: Countdown; daysLeft: number }) {
  const workspace = useWorkspace();
  const t = texts();
  const name = festivalName(countdown.festival);
  const add = async () => {
    // The confirmation has to wait for this result, or it would also announce a task that wasn't
    // saved.
    if (!(await reportIfNotSaved(workspace, addFestivalTask(workspace, countdown)))) return;
    workspace.message.value = { text: t.added(name) };
  };
  return (
    <li class="countdown">
      <div class="countdown-name">
        <h2>{name}</h2>
        <p>{formatDay(countdown.day, { weekday: 'short', year: 'numeric', month: 'short', day: 'numeric' })}</p>
      </div>
      <p class="countdown-days">
        {daysLeft === 0 ? (
          <strong class="is-today">{t.today}</strong>
        ) : (
          <>
            <strong>{daysLeft}</strong> {t.daysLeft(daysLeft)}
          </>
        )}
      </p>
      <button type="button" class="button" aria-label={t.addNamed(name)} onClick={add}>
        <Icon name="plus" />
        {t.addAsTask}
      </button>
    </li>
  );
}
