import { isCancelled } from '../Listeners.ts';
import type { ChromiumDesktop } from './ChromiumDesktop.ts';
import type { ChromiumWindow } from './ChromiumWindow.ts';
import type { Session } from './Commands.ts';
import { type ScriptContext, watchWorld } from './ScriptContexts.ts';
import {
  CONTROLS_BINDING,
  type ControlSettings,
  type ControlSignal,
  type ControlsScript,
  ISOLATED_WORLD,
} from './signals.ts';
import { TextMenu } from './TextMenu.ts';

type Context = ScriptContext<ControlsScript>;

/** Runs `page/controls.ts` in the isolated world of all of a window's frames, and acts on its signals. */
export class PageControls {
  /** The contexts of the page's own process, and of each cross-site frame's. */
  readonly #contextsBySession = new Map<Session, Map<number, Context>>();
  readonly #textMenu: TextMenu;

  constructor(
    private readonly desktop: ChromiumDesktop,
    private readonly window: ChromiumWindow,
    session: Session,
  ) {
    this.#textMenu = new TextMenu(window);
    this.#install(session);
  }

  /** Sends the current menu keys and close behaviour to every frame. */
  update(): void {
    for (const contexts of this.#contextsBySession.values()) {
      for (const context of contexts.values()) context.notify('configure', this.#settings);
    }
  }

  get #settings(): ControlSettings {
    return { os: this.desktop.os, keys: this.desktop.menuKeys, keepOpen: this.window.closing.hasListeners };
  }

  #install(session: Session): void {
    const contexts = watchWorld<ControlsScript>(session, {
      name: ISOLATED_WORLD,
      binding: CONTROLS_BINDING,
      // The settings in the script's source may be out of date by now.
      onCreated: (context) => context.notify('configure', this.#settings),
      onSignal: (payload, context) => this.#onSignal(JSON.parse(payload), context),
    });
    this.#contextsBySession.set(session, contexts);
    session.closed.then(() => this.#contextsBySession.delete(session));
    session.notify('Page.enable');
    session.notify('Page.addScriptToEvaluateOnNewDocument', {
      source: `${this.desktop.pageScript}; lumariPage.installControls(${JSON.stringify(this.#settings)});`,
      worldName: ISOLATED_WORLD,
    });

    // A cross-site frame runs in a process of its own, and so has its own session.
    session.on('Target.attachedToTarget', ({ sessionId }) => {
      const frame = session.frame(sessionId);
      this.#install(frame);
      frame.notify('Runtime.runIfWaitingForDebugger');
    });
    session.notify('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'iframe' }],
    });
  }

  #onSignal(signal: ControlSignal, context: Context): void {
    const { desktop, window } = this;
    if (window.isClosed) return;
    switch (signal[0]) {
      case 'keys':
        desktop.press(signal[1], window);
        break;
      case 'menu':
        this.#textMenu.show(context, signal[1], signal[2], signal[3]);
        break;
      case 'choice':
        this.#textMenu.choose(context, signal[1]);
        break;
      case 'open':
        window.openWindow.emit(signal[1]);
        break;
      case 'focus':
        desktop.setFocus(window, signal[1]);
        break;
      case 'visibility':
        window.setVisible(signal[1]);
        break;
      case 'leave':
        isCancelled(window.navigate, signal[1]);
    }
  }
}
