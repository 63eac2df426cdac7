// npm test: checks types and lint, builds, and runs all tests. Further arguments are passed to Vitest.
import { bin, ensureChromium, ensureDisplay, ensurePackages, run } from './setup.mjs';

ensurePackages();
ensureChromium();
ensureDisplay();
run(process.execPath, ['scripts/check.mjs']);
run(process.execPath, ['scripts/build.mjs']);
run(bin('vitest'), [
  'run',
  '--reporter=default',
  '--reporter=json',
  '--outputFile.json=out/tests.json',
  ...process.argv.slice(2),
]);
