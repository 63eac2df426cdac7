import { render } from 'preact/compat';
import { initCrashReport } from './crashReport.ts';
import { SignPage } from './SignPage.tsx';
import { language, toLanguageTag } from './site.ts';

// Delete the database that older versions used.
const removal = window.indexedDB?.deleteDatabase('localdatabase');
if (removal) {
  removal.onsuccess = () => console.info('indexedDB_Close_Success');
  removal.onblocked = () => console.info('indexedDB_Close_Block');
  removal.onerror = () => console.info('indexedDB_Close_Error');
}

initCrashReport();
document.documentElement.lang = toLanguageTag(language);

const root = document.createElement('div');
(document.getElementById('app') ?? document.body.firstElementChild)?.replaceWith(root);
// The font loads after the stylesheet. Rendering before it arrives would make the layout jump.
document.fonts.load(getComputedStyle(document.body).font, 'aя').finally(() => render(<SignPage />, root));
