// The CI run, from a clean clone. The last line of output counts the passed and failed checks.
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { bin, root } from './setup.mjs';

let passed = 0;
let failed = 0;
/**
 * Catches whatever the check throws, so a failed step is counted and the later ones still run.
 */
const step = async (what, check) => {
  try {
    await check();
    passed++;
    console.log(`ok: ${what}`);
  } catch (error) {
    failed++;
    console.error(`failed: ${what}\n${error?.stack ?? error}`);
  }
};
/**
 * Throws where the `run` of setup.mjs would exit the process, because `step` needs an exception to
 * count.
 */
const run = (program, args) => {
  const { status } = spawnSync(program, args, { cwd: root, stdio: 'inherit' });
  if (status !== 0) throw new Error(`${program} ended with ${status}`);
};

/** Writes the package.json that makes out/common a package, with the `imports` that its type declarations need. */
const writePackageJson = () => {
  const { version, imports } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  const declarations = Object.entries(imports).map(([area, files]) => [
    `${area}.ts`,
    `${files.replace('./common/', './types/')}.d.ts`,
  ]);
  const library = {
    name: 'lumari-common',
    version,
    type: 'module',
    main: 'common.mjs',
    types: 'types/index.d.ts',
    imports: Object.fromEntries(declarations),
  };
  writeFileSync(join(root, 'out/common/package.json'), JSON.stringify(library, null, 2));
};

const results = join(root, 'out', 'tests.json');
// Otherwise, if the tests died before writing their results, those of an earlier run would be
// counted.
rmSync(results, { force: true });
await step('npm test', () => run('npm', ['test']));
if (existsSync(results)) {
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(results, 'utf8'));
  // These come on top of the step itself: 40 passed tests and 1 failed one give "40 passed, 2
  // failed", as `npm test` then fails too.
  passed += numPassedTests;
  failed += numFailedTests;
}
await step('type declarations', () => {
  run(bin('tsc'), ['-p', 'common', '--noEmit', 'false', '--emitDeclarationOnly', '--outDir', 'out/common/types']);
  // Reached only if the compiler succeeded, since `run` throws otherwise.
  writePackageJson();
});
await step('a host program against the declarations', () => run(bin('tsc'), ['-p', '.ci']));
// The classic script is covered by test/pages/library-bundle.test.ts.
await step('the ES module in Node', async () => {
  const { com } = await import(pathToFileURL(join(root, 'out/common/common.mjs')).href);
  assert.equal(com.orvane.recurrence.lunar.SolarTerms.tryGetSolarTerm(2025, 12, 21), '冬至');
});
console.log(`${passed} passed, ${failed} failed`);
// Setting the code instead of calling `process.exit` lets pending output be written first.
process.exitCode = failed === 0 ? 0 : 1;
