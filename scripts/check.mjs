import { bin, ensurePackages, run } from './setup.mjs';

ensurePackages();
// One project per run time. The shell comes before those that read its emitted declarations.
for (const project of ['common', 'shell', 'shell/bridges', 'shell/platform/chromium/page', 'pages', '.']) {
  run(bin('tsc'), ['-p', project]);
}
run(bin('biome'), ['check', '--error-on-warnings', '.']);
