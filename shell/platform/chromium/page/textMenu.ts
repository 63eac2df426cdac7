/*
 * Handles both ends of the right-click menu in a frame. A right click sends the main process a
 * description of the clicked text and the position, and the rows to draw come back through
 * `showMenu`. The menu then lives until a choice, a key or an outside event closes it, and a
 * choice is reported as the row's index. Nothing is kept between two menus: each `showMenu` call
 * has its own elements, highlight and abort controller.
 */
import type { TextContext } from '../../DesktopPlatform.ts';
import type { PageMenuItem, SendSignal } from '../signals.ts';
import { trusted } from './trusted.ts';

/**
 * `inset: auto` and `margin: 0` undo the browser's centring of popovers, so that `left` and `top`
 * decide the position.
 */
const style = `
:host {
  all: initial; position: fixed; inset: auto; margin: 0; padding: 4px; min-width: 140px; box-sizing: border-box;
  border: 1px solid light-dark(#0002, #fff3); border-radius: 8px; box-shadow: 0 6px 24px #0003;
  background: light-dark(#fff, #2b2b2e); color: light-dark(#1f1f21, #f2f2f3); color-scheme: light dark;
  font: 13px/1 system-ui, sans-serif; user-select: none; cursor: default;
}
[role=menuitem] { padding: 8px 12px; border-radius: 5px; white-space: nowrap; }
[role=menuitem][aria-disabled=true] { opacity: .4; }
.chosen { background: light-dark(#0000000f, #ffffff1f); }
[role=separator] { margin: 4px 8px; height: 1px; background: light-dark(#0002, #fff3); }
`;

/** The input types that have text to cut or paste. */
const textFields = new Set(['text', 'search', 'url', 'tel', 'email', 'password', 'number', 'date', 'time']);

function textContextOf(target: EventTarget | undefined): TextContext {
  const selectedText = String(getSelection() ?? '');
  if (target instanceof HTMLTextAreaElement || (target instanceof HTMLInputElement && textFields.has(target.type))) {
    // A field's selection is read from its own offsets: 1 and 3 in "hello" give "el". Types
    // without a text selection, such as `number`, have null offsets, which give an empty string.
    const { selectionStart, selectionEnd, value, type } = target;
    return {
      editable: !target.readOnly && !target.disabled,
      selectedText: type === 'password' ? '' : value.slice(selectionStart ?? 0, selectionEnd ?? 0),
    };
  }
  return { editable: target instanceof HTMLElement && target.isContentEditable, selectedText };
}

/** Asks the main process for a menu on each right click that the page doesn't handle, and suppresses Chromium's. */
export function listenForRightClicks(signal: SendSignal) {
  const requestMenu = (event: MouseEvent) => {
    if (!event.isTrusted || event.defaultPrevented) return;
    event.preventDefault();
    signal('menu', textContextOf(event.composedPath()[0]), event.clientX, event.clientY);
  };
  addEventListener(
    'contextmenu',
    () => {
      // Re-adding the listener each time makes it run after the page's own listeners.
      removeEventListener('contextmenu', requestMenu);
      addEventListener('contextmenu', requestMenu);
    },
    true,
  );
}

/** Draws a menu over the page without taking the focus or the selection, which the chosen item acts on. */
export function showMenu(items: PageMenuItem[], x: number, y: number, signal: SendSignal) {
  const host = document.createElement('div');
  const root = host.attachShadow({ mode: 'closed' });
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(style);
  root.adoptedStyleSheets = [sheet];
  root.append(
    ...items.map(({ label, enabled, separator }) => {
      const row = document.createElement('div');
      row.role = separator ? 'separator' : 'menuitem';
      row.ariaDisabled = String(!enabled);
      row.textContent = label;
      return row;
    }),
  );
  // The style sheet is adopted and adds no element, so a row's index here equals its item's index.
  const rows = [...root.children] as HTMLElement[];
  const choosable = rows.filter((_, index) => items[index].enabled && !items[index].separator);
  let chosen: HTMLElement | undefined;
  const highlight = (row: HTMLElement | undefined) => {
    chosen?.classList.remove('chosen');
    chosen = row;
    chosen?.classList.add('chosen');
  };
  // The remainder wraps at both ends. With three choosable rows, a step down from the last gives 3
  // % 3 = 0, and a step up from the first gives -1, which `at` reads as the last. Without
  // choosable rows the result is undefined and nothing is highlighted.
  const step = (by: number) =>
    highlight(choosable.at((choosable.indexOf(chosen as HTMLElement) + by) % choosable.length));
  const controller = new AbortController();
  const close = () => {
    controller.abort();
    host.remove();
  };
  // Closing leaves `chosen` set, so it can still be read afterwards. The index counts separators
  // and disabled rows too. With nothing highlighted, the menu closes without a signal.
  const choose = () => {
    close();
    if (chosen) signal('choice', rows.indexOf(chosen));
  };
  const keys: Record<string, () => void> = {
    Escape: close,
    Tab: close,
    Enter: choose,
    ' ': choose,
    ArrowDown: () => step(1),
    // With nothing chosen, `indexOf` already gives -1, the last row. Another -1 would skip it.
    ArrowUp: () => step(chosen ? -1 : 0),
  };

  const options = { capture: true, signal: controller.signal };
  const isInMenu = (event: Event) => event.composedPath().includes(host);
  // The closed shadow root hides the rows from the event's path, so the row is looked up by
  // position. Over a separator or a disabled row the highlight is cleared.
  host.addEventListener(
    'mousemove',
    trusted((event) => highlight(choosable.find((row) => row === root.elementFromPoint(event.x, event.y)))),
  );
  host.addEventListener('mouseleave', () => highlight(undefined));
  host.addEventListener('mouseup', trusted(choose));
  // Preventing the default inside the menu keeps the page's focus and selection. A press outside
  // closes the menu and still reaches the page.
  addEventListener('mousedown', (event) => (isInMenu(event) ? event.preventDefault() : close()), options);
  addEventListener('contextmenu', (event) => isInMenu(event) && event.preventDefault(), options);
  addEventListener(
    'keydown',
    trusted((event) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      keys[event.key]?.();
    }),
    options,
  );
  // `scroll` and `blur` on inner elements don't bubble, but the capturing listener on the window
  // sees them as well.
  for (const name of ['blur', 'resize', 'scroll', 'wheel', 'pagehide']) addEventListener(name, close, options);

  host.role = 'menu';
  host.popover = 'manual';
  // Everything outside an open modal dialog is inert, even a popover, and would ignore the mouse.
  const parent = document.elementFromPoint(x, y)?.closest(':modal') ?? document.documentElement;
  parent.append(host);
  // The host must be in the document before it can be shown, and has no size to measure until it
  // is.
  host.showPopover();
  const { width, height } = host.getBoundingClientRect();
  // Shifts the menu left to fit: at x = 750 in a window 800 wide, a menu 140 wide starts at 660.
  // Vertically it flips above the pointer instead. Neither coordinate goes below 0.
  host.style.left = `${Math.max(0, Math.min(x, innerWidth - width))}px`;
  host.style.top = `${Math.max(0, y + height > innerHeight ? y - height : y)}px`;
}
