import type { App } from '../App.ts';
import type { MenuItem } from '../platform/DesktopPlatform.ts';

/** Gives every window a menu of cut, copy and paste, each where it applies. */
export function installContextMenu(app: App): void {
  app.textMenu = ({ editable, selectedText }) => {
    const cut: MenuItem = { role: 'cut', label: app.t('cut') };
    const copy: MenuItem = { role: 'copy', label: app.t('copy') };
    const paste: MenuItem = { role: 'paste', label: app.t('paste') };
    if (editable) return [cut, copy, paste];
    return selectedText ? [copy] : [];
  };
}
