import { setTimeout as delay } from 'node:timers/promises';
import type { Protocol } from 'devtools-protocol';
import { isCancelled } from '../Listeners.ts';
import { BLANK } from './Browser.ts';
import type { ChromiumDesktop } from './ChromiumDesktop.ts';
import type { ChromiumWindow } from './ChromiumWindow.ts';
import type { Session } from './Commands.ts';
import { describeException } from './describeException.ts';
import { PageControls } from './PageControls.ts';
import { PageRelay } from './PageRelay.ts';
import { Watchdog } from './Watchdog.ts';

type PausedRequest = Protocol.Fetch.RequestPausedEvent;

/** How long Chromium may take to notice that a minimised window has been hidden. */
const HIDE_TIMEOUT_MS = 1000;

/** A window's content. Loads documents, and lets the shell decide on every navigation that a page starts. */
export class Page {
  readonly controls: PageControls;
  readonly #relay: PageRelay;
  readonly #watchdog: Watchdog;
  readonly #urlsByFrame = new Map<string, string>();
  /** A URL that the shell has asked for and whose request hasn't been seen yet. */
  #expectedUrl?: string;
  #hasCrashed = false;
  /** Counts the shell's loads, so that each can detect that a later one has superseded it. */
  #loadCount = 0;
  /** Resolves at the first document request. Until then no script could receive messages. */
  readonly #firstRequest: Promise<void>;
  #onFirstRequest = () => {};
  /** The loader ids of the current document and of the last one that finished loading. */
  #currentLoader?: string;
  #finishedLoader?: string;
  #onLoadFinished = () => {};

  constructor(
    desktop: ChromiumDesktop,
    private readonly window: ChromiumWindow,
    private readonly session: Session,
    private readonly topFrameId: string,
  ) {
    this.#firstRequest = new Promise((resolve) => {
      this.#onFirstRequest = resolve;
    });
    this.#trackFrames();
    session.on('Fetch.requestPaused', (request) => this.#onRequestPaused(request));
    session.on('Page.windowOpen', ({ url }) => window.openWindow.emit(url));
    session.on('Page.javascriptDialogOpening', ({ type }) => type === 'beforeunload' && this.#onBeforeUnload());
    session.on('Runtime.exceptionThrown', ({ exceptionDetails }) =>
      window.scriptError.emit(describeException(exceptionDetails)),
    );
    session.on('Inspector.targetCrashed', () => {
      this.#hasCrashed = true;
      window.pageFailure.emit('crashed');
    });
    this.#relay = new PageRelay(desktop, window, session, (frameId) => ({
      window,
      url: this.#urlsByFrame.get(frameId) ?? '',
      topFrame: frameId === topFrameId,
    }));
    this.controls = new PageControls(desktop, window, session);
    this.#watchdog = new Watchdog(session, () => window.pageFailure.emit('unresponsive'));
    session.notify('Inspector.enable');
    session.notify('Page.enable');
    session.notify('Page.setLifecycleEventsEnabled', { enabled: true });
    session.notify('Fetch.enable', {
      patterns: [
        { urlPattern: '*', resourceType: 'Document' },
        { urlPattern: 'http*', resourceType: 'Document', requestStage: 'Response' },
      ],
    });
  }

  /** Resolves when the page has loaded completely, or when a later load has superseded this one. */
  async load(url: string) {
    const { href } = new URL(url);
    await this.#navigate(href, async () => {
      const navigation = this.session.send('Page.navigate', { url: href });
      // The blank page has been paused until now, so that the first page doesn't wait for it.
      this.session.notify('Runtime.runIfWaitingForDebugger');
      const { errorText, loaderId } = await navigation;
      if (errorText) throw new Error(`${errorText}: ${url}`);
      // Without a loader id, only the URL's fragment has changed.
      return loaderId !== undefined && loaderId !== this.#finishedLoader;
    });
  }

  async reload() {
    const url = this.#urlsByFrame.get(this.topFrameId);
    if (!url) return;
    await this.#navigate(url, async () => {
      await this.session.send('Page.reload');
      return true;
    });
  }

  send(message: string, values: unknown[]) {
    this.#firstRequest.then(() => this.#relay.deliver(message, values));
  }

  /** Resolves once every signal sent so far has arrived: the page's events and its replies share one ordered pipe. */
  async flush() {
    if (!this.#hasCrashed) await this.session.ping();
  }

  /** Runs an editing command, such as "Paste", in the focused field. */
  edit(command: string) {
    this.session.notify('Input.dispatchKeyEvent', { type: 'rawKeyDown', commands: [command] });
  }

  #trackFrames() {
    const { session } = this;
    session.on('Page.frameNavigated', ({ frame }) => {
      // For Chromium's error page, record the URL that failed to load.
      this.#urlsByFrame.set(frame.id, frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? ''));
      if (frame.id === this.topFrameId) this.#currentLoader = frame.loaderId;
    });
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => this.#urlsByFrame.set(frameId, url));
    session.on('Page.frameDetached', ({ frameId }) => this.#urlsByFrame.delete(frameId));
    session.on('Page.lifecycleEvent', ({ frameId, loaderId, name }) => {
      if (loaderId !== this.#currentLoader || this.#urlsByFrame.get(frameId)?.endsWith(BLANK)) return;
      if (name === 'DOMContentLoaded') {
        // Chromium honours "beforeunload" only after a user gesture.
        session.notify('Runtime.evaluate', { expression: '0', userGesture: true });
        this.window.showWhenReady();
      } else if (name === 'load') {
        this.#finishedLoader = loaderId;
        this.#onLoadFinished();
      }
    });
    session.closed.then(() => this.#onLoadFinished());
  }

  /** `start` begins the navigation and resolves to whether there is a new document to wait for. */
  async #navigate(url: string, start: () => Promise<boolean>) {
    const load = ++this.#loadCount;
    const isLatest = () => load === this.#loadCount && !this.window.isClosed;
    this.#onLoadFinished();
    // A page that is still loading would delay the new one.
    if (load > 1) this.session.notify('Page.stopLoading');
    // An infinite loop in the page would block all further commands.
    if (this.#watchdog.isWaiting) this.session.notify('Runtime.terminateExecution');
    try {
      // A crashed page answers commands again only once the next request is under way.
      if (!this.#hasCrashed) await this.#relay.prepare(url, isLatest);
      if (!isLatest()) return;
      this.#expectedUrl = url;
      if ((await start()) && isLatest()) await new Promise<void>((resolve) => (this.#onLoadFinished = resolve));
    } catch (error) {
      if (isLatest()) throw error;
    } finally {
      if (isLatest()) this.#expectedUrl = undefined;
    }
  }

  /**
   * Each document pauses here before its request and, on the web, again before its response is shown. Awaiting a new
   * command to the page would deadlock, as it answers only after the navigation. Commands sent now still take effect
   * before the new document's own scripts.
   */
  async #onRequestPaused(paused: PausedRequest) {
    const { requestId, frameId, responseErrorReason, responseStatusCode } = paused;
    const isTopFrame = frameId === this.topFrameId;
    const isResponse = responseErrorReason !== undefined || responseStatusCode !== undefined;
    if (isTopFrame && !(isResponse ? this.#allowsResponse(paused) : await this.#allowsRequest(paused))) {
      // Unlike other failures, an aborted navigation leaves the current document in place.
      this.session.notify('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      return;
    }
    this.session.notify('Fetch.continueRequest', { requestId });
    if (isTopFrame) this.#onFirstRequest();
  }

  async #allowsRequest({ request, redirectedRequestId }: PausedRequest): Promise<boolean> {
    const url = request.url + (request.urlFragment ?? '');
    const load = this.#loadCount;
    const isLatest = () => load === this.#loadCount;
    if (redirectedRequestId !== undefined) {
      this.window.redirect.emit(url);
    } else if (url === this.#expectedUrl) {
      this.#expectedUrl = undefined;
      if (!this.#hasCrashed) {
        // That command was sent before the navigation, so its reply does arrive.
        await this.#relay.scriptAdded;
        return isLatest();
      }
    } else if (isCancelled(this.window.navigate, url)) {
      return false;
    }
    this.#hasCrashed = false;
    // A listener may have started another load.
    if (isLatest()) await this.#relay.prepare(url, isLatest);
    return isLatest();
  }

  #allowsResponse({ request, responseErrorReason, responseStatusCode = 0 }: PausedRequest): boolean {
    if (!responseErrorReason && responseStatusCode < 400) return true;
    return !isCancelled(this.window.loadFailure, request.url, responseErrorReason ?? `Status ${responseStatusCode}`);
  }

  /** Answers the "beforeunload" dialog, which Chromium opens before it closes the window or leaves the page. */
  async #onBeforeUnload() {
    const wasMinimized = this.window.state === 'minimized';
    const stay = !this.window.isClosed && this.#expectedUrl === undefined && isCancelled(this.window.closing);
    // Chromium dims the page under the dialog. It stays dimmed if the dialog closes while the window is minimised.
    if (stay && wasMinimized) await this.#waitUntilNotMinimized().catch(() => {});
    this.session.notify('Page.handleJavaScriptDialog', { accept: !stay });
  }

  async #waitUntilNotMinimized() {
    for (const deadline = performance.now() + HIDE_TIMEOUT_MS; performance.now() < deadline; await delay(10)) {
      const { bounds } = await this.session.send('Browser.getWindowForTarget');
      if (bounds.windowState !== 'minimized') return;
    }
  }
}
