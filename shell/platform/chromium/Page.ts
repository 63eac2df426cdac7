import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Protocol } from 'devtools-protocol';
import type { MenuItem, TextPlace } from '../DesktopPlatform.ts';
import { isCancelled } from '../Listeners.ts';
import { errorReply, pack, unpack } from '../values.ts';
import { BLANK } from './Browser.ts';
import type { ChromiumDesktop } from './ChromiumDesktop.ts';
import type { ChromiumWindow } from './ChromiumWindow.ts';
import type { Session } from './Commands.ts';
import { describeException } from './describeException.ts';
import { BINDING, type PageScript, type PageSettings, type PageSignal, SCRIPT } from './signals.ts';

/** Milliseconds between two looks at a page that may hang. */
const PATIENCE = 8000;

/** Where a script runs; without an id, in the document itself. */
interface Context {
  session: Session;
  id?: number;
  /** Unlike `id`, this is never reused by a later document in another process. */
  uniqueId?: string;
}

/** What a window shows: guards where it goes, gives each document its first script, and hears what that script says. */
export class Page {
  /** The address of each frame, and the frame of each script context, as the browser tells them. */
  readonly #addresses = new Map<string, string>();
  readonly #contexts = new Map<number, { frameId: string; uniqueId: string }>();
  /** What runs first in the next document. More than one only while a load overtakes another. */
  readonly #scripts = new Set<string>();
  #scriptIsKept: Promise<unknown> = Promise.resolve();
  readonly #bridge: string;
  /** Asked for by the shell, and not yet seen on its way. */
  #expected?: string;
  #crashed = false;
  /** Asked whether it still runs, it has not answered yet. */
  #silent = false;
  #loads = 0;
  /** The blank page before the first one has no script that could be called. */
  readonly #started: Promise<void>;
  #start = () => {};
  /** The document that is there, the last one that was there with everything in it, and who waits for the next. */
  #document?: string;
  #finished?: string;
  #onFinish = () => {};
  #menu: MenuItem[] = [];

  constructor(
    private readonly desktop: ChromiumDesktop,
    private readonly window: ChromiumWindow,
    private readonly session: Session,
    /** Also the name of the page's top frame. */
    private readonly targetId: string,
  ) {
    const { bridge } = window.options;
    this.#bridge = bridge ? readFileSync(resolve(desktop.programFolder, bridge), 'utf8') : '';
    this.#started = new Promise((start) => {
      this.#start = start;
    });
    session.on('Fetch.requestPaused', (request) => this.#decide(request));
    session.on('Page.frameNavigated', ({ frame }) => {
      // Chromium's error page counts as the URL that failed, such as the blank one.
      this.#addresses.set(frame.id, frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? ''));
      if (frame.id === targetId) this.#document = frame.loaderId;
    });
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => this.#addresses.set(frameId, url));
    session.on('Page.frameDetached', ({ frameId }) => this.#addresses.delete(frameId));
    session.on('Page.lifecycleEvent', ({ frameId, loaderId, name }) => {
      if (loaderId !== this.#document || this.#addresses.get(frameId)?.endsWith(BLANK)) return;
      if (name === 'DOMContentLoaded') {
        // Only a page that somebody has touched may ask to stay open.
        session.tell('Runtime.evaluate', { expression: '0', userGesture: true });
        window.appear();
      }
      if (name === 'load') this.#finish(loaderId);
    });
    session.closed.then(() => this.#finish());
    session.on('Page.windowOpen', ({ url }) => window.openWindow.tell(url));
    session.on('Page.javascriptDialogOpening', ({ type }) => type === 'beforeunload' && this.#decideLeaving());
    session.on('Inspector.targetCrashed', () => {
      this.#crashed = true;
      window.trouble.tell('crashed');
    });
    session.on('Runtime.executionContextCreated', ({ context }) =>
      this.#contexts.set(context.id, { frameId: context.auxData.frameId, uniqueId: context.uniqueId }),
    );
    session.on('Runtime.executionContextDestroyed', ({ executionContextId }) =>
      this.#contexts.delete(executionContextId),
    );
    session.on('Runtime.exceptionThrown', ({ exceptionDetails }) =>
      window.scriptError.tell(describeException(exceptionDetails)),
    );
    session.on('Runtime.executionContextsCleared', () => this.#contexts.clear());
    this.#listen(session);
    this.#watch();
    session.tell('Inspector.enable');
    session.tell('Page.enable');
    session.tell('Page.setLifecycleEventsEnabled', { enabled: true });
    session.tell('Fetch.enable', { patterns: [{ urlPattern: '*', resourceType: 'Document' }] });
  }

  /** Hears the script in a page, or in a frame of another site: those run in processes of their own. */
  #listen(session: Session) {
    session.on('Runtime.bindingCalled', ({ payload, executionContextId }) =>
      this.#hear(JSON.parse(payload), { session, id: executionContextId }),
    );
    session.on('Target.attachedToTarget', ({ sessionId }) => {
      const frame = session.frame(sessionId);
      this.#listen(frame);
      frame.tell('Page.enable');
      frame.tell('Page.addScriptToEvaluateOnNewDocument', { source: this.#firstScript({}, '') });
      frame.tell('Runtime.runIfWaitingForDebugger');
    });
    session.tell('Runtime.enable');
    session.tell('Runtime.addBinding', { name: BINDING });
    session.tell('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'iframe' }],
    });
  }

  /** Is done when the page is there with everything in it, or when a later load has taken its place. */
  async load(address: string) {
    const { href } = new URL(address);
    await this.#go(href, async () => {
      const going = this.session.send('Page.navigate', { url: href });
      // The blank page has been held back until now, so that the first page doesn't wait for it.
      this.session.tell('Runtime.runIfWaitingForDebugger');
      const { errorText, loaderId } = await going;
      if (errorText) throw new Error(`${errorText}: ${address}`);
      // Without a new document the page has only moved to another fragment.
      return loaderId !== undefined && loaderId !== this.#finished;
    });
  }

  async reload() {
    const address = this.#addresses.get(this.targetId);
    if (!address) return;
    await this.#go(address, async () => {
      await this.session.send('Page.reload');
      return true;
    });
  }

  /** `start` tells whether there is a document to wait for. */
  async #go(address: string, start: () => Promise<boolean>) {
    const load = ++this.#loads;
    const isLast = () => load === this.#loads && !this.window.isClosed;
    this.#onFinish();
    // A page that is still on its way would hold this one up.
    if (load > 1) this.session.tell('Page.stopLoading');
    // A script that doesn't end would keep the page from hearing anything else.
    if (this.#silent) this.session.tell('Runtime.terminateExecution');
    try {
      // A page that has crashed answers again only once another one is on its way.
      if (!this.#crashed) await this.#setFirstScript(address, isLast);
      if (!isLast()) return;
      this.#expected = address;
      if ((await start()) && isLast()) await new Promise<void>((done) => (this.#onFinish = done));
    } catch (error) {
      if (isLast()) throw error;
    } finally {
      if (isLast()) this.#expected = undefined;
    }
  }

  #finish(loaderId?: string) {
    this.#finished = loaderId;
    this.#onFinish();
  }

  /** Calls the script in the page; a page that is on its way hears it once it is there. */
  call<Name extends keyof PageScript>(name: Name, ...values: Parameters<PageScript[Name]>) {
    this.#started.then(() => this.#callIn({ session: this.session }, name, ...values));
  }

  /** Resolves once every signal sent so far has arrived: the page's events and its replies share one ordered pipe. */
  async flush() {
    if (!this.#crashed) await this.session.send('Runtime.evaluate', { expression: '0' }).catch(() => {});
  }

  edit(command: string) {
    this.session.tell('Input.dispatchKeyEvent', { type: 'rawKeyDown', commands: [command] });
  }

  #callIn<Name extends keyof PageScript>(context: Context, name: Name, ...values: Parameters<PageScript[Name]>) {
    this.#evaluate(context, name, ...values).catch(() => {});
  }

  #evaluate<Name extends keyof PageScript>(
    { session, id, uniqueId }: Context,
    name: Name,
    ...values: Parameters<PageScript[Name]>
  ) {
    const expression = `${SCRIPT}.${name}(${values.map((value) => JSON.stringify(value)).join()})`;
    return session.send(
      'Runtime.evaluate',
      uniqueId ? { expression, uniqueContextId: uniqueId } : { expression, contextId: id },
    );
  }

  /**
   * Each document waits here before it starts. Nothing that asks the page may be awaited meanwhile: it answers only
   * once it has moved on. Commands sent now take effect before the new document's own scripts.
   */
  async #decide({ requestId, request, frameId, redirectedRequestId }: Protocol.Fetch.RequestPausedEvent) {
    if (frameId === this.targetId && !(await this.#lets(request, redirectedRequestId !== undefined))) {
      this.session.tell('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      return;
    }
    this.session.tell('Fetch.continueRequest', { requestId });
    if (frameId === this.targetId) this.#start();
  }

  async #lets({ url, urlFragment = '' }: Protocol.Network.Request, redirected: boolean): Promise<boolean> {
    const address = url + urlFragment;
    const load = this.#loads;
    const isLast = () => load === this.#loads;
    if (redirected) {
      this.window.redirect.tell(address);
    } else if (address === this.#expected) {
      this.#expected = undefined;
      if (!this.#crashed) {
        // Asked for before the document was, so the answer comes even now.
        await this.#scriptIsKept;
        return isLast();
      }
    } else if (isCancelled(this.window.navigate, address)) {
      return false;
    }
    this.#crashed = false;
    // Whoever was told may have sent the window elsewhere.
    if (isLast()) await this.#setFirstScript(address, isLast);
    return isLast();
  }

  /** Puts the answers to the window's questions, and its bridge, into the document that comes next. */
  async #setFirstScript(address: string, isWanted: () => boolean) {
    const { desktop, window, session } = this;
    const answers: PageSettings['answers'] = {};
    for (const message of window.options.questions ?? []) {
      answers[message] = pack([await desktop.answerTo(message, { window, address, topFrame: true })]);
    }
    if (!isWanted()) return;
    const source = this.#firstScript(answers, this.#bridge);
    for (const identifier of this.#scripts) {
      const removed = session.send('Page.removeScriptToEvaluateOnNewDocument', { identifier });
      removed.then(
        () => this.#scripts.delete(identifier),
        () => {},
      );
    }
    this.#scriptIsKept = session.send('Page.addScriptToEvaluateOnNewDocument', { source }).then(
      ({ identifier }) => this.#scripts.add(identifier),
      () => {},
    );
  }

  #firstScript(answers: PageSettings['answers'], bridge: string): string {
    const { desktop, window } = this;
    const settings: PageSettings = { os: desktop.os, keys: desktop.menuKeys, keepOpen: window.closing.any, answers };
    return `(() => {
      if (globalThis.${SCRIPT} || location.pathname.endsWith('${BLANK}')) return;
      ${desktop.pageScript}
      const platform = lumariPage.connect(${JSON.stringify(settings)});
      if (platform) { ${bridge} }
    })()`;
  }

  /** Chromium asks this before it closes or leaves a page that wants to stay. */
  #decideLeaving() {
    const stay = !this.window.isClosed && this.#expected === undefined && isCancelled(this.window.closing);
    this.session.tell('Page.handleJavaScriptDialog', { accept: !stay });
  }

  #hear(signal: PageSignal, context: Context) {
    const { desktop, window } = this;
    if (window.isClosed) return;
    const known = context.session === this.session ? this.#contexts.get(context.id ?? 0) : undefined;
    const frame = known?.frameId ?? '';
    const from = { window, address: this.#addresses.get(frame) ?? '', topFrame: frame === this.targetId };
    switch (signal[0]) {
      case 'message':
        return desktop.take(signal[1], from, unpack(signal[2]));
      case 'call': {
        const [, id, name, args] = signal;
        const caller = { ...context, uniqueId: known?.uniqueId };
        return void desktop.calls
          .run(name, from, args)
          .then((reply) => this.#evaluate(caller, 'reply', id, reply))
          // The result may be too large for the pipe.
          .catch((error) => this.#callIn(caller, 'reply', id, errorReply(error)));
      }
      case 'keys':
        return desktop.press(signal[1], window);
      case 'menu':
        return this.#showMenu(signal[1], signal[2], signal[3], context);
      case 'choice':
        return window.choose(this.#menu[signal[1]]);
      case 'focus':
        return desktop.setFocus(window, signal[1]);
      case 'sight':
        return window.seen(signal[1]);
      case 'leave':
        return void isCancelled(window.navigate, signal[1]);
      case 'open':
        return window.openWindow.tell(signal[1]);
      case 'window':
        return window.operate(signal[1]);
    }
  }

  #showMenu(place: TextPlace, x: number, y: number, context: Context) {
    this.#menu = this.window.textMenu(place);
    const items = this.#menu.map(({ label, role, enabled = true, separator = false }) => ({
      label: label ?? role ?? '',
      enabled,
      separator,
    }));
    if (items.length > 0) this.#callIn(context, 'showMenu', items, x, y);
  }

  /** Chromium doesn't speak of pages that hang as long as somebody commands it, so the page is asked now and then. */
  #watch() {
    let waiting = false;
    this.session.on('Page.javascriptDialogOpening', () => (waiting = true));
    this.session.on('Page.javascriptDialogClosed', () => (waiting = false));
    const look = setInterval(() => {
      if (this.#silent && !waiting) this.window.trouble.tell('unresponsive');
      if (this.#silent) return;
      this.#silent = true;
      const answer = this.session.send('Runtime.evaluate', { expression: '0' });
      answer.then(
        () => (this.#silent = false),
        () => clearInterval(look),
      );
    }, PATIENCE).unref();
  }
}
