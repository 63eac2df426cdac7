import { chromium } from 'playwright-core';

/** A browser without windows, for tests of single pages. `npm test` names the installed one; else it is Debian's. */
export const launchChromium = () =>
  chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
    chromiumSandbox: process.getuid?.() !== 0,
  });
