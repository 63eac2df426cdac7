// npm test: checks types and lint, builds, and runs all tests. Further arguments are passed to Vitest.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { bin, ensureChromium, ensureDisplay, ensurePackages, root, run } from './setup.mjs';

ensureChromium();
ensureDisplay();
ensurePackages();
run(process.execPath, ['scripts/check.mjs']);
run(process.execPath, ['scripts/build.mjs']);
const args = process.argv.slice(2);
const report = join(root, 'out', 'tests.json');
run(bin('vitest'), ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${report}`, ...args]);

// Vitest accepts skipped tests. Options such as -t, and a line number after a path, skip tests on purpose.
if (!args.some((arg) => /^-|:\d+$/.test(arg))) {
  for (const { name, assertionResults } of JSON.parse(readFileSync(report, 'utf8')).testResults) {
    for (const { fullName, status } of assertionResults) {
      if (status === 'passed') continue;
      console.error(`A test is switched off (${status}): ${name} > ${fullName}`);
      process.exitCode = 1;
    }
  }
}
