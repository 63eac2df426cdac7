import type { App } from '../App.ts';
import type { MenuItem } from '../platform/DesktopPlatform.ts';

/** Builds every window's context menu: cut, copy and paste in editable fields, and copy on selected text. */
export function installContextMenu(app: App): void {
  app.textMenu = ({ editable, selectedText }) => {
    const cut: MenuItem = { role: 'cut', label: app.t('cut') };
    const copy: MenuItem = { role: 'copy', label: app.t('copy') };
    const paste: MenuItem = { role: 'paste', label: app.t('paste') };
    if (editable) return [cut, copy, paste];
    return selectedText ? [copy] : [];
  };
}
