import { defaultExclude, defineConfig } from 'vitest/config';

const TEST_FILES = '**/*.{test,spec}.?(c|m)[jt]s?(x)';

const project = (name: string, options: object = {}) => ({
  test: { name, include: [`test/${name}/${TEST_FILES}`], allowOnly: false, ...options },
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
      // A test file in any other folder runs too, instead of being silently ignored.
      project('other', {
        include: [TEST_FILES],
        exclude: [...defaultExclude, 'out/**', 'test/{common,pages,shell}/**'],
      }),
    ],
  },
});
