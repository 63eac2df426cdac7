import { defineConfig } from 'vitest/config';

const project = (name: string, options: object = {}) => ({
  test: { name, include: [`test/${name}/**/*.test.ts`], ...options },
});

export default defineConfig({
  test: {
    projects: [
      project('common', { testTimeout: 30_000 }),
      project('pages', { testTimeout: 30_000, hookTimeout: 60_000 }),
      project('shell', { testTimeout: 30_000, hookTimeout: 60_000 }),
    ],
  },
});
