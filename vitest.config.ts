import { defineConfig } from 'vitest/config';

const project = (name: string, options: object = {}) => ({
  test: { name, include: [`test/${name}/**/*.test.ts`], ...options },
});

/** Tests that wait for Chromium, which is slow while the other test files use all cores. */
const withBrowser = { testTimeout: 60_000, hookTimeout: 60_000, expect: { poll: { timeout: 15_000 } } };

export default defineConfig({
  test: {
    projects: [
      // modules.test.ts loads the library with vm.SourceTextModule.
      project('common', {
        testTimeout: 30_000,
        execArgv: ['--experimental-vm-modules', '--disable-warning=ExperimentalWarning'],
      }),
      project('pages', withBrowser),
      project('shell', withBrowser),
    ],
  },
});
