import type { MainDesktopApi, Task, TaskDate } from '../../../shell/messages.ts';
import { MS_PER_DAY, now } from '../dates/days.ts';
import { countOf, defineTexts } from '../locale.ts';
import type { Workspace } from '../state/Workspace.ts';
import { completeTask } from '../tasks/actions.ts';
import { titleOf } from '../tasks/texts.ts';
import { reminderTime } from './schedule.ts';

const texts = defineTexts({
  en: { summary: (count: number, titles: string[]) => `${countOf(count, 'reminder')}: ${titles.join(', ')}, …` },
  zh: { summary: (count, titles) => `${count}条提醒：${titles.join('、')}等` },
});

/** More reminders than this at one time are shown as one notification. */
const MAX_SEPARATE = 3;

/** A clock that goes back by less than this has only been corrected, and repeats no reminder. */
const CLOCK_TOLERANCE_MS = 60_000;

type Notifier = Pick<MainDesktopApi, 'showNotification' | 'closeNotification'>;

/**
 * Shows each due reminder once, and closes it when its task is completed, moved or deleted. A reminder stays armed until
 * the desktop has taken its notification.
 */
export class Reminders {
  /** By task id: the notification's tag, and the task's date. */
  readonly #showing = new Map<number, { tag: string; date: TaskDate }>();
  #summaryCount = 0;
  #isBusy = false;
  /** At first infinite, because the clock may have gone back while the program wasn't running. */
  #lastCheck = Infinity;

  constructor(
    private readonly workspace: Workspace,
    private readonly notifier: Notifier,
  ) {
    workspace.tasks.version.subscribe(() => this.#closeOutdated());
  }

  /** Does nothing while an earlier call is still waiting for the desktop. */
  async showDue(): Promise<void> {
    if (this.#isBusy) return;
    this.#isBusy = true;
    try {
      if (now() < this.#lastCheck - CLOCK_TOLERANCE_MS) await this.#rearmEarly();
      this.#lastCheck = now();
      const due = await this.#findDue();
      if (due.length > MAX_SEPARATE) {
        const body = texts().summary(due.length, due.slice(0, MAX_SEPARATE).map(titleOf));
        await this.#show(`summary-${++this.#summaryCount}`, body, due);
      } else {
        await Promise.all(due.map((task) => this.#show(String(task.id), titleOf(task), [task])));
      }
    } finally {
      this.#isBusy = false;
    }
  }

  /**
   * Arms the reminders that were shown too early because the clock was ahead. Beside another operating system it can be
   * hours ahead until the network corrects it.
   */
  async #rearmEarly(): Promise<void> {
    // The reminder of an all-day date comes hours after the date's instant.
    const reminded = this.#cached(await this.workspace.call('getRemindedTasks', now() - MS_PER_DAY));
    const early = reminded.filter((task) => (dueTime(task) ?? 0) > now() + CLOCK_TOLERANCE_MS).map(({ id }) => id);
    for (const id of early) this.#close(id);
    await this.#setReminders(early, 'armed');
  }

  async #findDue(): Promise<Task[]> {
    const armed = this.#cached(await this.workspace.call('getTasksToRemind', now()));
    return armed.filter((task) => task.reminder === 'armed' && (dueTime(task) ?? Infinity) <= now());
  }

  /** The cache also knows edits that aren't saved yet, such as "fired" on a full disk. */
  #cached(stored: Task[]): Task[] {
    const { tasks } = this.workspace;
    tasks.put(stored.filter(({ id }) => !tasks.get(id)));
    return stored.map(({ id }) => tasks.get(id) as Task);
  }

  /** The notification's "Complete" button names no task, so it acts only when there can be no doubt. */
  async completeTheOneShowing(): Promise<void> {
    const [id, ...others] = this.#showing.keys();
    const task = this.workspace.tasks.get(id);
    if (task && !task.isNote && others.length === 0) await completeTask(this.workspace, id);
  }

  async #show(tag: string, body: string, due: Task[]): Promise<void> {
    if (!(await this.notifier.showNotification({ body, tag }))) return;
    for (const task of due) this.#showing.set(task.id, { tag, date: task.date as TaskDate });
    // A task may have been moved or completed during the wait.
    this.#closeOutdated();
    const ids = due.map(({ id }) => id).filter((id) => this.#showing.has(id));
    await this.#setReminders(ids, 'fired');
  }

  async #setReminders(ids: number[], reminder: 'armed' | 'fired'): Promise<void> {
    const { call, tasks } = this.workspace;
    try {
      tasks.put(await call('setReminders', ids, reminder));
    } catch {
      // The cache keeps these edits and retries them.
      await Promise.all(ids.map((id) => tasks.edit(id, { reminder })));
    }
  }

  /** Both times are computed in the current zone, because a new zone moves those of all-day dates. */
  #closeOutdated(): void {
    for (const [id, shown] of this.#showing) {
      const task = this.workspace.tasks.get(id);
      if (!task?.date || dueTime(task) !== reminderTime(shown.date)) this.#close(id);
      else shown.date = task.date;
    }
  }

  /** Closes the task's notification, unless it also stands for other tasks. */
  #close(id: number): void {
    const tag = this.#showing.get(id)?.tag;
    this.#showing.delete(id);
    const isShared = [...this.#showing.values()].some((other) => other.tag === tag);
    if (tag !== undefined && !isShared) this.notifier.closeNotification(tag);
  }
}

/** Null if the task is gone, completed or has no reminder. */
function dueTime(task: Task | undefined): number | null {
  return task?.date && task.reminder !== 'off' && task.completedTime === null ? reminderTime(task.date) : null;
}
