import type { PageBridge } from '../../PageBridge.ts';
import type { ControlSettings, SendSignal } from '../signals.ts';

/** Browser shortcuts to suppress: they would open tabs, browser windows or Chromium's own pages. */
const browserKeys = new Set(
  [
    'Ctrl+D Ctrl+E Ctrl+F Ctrl+G Ctrl+H Ctrl+J Ctrl+K Ctrl+L Ctrl+N Ctrl+O Ctrl+P Ctrl+R Ctrl+S Ctrl+T Ctrl+U Ctrl+W',
    'Ctrl+Shift+A Ctrl+Shift+B Ctrl+Shift+C Ctrl+Shift+D Ctrl+Shift+G Ctrl+Shift+I Ctrl+Shift+J Ctrl+Shift+M',
    'Ctrl+Shift+N Ctrl+Shift+O Ctrl+Shift+P Ctrl+Shift+Q Ctrl+Shift+R Ctrl+Shift+T Ctrl+Shift+U Ctrl+Shift+W',
    'Ctrl+0 Ctrl+Plus Ctrl+- Ctrl+F4 Ctrl+F5 Ctrl+Shift+Delete Shift+Escape Shift+F5 Shift+F3 Alt+D Alt+E Alt+F',
    'Alt+Home Alt+Left Alt+Right Alt+Shift+A Alt+Shift+I Alt+Shift+T F1 F3 F5 F6 F7 F10 F11 F12',
  ].flatMap((line) => line.split(' ')),
);

/**
 * Returns the key's name. Digits, and letters on non-Latin layouts, go by the physical key, as in other applications.
 */
function keyName({ key, code }: KeyboardEvent): string {
  if (key === '+' || key === '=' || code === 'NumpadAdd') return 'Plus';
  if (key === '_' || code === 'NumpadSubtract') return '-';
  const physicalKey = /^(?:Key|Digit|Numpad)([A-Z\d])$/.exec(code)?.[1];
  if (physicalKey && (/\d/.test(physicalKey) || !/^[a-z]$/i.test(key))) return physicalKey;
  const name = key.replace(/^Arrow/, '');
  return name[0].toUpperCase() + name.slice(1).toLowerCase();
}

/** Formats the pressed keys like `normalizeKeys`, as in "Ctrl+Shift+I". */
function combination(event: KeyboardEvent): string {
  const key = keyName(event);
  const held = [
    event.ctrlKey && 'Ctrl',
    event.altKey && 'Alt',
    event.shiftKey && key !== 'Plus' && 'Shift',
    event.metaKey && 'Cmd',
  ];
  return [...held.filter(Boolean), key].join('+');
}

/** Whether Chromium would treat the keys as a browser shortcut. In editable content Ctrl+U underlines instead. */
function isForBrowser(pressed: string, { target }: KeyboardEvent, os: PageBridge['os']): boolean {
  if (pressed === 'Ctrl+U' && target instanceof HTMLElement && target.isContentEditable) return false;
  return browserKeys.has(os === 'darwin' ? pressed.replace('Cmd', 'Ctrl') : pressed);
}

/** Forwards the menu's shortcuts to the main process, and suppresses browser shortcuts that are not in the menu. */
export function listenForKeys(settings: ControlSettings, signal: SendSignal) {
  const suppress = (event: KeyboardEvent) => event.preventDefault();
  addEventListener(
    'keydown',
    (event) => {
      removeEventListener('keydown', suppress);
      if (!event.isTrusted || !event.key) return;
      const { os, keys } = settings;
      const pressed = combination(event);
      if (keys.shell.includes(pressed)) {
        event.preventDefault();
        event.stopImmediatePropagation();
        if (!event.repeat) signal('keys', pressed);
      } else if (isForBrowser(pressed, event, os) && !keys.chromium.includes(pressed)) {
        // A listener added now runs after the page's own, which might ignore an event that is already prevented.
        addEventListener('keydown', suppress);
      }
    },
    true,
  );
}
