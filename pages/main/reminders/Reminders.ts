import type { MainDesktopApi, Task } from '../../../shell/messages.ts';
import { now } from '../dates/days.ts';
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

type Notifier = Pick<MainDesktopApi, 'showNotification' | 'closeNotification'>;

/**
 * Shows each due reminder once, and closes it when its task is completed, moved or deleted. A reminder stays armed until
 * the desktop has taken its notification.
 */
export class Reminders {
  /** By task id: the notification's tag, and the time that it was shown for. */
  readonly #showing = new Map<number, { tag: string; time: number }>();
  #summaryCount = 0;
  #isBusy = false;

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

  async #findDue(): Promise<Task[]> {
    const { tasks } = this.workspace;
    const stored = await this.workspace.call('getTasksToRemind', now());
    tasks.put(stored.filter(({ id }) => !tasks.get(id)));
    // The cache also knows edits that aren't saved yet, such as "fired" on a full disk.
    return stored
      .map(({ id }) => tasks.get(id) as Task)
      .filter((task) => task.reminder === 'armed' && (dueTime(task) ?? Infinity) <= now());
  }

  /** The notification's "Complete" button names no task, so it acts only when there can be no doubt. */
  async completeTheOneShowing(): Promise<void> {
    const [id, ...others] = this.#showing.keys();
    const task = this.workspace.tasks.get(id);
    if (task && !task.isNote && others.length === 0) await completeTask(this.workspace, id);
  }

  async #show(tag: string, body: string, due: Task[]): Promise<void> {
    if (!(await this.notifier.showNotification({ body, tag }))) return;
    for (const task of due) this.#showing.set(task.id, { tag, time: dueTime(task) as number });
    // A task may have been moved or completed during the wait.
    this.#closeOutdated();
    const ids = due.map(({ id }) => id).filter((id) => this.#showing.has(id));
    const { call, tasks } = this.workspace;
    try {
      tasks.put(await call('markRemindersFired', ids));
    } catch {
      // The cache keeps these edits and retries them.
      await Promise.all(ids.map((id) => tasks.edit(id, { reminder: 'fired' })));
    }
  }

  #closeOutdated(): void {
    for (const [id, { tag, time }] of this.#showing) {
      if (dueTime(this.workspace.tasks.get(id)) === time) continue;
      this.#showing.delete(id);
      const isShared = [...this.#showing.values()].some((other) => other.tag === tag);
      if (!isShared) this.notifier.closeNotification(tag);
    }
  }
}

/** Null if the task is gone, completed or has no reminder. */
function dueTime(task: Task | undefined): number | null {
  return task?.date && task.reminder !== 'off' && task.completedTime === null ? reminderTime(task.date) : null;
}
