import type { MainDesktopApi, Task, TaskChanges } from '../../../shell/messages.ts';
import { Cell } from './Cell.ts';

/**
 * The tasks that the page has loaded, with the user's edits applied at once. Every edit is sent to the store
 * immediately, because the page gets no warning before the program quits. An edit whose write fails stays here.
 */
export class TaskCache {
  /** Changes whenever a cached task does. */
  readonly version = new Cell(0);
  readonly hasFailedWrites = new Cell(false);
  readonly #tasks = new Map<number, Task>();
  /** Edits that the store hasn't confirmed yet. */
  readonly #unconfirmed = new Map<number, TaskChanges>();
  readonly #failed = new Set<number>();

  constructor(
    private readonly call: MainDesktopApi['call'],
    private readonly onSaved: (id: number, changes: TaskChanges) => void,
  ) {}

  get(id: number): Task | undefined {
    return this.#tasks.get(id);
  }

  /** Fetches those of the tasks that aren't cached. */
  async load(ids: readonly number[]): Promise<void> {
    const missing = ids.filter((id) => !this.#tasks.has(id));
    if (missing.length > 0) this.put(await this.call('getTasks', missing));
  }

  /** Fetches all cached tasks again, after a change that the store made by itself. */
  async reload(): Promise<void> {
    this.put(await this.call('getTasks', [...this.#tasks.keys()]));
  }

  /** Caches records from the store. Answers arrive in the order of the calls, so only unconfirmed edits are newer. */
  put(tasks: readonly Task[]): void {
    if (tasks.length === 0) return;
    for (const task of tasks) this.#tasks.set(task.id, { ...task, ...this.#unconfirmed.get(task.id) });
    this.version.value++;
  }

  /** Forgets tasks that have been deleted. */
  removeWhere(isDeleted: (task: Task) => boolean): void {
    for (const [id, task] of this.#tasks) {
      if (!isDeleted(task)) continue;
      this.#tasks.delete(id);
      this.#unconfirmed.delete(id);
      this.#failed.delete(id);
    }
    this.hasFailedWrites.value = this.#failed.size > 0;
    this.version.value++;
  }

  /** Applies the changes and saves them in one transaction. Resolves to whether they were saved; never rejects. */
  async edit(id: number, changes: TaskChanges): Promise<boolean> {
    const task = this.#tasks.get(id);
    if (!task) return false;
    this.#tasks.set(id, { ...task, ...changes });
    this.version.value++;
    // Earlier edits are sent along, since their own write may have failed or may still fail.
    const pending = { ...this.#unconfirmed.get(id), ...changes };
    this.#unconfirmed.set(id, pending);
    try {
      await this.call('updateTask', id, pending);
    } catch {
      if (this.#tasks.has(id)) this.#failed.add(id);
      this.hasFailedWrites.value = this.#failed.size > 0;
      return false;
    }
    // A failure is answered sooner than a success, so a later edit may already have failed.
    if (this.#unconfirmed.get(id) === pending) {
      this.#unconfirmed.delete(id);
      this.#failed.delete(id);
      this.hasFailedWrites.value = this.#failed.size > 0;
    }
    this.onSaved(id, pending);
    return true;
  }

  /** Whether a task's move to a list other than this one hasn't been saved yet. */
  hasUnsavedMoveToOtherList(listId: number): boolean {
    return [...this.#unconfirmed.values()].some((changes) => (changes.listId ?? listId) !== listId);
  }

  async retryFailedWrites(): Promise<void> {
    await Promise.all([...this.#failed].map((id) => this.edit(id, {})));
  }
}
