// The CI run, from a clean clone. The last line of output counts the passed and failed checks.
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { bin, findChromium, root } from './setup.mjs';

let passed = 0;
let failed = 0;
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
rmSync(results, { force: true });
await step('npm test', () => run('npm', ['test']));
if (existsSync(results)) {
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(results, 'utf8'));
  passed += numPassedTests;
  failed += numFailedTests;
}
await step('type declarations', () => {
  run(bin('tsc'), ['-p', 'common', '--noEmit', 'false', '--emitDeclarationOnly', '--outDir', 'out/common/types']);
  writePackageJson();
});
await step('a host program against the declarations', () => run(bin('tsc'), ['-p', '.ci']));
/** Runs in Node and is also serialised into the page, so it must not use outer variables. */
const addUp = (common) => {
  const { Decimal } = common.com.orvane.core;
  return Decimal.parse('0.1').add(Decimal.parse('0.2')).toPlainString();
};
await step('the bundle in Node', async () => {
  const common = await import(pathToFileURL(join(root, 'out/common/common.mjs')).href);
  assert.equal(addUp(common), '0.3');
});
await step('the bundle in Chromium', async () => {
  const { chromium } = await import('playwright-core');
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await page.addScriptTag({ path: join(root, 'out/common/common.js') });
    assert.equal(await page.evaluate(`(${addUp})(common)`), '0.3');
  } finally {
    await browser.close();
  }
});
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
