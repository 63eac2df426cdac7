// One run from a clean clone to a verdict; the last line counts what passed and what failed.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { bin, findProgram, root } from './setup.mjs';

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

const results = join(root, 'out', 'tests.json');
rmSync(results, { force: true });
await step('npm test', () => run('npm', ['test']));
if (existsSync(results)) {
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(results, 'utf8'));
  passed += numPassedTests;
  failed += numFailedTests;
}
await step('type declarations', () =>
  run(bin('tsc'), [
    '-p',
    'common',
    '--noEmit',
    'false',
    '--declaration',
    '--emitDeclarationOnly',
    '--outDir',
    'out/types',
  ]),
);
const probe = 'com.orvane.core.Decimal.parse("0.1").add(common.com.orvane.core.Decimal.parse("0.2")).toPlainString()';
const wanted = '0.3';
await step('the bundle in Node', async () => {
  const common = await import(pathToFileURL(join(root, 'out/common/common.mjs')).href);
  const sum = new Function('common', `return common.${probe}`)(common);
  if (sum !== wanted) throw new Error(`got ${sum}`);
});
await step('the bundle in Chromium', async () => {
  const { chromium } = await import('playwright-core');
  const executablePath = process.env.CHROMIUM_PATH || findProgram(['chromium', 'chromium-browser', 'google-chrome']);
  const browser = await chromium.launch({ executablePath });
  try {
    const page = await browser.newPage();
    await page.addScriptTag({ path: join(root, 'out/common/common.js') });
    const sum = await page.evaluate(`common.${probe}`);
    if (sum !== wanted) throw new Error(`got ${sum}`);
  } finally {
    await browser.close();
  }
});
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
