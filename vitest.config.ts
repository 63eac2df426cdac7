import { defineConfig } from 'vitest/config';

const project = (name: string, options: object = {}) => ({
  test: { name, include: [`test/${name}/**/*.test.ts`], ...options },
});

export default defineConfig({
  test: {
    projects: [
      // modules.test.ts loads the library with vm.SourceTextModule.
      project('common', {
        testTimeout: 30_000,
        execArgv: ['--experimental-vm-modules', '--disable-warning=ExperimentalWarning'],
      }),
      project('pages', { testTimeout: 30_000, hookTimeout: 60_000 }),
      project('shell', { testTimeout: 30_000, hookTimeout: 60_000 }),
    ],
  },
});
