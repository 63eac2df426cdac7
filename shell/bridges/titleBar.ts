/*
 * Builds the window buttons for pages without a native frame. The caller supplies the window
 * actions, `draw` gives each button its symbol and tooltip, and the size button is redrawn
 * whenever the window is resized.
 */
import type { TitleBarTooltips } from '../messages.ts';
import type { WindowControls } from '../platform/PageBridge.ts';

export interface TitleBarOptions {
  hideWhenClickingClose: boolean;
  tooltips?: TitleBarTooltips;
}

const symbols = {
  minimize: 'M0 5.5h10',
  maximize: 'M.5.5h9v9h-9z',
  restoreDown: 'M2.5 2.5v-2h7v7h-2M.5 2.5h7v7h-7z',
  close: 'M0 0l10 10M10 0L0 10',
};

/** Draws the buttons of a frameless window. They go outside the body, which belongs to the page. */
export function createTitleBar(controls: WindowControls, { hideWhenClickingClose, tooltips }: TitleBarOptions): void {
  const bar = document.createElement('div');
  bar.className = 'desktop-titlebar';
  const add = (name: string, run: () => void) => {
    const button = document.createElement('button');
    button.className = `desktop-titlebar-${name}`;
    button.addEventListener('click', run);
    bar.append(button);
    return button;
  };
  const draw = (button: HTMLElement, symbol: keyof typeof symbols) => {
    button.title = tooltips?.[symbol] ?? '';
    // The markup comes only from the constant `symbols`. The tooltip is set as a property, so it
    // is not parsed as HTML.
    button.innerHTML = `<svg width="10" height="10"><path d="${symbols[symbol]}"/></svg>`;
  };

  draw(add('minimize', controls.minimize), 'minimize');
  const size = add('size', controls.toggleMaximize);
  const updateSizeButton = () => {
    // Compares with the screen area left by taskbars and docks. If 1920 x 1040 is available, a
    // window of that size gets `restoreDown`, and one 1900 wide gets `maximize`.
    const isMaximized = window.outerWidth >= screen.availWidth && window.outerHeight >= screen.availHeight;
    draw(size, isMaximized ? 'restoreDown' : 'maximize');
  };
  updateSizeButton();
  window.addEventListener('resize', updateSizeButton);
  draw(add('close', hideWhenClickingClose ? controls.hide : controls.close), 'close');
  document.documentElement.append(bar);
}
