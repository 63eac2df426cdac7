import type { List, MainDesktopApi, Preferences, SmartList, TaskChanges } from '../../../shell/messages.ts';
import { today } from '../dates/days.ts';
import { Feeds } from '../feeds/Feeds.ts';
import { sortTags } from '../tasks/tags.ts';
import { Cell } from './Cell.ts';
import { TaskCache } from './TaskCache.ts';

/** What the middle column shows. The key is stored, so that the next start opens the same view. */
export type ViewKey = `list:${number}` | `smart:${number}` | 'calendar' | 'countdowns';

export interface Message {
  text: string;
  isError?: boolean;
}

/** Only smart lists depend on the typed fields. Every key press saves one, so their queries wait for a pause. */
const IS_TYPED: Record<keyof TaskChanges, boolean> = {
  title: true,
  content: true,
  tags: true,
  items: true,
  listId: false,
  isNote: false,
  priority: false,
  date: false,
  reminder: false,
  repeatRule: false,
  repeatFrom: false,
  completedTime: false,
};
const TYPING_PAUSE_MS = 400;

/** The state that the features share, and their connection to the store. It has no DOM, so tests can drive it. */
export class Workspace {
  readonly lists = new Cell<List[]>([]);
  readonly smartLists = new Cell<SmartList[]>([]);
  /** The tags that are in use, sorted. */
  readonly tags = new Cell<string[]>([]);
  readonly preferences = new Cell<Preferences>({});
  readonly tasks: TaskCache;
  readonly feeds: Feeds;
  /** Changes when the views' queries must run again: after a commit, at midnight and in a new time zone. */
  readonly revision = new Cell(0);
  /** Changes instead of `revision` after edits of titles, texts, tags and items, once the typing has paused. */
  readonly textRevision = new Cell(0);
  /** In days since 1970-01-01. */
  readonly today = new Cell(0);
  /** Changes every few seconds, for components that compare something with the current time. */
  readonly clockTicks = new Cell(0);
  readonly selectedTaskId = new Cell<number | null>(null);
  /** The task that the latest saved edit has completed, if any. */
  readonly justCompletedId = new Cell<number | null>(null);
  /** Only matters in a narrow window, where the side bar covers the view. */
  readonly isSidebarOpen = new Cell(false);
  /** Shown briefly at the bottom of the window. */
  readonly message = new Cell<Message | null>(null);
  /** Only for screen readers: says what others see, such as a tick that moves the focus on. */
  readonly announcement = new Cell<Message | null>(null);
  readonly #failedPreferences = new Set<keyof Preferences>();
  #typingTimer?: ReturnType<typeof setTimeout>;

  constructor(readonly call: MainDesktopApi['call']) {
    this.tasks = new TaskCache(call, (id, changes) => this.#onTaskSaved(id, changes));
    this.feeds = new Feeds(call, () => this.invalidate());
  }

  /** The library's host must be installed, and the store open. */
  async load(): Promise<void> {
    this.today.value = today();
    const [preferences] = await Promise.all([
      this.call('getPreferences'),
      this.loadLists(),
      this.loadSmartLists(),
      this.loadTags(),
      this.feeds.load(),
    ]);
    this.preferences.value = preferences;
  }

  async loadLists(): Promise<void> {
    this.lists.value = await this.call('getLists');
  }

  async loadSmartLists(): Promise<void> {
    this.smartLists.value = await this.call('getSmartLists');
  }

  async loadTags(): Promise<void> {
    this.tags.value = sortTags(await this.call('getTags'));
  }

  get inbox(): List {
    return this.lists.value[0];
  }

  /** Makes the views run their queries again. */
  invalidate(): void {
    this.revision.value++;
  }

  /** Applies at once, also if the write fails. Resolves to whether it was saved; never rejects. */
  async setPreference(name: keyof Preferences, value: string): Promise<boolean> {
    this.preferences.value = { ...this.preferences.value, [name]: value };
    this.#failedPreferences.delete(name);
    try {
      await this.call('setPreference', name, value);
      return true;
    } catch {
      this.#failedPreferences.add(name);
      return false;
    }
  }

  async retryFailedWrites(): Promise<void> {
    await this.tasks.retryFailedWrites();
    for (const name of [...this.#failedPreferences]) await this.setPreference(name, this.preferences.value[name] ?? '');
  }

  showView(view: ViewKey): void {
    this.selectedTaskId.value = null;
    this.isSidebarOpen.value = false;
    void this.setPreference('view', view);
  }

  #onTaskSaved(id: number, changes: TaskChanges): void {
    this.justCompletedId.value = changes.completedTime ? id : null;
    if (changes.tags) void this.loadTags();
    clearTimeout(this.#typingTimer);
    const isTyping = Object.keys(changes).every((field) => IS_TYPED[field as keyof TaskChanges]);
    if (isTyping) this.#typingTimer = setTimeout(() => this.textRevision.value++, TYPING_PAUSE_MS);
    else this.invalidate();
  }
}
