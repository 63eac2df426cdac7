import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Sender } from '../DesktopPlatform.ts';
import { errorReply, pack, unpack } from '../values.ts';
import type { ChromiumDesktop } from './ChromiumDesktop.ts';
import type { ChromiumWindow } from './ChromiumWindow.ts';
import type { Session } from './Commands.ts';
import { type ScriptContext, scriptCall, watchWorld } from './ScriptContexts.ts';
import { RELAY_BINDING, type RelayScript, type RelaySettings, type RelaySignal, SCRIPT } from './signals.ts';

/** Runs `page/relay.ts` and the window's bridge in the page's own world, and carries their messages and calls. */
export class PageRelay {
  /** Resolves when Chromium has confirmed the most recently registered script. */
  scriptAdded: Promise<unknown> = Promise.resolve();
  readonly #bridge: string;
  /** The scripts registered for the next document. There is more than one only while loads overlap. */
  readonly #scriptIds = new Set<string>();

  constructor(
    private readonly desktop: ChromiumDesktop,
    private readonly window: ChromiumWindow,
    private readonly session: Session,
    senderOf: (frameId: string) => Sender,
  ) {
    const { bridge } = window.options;
    this.#bridge = bridge ? readFileSync(resolve(desktop.programFolder, bridge), 'utf8') : '';
    watchWorld<RelayScript>(session, {
      name: '',
      binding: RELAY_BINDING,
      onSignal: (payload, context) => this.#onSignal(payload, senderOf(context.frameId), context),
    });
  }

  /** Registers the bridge for the next document, with fresh answers, unless that load has been superseded meanwhile. */
  async prepare(url: string, isWanted: () => boolean): Promise<void> {
    const { desktop, window, session } = this;
    const settings: RelaySettings = { os: desktop.os, answers: {} };
    for (const message of window.options.questions ?? []) {
      settings.answers[message] = pack([await desktop.answerTo(message, { window, url, topFrame: true })]);
    }
    if (!isWanted()) return;
    for (const identifier of this.#scriptIds) {
      session.send('Page.removeScriptToEvaluateOnNewDocument', { identifier }).then(
        () => this.#scriptIds.delete(identifier),
        () => {},
      );
    }
    const source = `(() => {
      if (globalThis.${SCRIPT}) return;
      ${desktop.pageScript}
      const platform = lumariPage.connectRelay(${JSON.stringify(settings)});
      if (platform) { ${this.#bridge} }
    })()`;
    this.scriptAdded = session.send('Page.addScriptToEvaluateOnNewDocument', { source }).then(
      ({ identifier }) => this.#scriptIds.add(identifier),
      () => {},
    );
  }

  /** Sends a one-way message. During a navigation Chromium holds it back for the new document. */
  deliver(message: string, values: unknown[]): void {
    this.session.notify('Runtime.evaluate', { expression: scriptCall('deliver', [message, pack(values)]) });
  }

  #onSignal(payload: string, from: Sender, context: ScriptContext<RelayScript>): void {
    const signal = parseSignal(payload);
    if (!signal || this.window.isClosed) return;
    const { name, args, callId } = signal;
    if (callId === undefined) {
      this.desktop.dispatch(name, from, args);
      return;
    }
    this.desktop.calls
      .run(name, from, args)
      .then((reply) => context.invoke('reply', callId, reply))
      // The result may be too large for the pipe.
      .catch((error) => context.notify('reply', callId, errorReply(error)));
  }
}

/** The page can replace `JSON.stringify` in its own world, so a payload may be anything. */
function parseSignal(payload: string): { name: string; args: unknown[]; callId?: number } | undefined {
  try {
    const { name, args, callId }: RelaySignal = JSON.parse(payload);
    const isValid = typeof name === 'string' && (callId === undefined || Number.isInteger(callId));
    return isValid ? { name, args: unpack(args), callId } : undefined;
  } catch {
    return undefined;
  }
}
