import { chromium } from 'playwright-core';

/** Launches a headless browser for page tests. `npm test` sets CHROMIUM_PATH; the fallback is Debian's path. */
export const launchChromium = () =>
  chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
    chromiumSandbox: process.getuid?.() !== 0,
    // Otherwise every window starts hidden pages for its address bar, which triples the CPU time of a short test.
    args: [
      '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup,SpareRendererForSitePerProcess',
      // Lets a test choose the language of the date inputs.
      '--enable-blink-features=LangAttributeAwareFormControlUI',
    ],
    // The names of a date input's segments are in the browser's language.
    env: { ...process.env, LANGUAGE: 'en_US' },
  });
