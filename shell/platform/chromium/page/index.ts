import type { PageBridge } from '../../PageBridge.ts';
import { type CallReply, pack, readReply, unpack } from '../../values.ts';
import { BINDING, type PageScript, type PageSettings, type PageSignal, SCRIPT } from '../signals.ts';
import { listenForKeys } from './keys.ts';
import { listenForRightClicks, showMenu } from './textMenu.ts';

type Listener = (...values: unknown[]) => void;

/**
 * Runs first in every document of a window and makes it a window of the program: keys, menus, focus, close control.
 * Gives the page's bridge its `platform`; frames inside the page get none.
 */
export function connect(settings: PageSettings): PageBridge | undefined {
  const globals = globalThis as unknown as Record<string, unknown>;
  const post = globals[BINDING] as (text: string) => void;
  delete globals[BINDING];
  const signal = (...signal: PageSignal) => post(JSON.stringify(signal));
  const script: PageScript = {
    deliver: () => {},
    reply: () => {},
    setKeys: (keys) => Object.assign(settings.keys, keys),
    keepOpen: () => Object.assign(settings, { keepOpen: true }),
    showMenu: (items, x, y) => showMenu(items, x, y, signal),
  };
  Object.defineProperty(globals, SCRIPT, { value: script });

  listenForKeys(settings.os, settings.keys, signal);
  listenForRightClicks(signal);
  keepDroppedFilesOut();
  listenForNewTabs(signal);
  if (window !== top) return undefined;
  reportFocusAndSight(signal);
  guardLeaving(settings, signal);
  return openBridge(settings, script, signal);
}

function openBridge(
  { os, answers }: PageSettings,
  script: PageScript,
  signal: (...signal: PageSignal) => void,
): PageBridge {
  const listeners = new Map<string, Listener[]>();
  const waiting = new Map<string, unknown[][]>();
  script.deliver = (message, values) => {
    const heard = listeners.get(message);
    if (heard) for (const listener of heard) listener(...unpack(values));
    else waiting.set(message, [...(waiting.get(message) ?? []), unpack(values)]);
  };
  const pendingCalls = new Map<number, (reply: CallReply) => void>();
  let lastCallId = 0;
  script.reply = (id, reply) => {
    pendingCalls.get(id)?.(reply);
    pendingCalls.delete(id);
  };
  return {
    os,
    frameless: false,
    ask(message) {
      if (!Object.hasOwn(answers, message)) throw new Error(`"${message}" is not among this window's questions.`);
      return unpack(answers[message])[0];
    },
    tell: (message, ...values) => signal('message', message, pack(values)),
    async call(name, ...args) {
      const id = ++lastCallId;
      signal('call', id, name, pack(args));
      return readReply(await new Promise((resolve) => pendingCalls.set(id, resolve)));
    },
    on(message, listener) {
      listeners.set(message, [...(listeners.get(message) ?? []), listener]);
      for (const values of waiting.get(message) ?? []) listener(...values);
      waiting.delete(message);
    },
    publish: (name, value) => Object.defineProperty(globalThis, name, { value: frozen(value), enumerable: true }),
    window: {
      minimize: () => signal('window', 'minimize'),
      toggleMaximize: () => signal('window', 'toggleMaximize'),
      hide: () => signal('window', 'hide'),
      close: () => signal('window', 'close'),
    },
  };
}

/** Plain data and functions only, so there are no circles to run in. */
function frozen<T>(value: T): T {
  if (typeof value === 'object' && value !== null) Object.values(Object.freeze(value)).forEach(frozen);
  return value;
}

/** The page's window has no tabs: when it is out of sight, it is minimised or hidden. */
function reportFocusAndSight(signal: (...signal: PageSignal) => void) {
  const reportFocus = () => signal('focus', document.hasFocus());
  addEventListener('focus', reportFocus);
  addEventListener('blur', reportFocus);
  document.addEventListener('visibilitychange', () => signal('sight', document.visibilityState === 'visible'));
  reportFocus();
}

/** A file that misses its place in the page would otherwise replace the page. */
function keepDroppedFilesOut() {
  const ignore = (event: DragEvent) => {
    const field = event.composedPath()[0];
    const taken = event.defaultPrevented || (field instanceof HTMLInputElement && field.type === 'file');
    if (!taken && event.dataTransfer?.types.includes('Files')) event.preventDefault();
  };
  addEventListener('dragover', ignore);
  addEventListener('drop', ignore);
}

/** Chromium opens a tab for these clicks on a link without a word to the main process, which has no place for one. */
function listenForNewTabs(signal: (...signal: PageSignal) => void) {
  const open = (event: MouseEvent) => {
    const isForTab = event.button === 1 || (event.button === 0 && (event.ctrlKey || event.metaKey || event.shiftKey));
    const link = event.composedPath().find((target) => target instanceof HTMLAnchorElement);
    if (!isForTab || !link?.href || event.defaultPrevented) return;
    event.preventDefault();
    signal('open', link.href);
  };
  addEventListener('click', open);
  addEventListener('auxclick', open);
}

/**
 * The main process hears of each address before a document comes from there. Chromium asks it itself where there is
 * something to fetch; "mailto:", "blob:" or "about:" are caught here.
 */
function guardLeaving(settings: PageSettings, signal: (...signal: PageSignal) => void) {
  let navigating = false;
  const fetched = /^(https?|file):/;
  navigation.addEventListener('navigate', (event) => {
    const { url, sameDocument } = event.destination;
    if (event.downloadRequest !== null) return;
    if (!fetched.test(url)) {
      event.preventDefault();
      signal('leave', url);
    } else if (!sameDocument) {
      navigating = true;
      setTimeout(() => (navigating = false));
    }
  });
  addEventListener('beforeunload', (event) => {
    if (settings.keepOpen && !navigating) event.preventDefault();
  });
}
