import { ensurePackages, root } from './setup.mjs';

ensurePackages();
const { build } = await import('vite');

/** The shared library: a classic script for pages on file addresses, a module for everything else. */
await build({
  root,
  configFile: false,
  logLevel: 'warn',
  build: {
    outDir: 'out/common',
    emptyOutDir: true,
    target: 'es2023',
    lib: {
      entry: 'common/index.ts',
      name: 'common',
      formats: ['iife', 'es'],
      fileName: (format) => (format === 'es' ? 'common.mjs' : 'common.js'),
    },
  },
});
