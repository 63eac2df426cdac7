import type { MainDesktopApi, Task } from '../../../shell/messages.ts';
import { now } from '../dates/days.ts';
import { countOf, defineTexts } from '../locale.ts';
import type { Workspace } from '../state/Workspace.ts';
import { completeTask } from '../tasks/actions.ts';
import { titleOf } from '../tasks/texts.ts';
import { reminderTime } from './schedule.ts';

const texts = defineTexts({
  en: { summary: (count: number, titles: string[]) => `${countOf(count, 'reminder')}: ${titles.join(', ')}, …` },
  zh: { summary: (count, titles) => `${count} 条提醒：${titles.join('、')}等` },
});

/** More reminders than this at one time are shown as one notification. */
const MAX_SEPARATE = 3;

type Notifier = Pick<MainDesktopApi, 'showNotification' | 'closeNotification'>;

/** Shows each due reminder once, and closes it when its task is completed, moved or deleted. */
export class Reminders {
  /** By task id: the notification's tag, and the time that it was shown for. */
  readonly #showing = new Map<number, { tag: string; time: number }>();
  #summaryCount = 0;

  constructor(
    private readonly workspace: Workspace,
    private readonly notifier: Notifier,
  ) {
    workspace.tasks.version.subscribe(() => this.#closeOutdated());
  }

  async showDue(): Promise<void> {
    const { tasks } = this.workspace;
    const stored = await this.workspace.call('getTasksToRemind', now());
    tasks.put(stored.filter(({ id }) => !tasks.get(id)));
    // The cache also knows edits that aren't saved yet, such as "fired" on a full disk.
    const due = stored
      .map(({ id }) => tasks.get(id) as Task)
      .filter((task) => task.reminder === 'armed' && (dueTime(task) ?? Infinity) <= now());

    if (due.length > MAX_SEPARATE) {
      const body = texts().summary(due.length, due.slice(0, MAX_SEPARATE).map(titleOf));
      this.#show(`summary-${++this.#summaryCount}`, body, due);
    } else {
      for (const task of due) this.#show(String(task.id), titleOf(task), [task]);
    }
    await Promise.all(due.map(({ id }) => tasks.edit(id, { reminder: 'fired' })));
  }

  /** The notification's "Complete" button names no task, so it acts only when there can be no doubt. */
  async completeTheOneShowing(): Promise<void> {
    const [id, ...others] = this.#showing.keys();
    const task = this.workspace.tasks.get(id);
    if (task && !task.isNote && others.length === 0) await completeTask(this.workspace, id);
  }

  #show(tag: string, body: string, tasks: Task[]): void {
    this.notifier.showNotification({ body, tag });
    for (const task of tasks) this.#showing.set(task.id, { tag, time: dueTime(task) as number });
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
