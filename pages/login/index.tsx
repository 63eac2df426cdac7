import { render } from 'preact/compat';
import { initCrashReport } from './crashReport.ts';
import { SignPage } from './SignPage.tsx';
import { language, toLanguageTag } from './site.ts';

// Older versions kept their data under this name.
const removal = window.indexedDB?.deleteDatabase('localdatabase');
if (removal) {
  removal.onsuccess = () => console.info('indexedDB_Close_Success');
  removal.onblocked = () => console.info('indexedDB_Close_Block');
  removal.onerror = () => console.info('indexedDB_Close_Error');
}

initCrashReport();
document.documentElement.lang = toLanguageTag(language);

const place = document.createElement('div');
(document.getElementById('app') ?? document.body.firstElementChild)?.replaceWith(place);
// The letters are a moment behind the styles. Shown before them, the whole page would jump.
document.fonts.load(getComputedStyle(document.body).font, 'aя').finally(() => render(<SignPage />, place));
