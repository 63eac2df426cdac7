import type { App } from '../App.ts';
import { chooseLanguage, textsOf } from '../i18n/index.ts';

export function installTexts(app: App): void {
  app.logger.info('init i18n');
  // The language is chosen at each call, so a new one shows at once.
  app.t = (key) => textsOf(chooseLanguage(app.locale))[key];
}
