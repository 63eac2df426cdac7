import type { MenuItem, TextContext } from '../DesktopPlatform.ts';
import type { ChromiumWindow } from './ChromiumWindow.ts';
import type { ScriptContext } from './ScriptContexts.ts';
import type { ControlsScript } from './signals.ts';

type Context = ScriptContext<ControlsScript>;

/** A window's right-click menu. The shell chooses the items, and `page/textMenu.ts` draws them in the clicked frame. */
export class TextMenu {
  #shown?: { context: Context; items: MenuItem[] };

  constructor(private readonly window: ChromiumWindow) {}

  show(context: Context, target: TextContext, x: number, y: number): void {
    const items = this.window.textMenu(target);
    this.#shown = { context, items };
    const rows = items.map(({ label, role, enabled = true, separator = false }) => ({
      label: label ?? role ?? '',
      enabled,
      separator,
    }));
    if (rows.length > 0) context.notify('showMenu', rows, x, y);
  }

  /** Accepts one choice per menu, and only from the frame that shows it. */
  choose(context: Context, index: number): void {
    if (this.#shown?.context !== context) return;
    const item = this.#shown.items[index];
    this.#shown = undefined;
    if (item) this.window.choose(item);
  }
}
