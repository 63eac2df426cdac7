/*
 * Fills the update window's `data-lang` elements with texts from the shell, and reports clicks on
 * its two buttons back.
 */
import type { UpdateDesktopApi } from '../../shell/messages.ts';

declare const desktopApi: UpdateDesktopApi;

/**
 * Read at the moment of the click, so it is undefined until the texts have arrived.
 */
let skipVersion: string | undefined;

document.documentElement.lang = navigator.language;
desktopApi.onSetText((_, texts, releaseVersion) => {
  skipVersion = releaseVersion;
  for (const element of document.querySelectorAll<HTMLElement>('[data-lang]')) {
    const text = texts[element.dataset.lang ?? ''];
    if (text !== undefined) element.textContent = text;
  }
});
document.getElementById('close')?.addEventListener('click', () => desktopApi.closeUpdateWindow());
document.getElementById('cancel')?.addEventListener('click', () => desktopApi.cancelUpdateWindow(skipVersion));
