import type { App } from '../App.ts';
import { chooseLanguage, textsOf } from '../i18n/index.ts';

export function installTexts(app: App): void {
  app.logger.info('init i18n');
  // The language is looked up on every call, so a change takes effect immediately.
  app.t = (key) => textsOf(chooseLanguage(app.locale))[key];
}
