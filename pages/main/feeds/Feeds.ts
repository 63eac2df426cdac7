import { TooComplexException } from '#icalendar/model/index.ts';
import { Log } from '#task/util/index.ts';
import type { DownloadFailure, Feed, FeedCopy, MainDesktopApi } from '../../../shell/messages.ts';
import { currentZone, MS_PER_DAY, now } from '../dates/days.ts';
import { Cell } from '../state/Cell.ts';
import { isTooComplex, parseFeed } from './parseFeed.ts';

export type FeedFailure = DownloadFailure | 'notCalendar' | 'tooManyEvents' | 'alreadyAdded' | 'notSaved';

/** The retry delay after a network error. A laptop is often still offline at login and on waking. */
const NETWORK_RETRY_MS = 5 * 60_000;

/** The subscribed calendars, and their downloads. */
export class Feeds {
  /** Gets a new array whenever a feed's events change. */
  readonly all = new Cell<Feed[]>([]);
  /** Why a feed's last refresh failed, by its id. */
  readonly failures = new Cell<ReadonlyMap<number, FeedFailure>>(new Map());
  /** The ids of the feeds whose repeats exceeded the budget. They aren't expanded again until the next refresh. */
  readonly cutIds = new Cell<readonly number[]>([]);
  /** When and in which zone each feed was last downloaded in this run, whether or not that succeeded. */
  readonly #attempts = new Map<string, { time: number; zone: string }>();
  /** The ids of the feeds that were allowed a further expansion since their server last answered. */
  readonly #retriedIds = new Set<number>();

  constructor(
    private readonly call: MainDesktopApi['call'],
    private readonly onChanged: () => void,
  ) {}

  async load(): Promise<void> {
    this.all.value = await this.call('getFeeds');
  }

  /**
   * Subscribes only if the URL delivers a calendar; otherwise resolves to the reason. Nothing is added once `signal` is
   * aborted. Rejects if saving fails.
   */
  async add(address: string, signal?: AbortSignal): Promise<FeedFailure | null> {
    const download = await this.call('downloadFeed', address, null);
    if (signal?.aborted) return null;
    if ('failure' in download) return download.failure;
    const { url, digest, text } = download;
    if (this.all.value.some((feed) => feed.url === url)) return 'alreadyAdded';
    const copy = copyOf(url, digest, text ?? '');
    if (typeof copy === 'string') return copy;
    this.#noteAttempt(url);
    await this.call('addFeed', url, copy);
    await this.#reload();
    return null;
  }

  async remove(id: number): Promise<void> {
    await this.call('deleteFeed', id);
    await this.#reload();
  }

  /**
   * Downloads the feeds that are due: each one at the start, then once a day, and when the user's zone changes. After a
   * network failure it is due again after five minutes. Never rejects.
   */
  async refreshDue(): Promise<void> {
    const due = this.all.value.filter(({ id, url }) => {
      const attempt = this.#attempts.get(url);
      const interval = isNetworkFailure(this.failures.value.get(id)) ? NETWORK_RETRY_MS : MS_PER_DAY;
      // The clock can also be set back.
      return attempt?.zone !== currentZone() || Math.abs(now() - attempt.time) >= interval;
    });
    await Promise.all(due.map((feed) => this.#refresh(feed)));
  }

  async #refresh(feed: Feed): Promise<void> {
    this.#noteAttempt(feed.url);
    const failure = await this.#replaceCopy(feed).catch((error): FeedFailure => {
      Log.e('Feeds', `Saving the calendar from ${hostOf(feed.url)} failed: ${error}`);
      return 'notSaved';
    });
    const failures = new Map(this.failures.value);
    if (failure) failures.set(feed.id, failure);
    else failures.delete(feed.id);
    this.failures.value = failures;
    // The budget is measured in time, so a busy computer may have cut off an ordinary feed. Without a network one more try
    // has to do, since each can block the page for more than a second.
    if (!isNetworkFailure(failure)) this.#retriedIds.delete(feed.id);
    if (this.#retriedIds.has(feed.id) || !this.#clearCut(feed.id)) return;
    this.#retriedIds.add(feed.id);
    this.onChanged();
  }

  /** The stored events stay unless the new text has been parsed. */
  async #replaceCopy({ id, url, digest, parsedInZone }: Feed): Promise<FeedFailure | null> {
    const download = await this.call('downloadFeed', url, parsedInZone === currentZone() ? digest : null);
    if ('failure' in download) return download.failure;
    if (download.text === null) return null;
    const copy = copyOf(url, download.digest, download.text);
    if (typeof copy === 'string') return copy;
    await this.call('replaceFeedCopy', id, copy);
    this.#clearCut(id);
    await this.#reload();
    return null;
  }

  /** Returns false if the feed's repeats weren't cut off. */
  #clearCut(id: number): boolean {
    if (!this.cutIds.value.includes(id)) return false;
    this.cutIds.value = this.cutIds.value.filter((other) => other !== id);
    return true;
  }

  #noteAttempt(url: string): void {
    this.#attempts.set(url, { time: now(), zone: currentZone() });
  }

  async #reload(): Promise<void> {
    await this.load();
    this.onChanged();
  }
}

const isNetworkFailure = (failure: FeedFailure | null | undefined): boolean =>
  failure === 'unreachable' || failure === 'timeout';

/** Parses the text, or returns the reason why it can't be used. */
function copyOf(url: string, digest: string, text: string): FeedCopy | FeedFailure {
  if (isTooComplex(text)) return 'tooManyEvents';
  try {
    return { ...parseFeed(text), digest, parsedInZone: currentZone() };
  } catch (error) {
    const { cause = error } = error as Error;
    if (cause instanceof TooComplexException) return 'tooManyEvents';
    // The error isn't logged, because it may quote the text, and a server's error page may quote the URL.
    Log.w('Feeds', `The download from ${hostOf(url)} is not a complete calendar`);
    return 'notCalendar';
  }
}

/** The only part of a feed's URL that may be shown or logged. */
const hostOf = (url: string): string => new URL(url).host;

export const feedName = ({ name, url }: Feed): string => name || hostOf(url);
