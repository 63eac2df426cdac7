import { chromium } from 'playwright-core';

/** Launches a headless browser for page tests. `npm test` sets CHROMIUM_PATH; the fallback is Debian's path. */
export const launchChromium = () =>
  chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
    chromiumSandbox: process.getuid?.() !== 0,
  });
