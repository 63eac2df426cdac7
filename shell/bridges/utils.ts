import { reporting } from '../config/settings.ts';
import type { TitleBarTooltips } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';
import { ask } from './messages.ts';
import { createTitleBar } from './titleBar.ts';

declare const platform: PageBridge;

/** The CSS of the title bar in a frameless window. */
export const commonStyleStr = `
  .desktop-titlebar { position: fixed; inset: 0 0 auto; height: 24px; z-index: 9999; display: flex;
    justify-content: flex-end; background: transparent; -webkit-app-region: drag; user-select: none; }
  .desktop-titlebar button { width: 36px; height: 24px; padding: 0; border: 0; background: transparent;
    -webkit-app-region: no-drag; }
  .desktop-titlebar path { fill: none; stroke: light-dark(#444, #ccc); }
  .desktop-titlebar button:hover { background: rgb(0 0 0 / 12%); }
  .desktop-titlebar .desktop-titlebar-close:hover { background: #e81123; }
  .desktop-titlebar .desktop-titlebar-close:hover path { stroke: #fff; }`;

/** Wraps CSS declarations in a rule for the body that applies only when there is a title bar. */
export const contentStyle = (style: string): string => `:root:has(> .desktop-titlebar) > body { ${style} }`;

export const belowTitleBar = contentStyle('position: fixed; inset: 24px 0 0; margin: 0; overflow: hidden;');

/** Once the document is parsed, adds a title bar (on macOS a drag strip) if the window has no native frame. */
export function onDOMContentLoaded(
  showDragStrip = true,
  hideWhenClickingClose = true,
  tooltips?: TitleBarTooltips,
): void {
  document.addEventListener('DOMContentLoaded', () => {
    if (platform.frameless && platform.os !== 'darwin')
      createTitleBar(platform.frameless, { hideWhenClickingClose, tooltips });
    if (platform.frameless && platform.os === 'darwin' && showDragStrip) initTopDrag();
    document.getElementById('root')?.classList.add('desktop-container');
  });
}

/** Adds a strip across the top for dragging a macOS window. A double click follows the user's system setting. */
export function initTopDrag(): void {
  const strip = document.createElement('div');
  strip.style.cssText =
    'position: fixed; top: 0; left: 0; width: 100%; height: 28px; z-index: 9999; user-select: none; ' +
    '-webkit-user-select: none; -webkit-app-region: drag;';
  strip.addEventListener('dblclick', () => {
    const action = ask('get-double-click-action');
    if (action === 'Minimize') platform.frameless?.minimize();
    if (action === 'Maximize') platform.frameless?.toggleMaximize();
  });
  document.body.append(strip);
}

/**
 * Styles the title bar and the content under it. `transform` makes the body the containing block of the page's fixed
 * elements, which keeps them below the bar.
 */
export function onCommonReadyStateChange(extraStyle = ''): void {
  styleWhenInteractive(`${belowTitleBar} ${contentStyle('transform: scale(1);')} ${commonStyleStr} ${extraStyle}`);
}

/**
 * Adds CSS to a frameless window's page. It uses an adopted stylesheet, because the content policy forbids inline
 * styles.
 */
export function styleWhenInteractive(style: string): void {
  if (!platform.frameless) return;
  document.onreadystatechange = () => {
    if (document.readyState !== 'interactive') return;
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(style);
    document.adoptedStyleSheets.push(sheet);
  };
}

/** Adds the edition's analytics script, if one is configured. */
export function insertAnalytics(isCnSite: boolean): void {
  const { url, id, queue } = isCnSite ? reporting.webStatistics : reporting.tagManager;
  if (!url) return;
  const globals = window as unknown as Record<string, unknown[]>;
  globals[queue] ??= [];
  const commands = globals[queue];
  if (!isCnSite) {
    function command(..._: unknown[]) {
      // biome-ignore lint/complexity/noArguments: the service recognises a command by its being an `arguments` object.
      commands.push(arguments);
    }
    command('js', new Date());
    command('config', id);
  }
  const loader = document.createElement('script');
  loader.async = true;
  loader.src = `https://${url}?id=${encodeURIComponent(id)}`;
  const container = document.createElement('div');
  container.hidden = true;
  container.append(loader);
  document.body.append(container);
}
