import type { DesktopPlatform, MenuItem, MenuRole } from './DesktopPlatform.ts';

/** The default shortcut of each role. */
const standardKeys: Partial<Record<MenuRole, string>> = {
  hide: 'Cmd+H',
  hideOthers: 'Cmd+Alt+H',
  quit: 'CmdOrCtrl+Q',
  close: 'CmdOrCtrl+W',
  minimize: 'CmdOrCtrl+M',
  undo: 'CmdOrCtrl+Z',
  redo: 'CmdOrCtrl+Shift+Z',
  cut: 'CmdOrCtrl+X',
  copy: 'CmdOrCtrl+C',
  paste: 'CmdOrCtrl+V',
  pasteAndMatchStyle: 'CmdOrCtrl+Shift+V',
  selectAll: 'CmdOrCtrl+A',
  reload: 'CmdOrCtrl+R',
  forceReload: 'CmdOrCtrl+Shift+R',
  resetZoom: 'CmdOrCtrl+0',
  zoomIn: 'CmdOrCtrl+Plus',
  zoomOut: 'CmdOrCtrl+-',
  toggleFullScreen: 'F11',
  toggleDevTools: 'CmdOrCtrl+Shift+I',
};

const modifiers = ['Ctrl', 'Alt', 'Shift', 'Cmd'];

/** Returns a shortcut's canonical spelling: "CmdOrCtrl+shift+i" becomes "Ctrl+Shift+I", or "Shift+Cmd+I" on macOS. */
export function normalizeKeys(keys: string, os: DesktopPlatform['os']): string {
  const parts = keys.split('+').map((part) => {
    if (/^(cmdorctrl|commandorcontrol)$/i.test(part)) return os === 'darwin' ? 'Cmd' : 'Ctrl';
    return part[0].toUpperCase() + part.slice(1).toLowerCase();
  });
  const key = parts.pop();
  return [...modifiers.filter((name) => parts.includes(name)), key].join('+');
}

/** Maps each shortcut to its item, for all enabled items in the menus and their submenus. */
export function itemsByKeys(menus: readonly MenuItem[], os: DesktopPlatform['os']): Map<string, MenuItem> {
  const found = new Map<string, MenuItem>();
  const visit = (item: MenuItem) => {
    if (item.enabled === false) return;
    const keys = item.keys ?? (item.role && standardKeys[item.role]);
    if (keys) found.set(normalizeKeys(keys, os), item);
    item.submenu?.forEach(visit);
  };
  menus.forEach(visit);
  return found;
}
