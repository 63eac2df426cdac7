/*
 * Shows the texts of an available update in a single small window. The texts are built first, then
 * either replace those of an open update window or become the initial answers of a new one. A link
 * that leads off the page opens in the browser and closes the window.
 */
import type { App } from '../App.ts';
import { pageFiles, type UpdateText } from '../messages.ts';
import { classifyLink, openInBrowser } from './links.ts';
import { openWindow } from './openWindow.ts';

/** Announces a new version. If the update window is already open, its texts are replaced. */
export function showUpdateWindow(app: App, version: string, notes: string): void {
  // Fills numbered placeholders: '{s2} {s1}' with the values '1.2' and 'App' gives 'App 1.2'. Only
  // the first occurrence of each is replaced. The replacement is a function so that a value
  // containing `$&` is inserted literally.
  const fill = (text: string, ...values: string[]) =>
    values.reduce((filled, value, index) => filled.replace(`{s${index + 1}}`, () => value), text);
  const text: UpdateText = {
    releaseVersion: version,
    texts: {
      title: app.t('update_title'),
      'content-title': fill(app.t('update_content_title'), version, app.util.getProductName(), app.config.apk_version),
      'content-subtitle': fill(app.t('update_content_subtitle'), version),
      'btn-cancel': app.t('update_btn_cancel'),
      'btn-confirm': app.t('update_btn_confirm'),
      content: notes,
      close: app.t('titlebar_close'),
    },
  };
  for (const [window, { kind, answers }] of app.windows) {
    if (kind !== 'update') continue;
    // The stored answer is replaced as well as sent, so that it doesn't keep the old text if the
    // page asks again, for example after a reload.
    answers['get-update-text'] = text;
    window.send('set-update-text', text);
    return;
  }
  openUpdateWindow(app, text);
}

function openUpdateWindow(app: App, text: UpdateText): void {
  const window = openWindow(
    app,
    'update',
    {
      title: app.t('update_title'),
      width: 480,
      height: 400,
      resizable: false,
      frameless: true,
      background: '#00000000',
      bridge: 'bridges/update-bridge.js',
      questions: ['get-update-text'],
      show: true,
    },
    { 'get-update-text': text },
  );
  window.onNavigate((target, cancel) => {
    const link = classifyLink(app, target, pageFiles.update);
    if (link.to === 'page') return;
    cancel();
    openInBrowser(app, link.url);
    window.close();
  });
  window.loadFile(pageFiles.update).catch((error) => app.logger.warn(error));
}
