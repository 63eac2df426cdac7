import { CONTROLS_BINDING, type ControlSettings, type ControlsScript, SCRIPT, type SendSignal } from '../signals.ts';
import { listenForKeys } from './keys.ts';
import { listenForRightClicks, showMenu } from './textMenu.ts';
import { trusted } from './trusted.ts';

/** Runs in the isolated world of every frame, and installs the application's keyboard shortcuts and context menu. */
export function installControls(settings: ControlSettings): void {
  const signal: SendSignal = (...signal) => Reflect.get(globalThis, CONTROLS_BINDING)(JSON.stringify(signal));
  const script: ControlsScript = {
    configure: (changed) => Object.assign(settings, changed),
    showMenu: (items, x, y) => showMenu(items, x, y, signal),
  };
  Object.defineProperty(globalThis, SCRIPT, { value: script });

  listenForKeys(settings, signal);
  listenForRightClicks(signal);
  listenForNewTabs(signal);
  ignoreDroppedFiles();
  if (window !== top) return;
  reportFocusAndVisibility(signal);
  guardLeaving(settings, signal);
}

/** The window has no tabs, so an invisible page means a minimised or hidden window. */
function reportFocusAndVisibility(signal: SendSignal) {
  const reportFocus = () => signal('focus', document.hasFocus());
  addEventListener('focus', reportFocus);
  addEventListener('blur', reportFocus);
  document.addEventListener('visibilitychange', () => signal('visibility', document.visibilityState === 'visible'));
  reportFocus();
}

/** A file dropped outside a drop target would otherwise replace the page. */
function ignoreDroppedFiles() {
  const ignore = (event: DragEvent) => {
    const field = event.composedPath()[0];
    const isHandled = event.defaultPrevented || (field instanceof HTMLInputElement && field.type === 'file');
    if (!isHandled && event.dataTransfer?.types.includes('Files')) event.preventDefault();
  };
  addEventListener('dragover', ignore);
  addEventListener('drop', ignore);
}

/**
 * Reports middle clicks and modified clicks on links, for which Chromium would open a tab without telling the main
 * process.
 */
function listenForNewTabs(signal: SendSignal) {
  const open = (event: MouseEvent) => {
    const isForTab = event.button === 1 || (event.button === 0 && (event.ctrlKey || event.metaKey || event.shiftKey));
    const link = event.composedPath().find((target) => target instanceof HTMLAnchorElement);
    if (!isForTab || !link?.href || event.defaultPrevented) return;
    event.preventDefault();
    if (event.isTrusted) signal('open', link.href);
  };
  addEventListener('click', open);
  addEventListener('auxclick', open);
}

/**
 * Reports the navigations that the main process can't intercept because they fetch nothing ("mailto:", "blob:",
 * "about:"), and makes Chromium ask before it closes the window.
 */
function guardLeaving(settings: ControlSettings, signal: SendSignal) {
  let isNavigating = false;
  const onNavigate = (event: NavigateEvent) => {
    const { url, sameDocument } = event.destination;
    if (event.downloadRequest !== null) return;
    if (!/^(https?|file):/.test(url)) {
      event.preventDefault();
      signal('leave', url);
    } else if (!sameDocument) {
      isNavigating = true;
      setTimeout(() => (isNavigating = false));
    }
  };
  navigation.addEventListener('navigate', trusted(onNavigate));
  addEventListener('beforeunload', (event) => {
    if (settings.keepOpen && !isNavigating) event.preventDefault();
  });
}
