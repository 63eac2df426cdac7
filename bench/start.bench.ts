import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Person } from '../test/shell/platform/Person.ts';

const person = await Person.sitDown();
const home = mkdtempSync(join(tmpdir(), 'lumari-bench-'));
const env = { ...process.env, HOME: home, XDG_CONFIG_HOME: home };

/** Milliseconds from the start of a process to its window. */
async function untilSeen(program: string, args: string[]): Promise<number> {
  const start = performance.now();
  const child = spawn(program, args, { env, stdio: 'ignore' });
  const ended = new Promise((resolve) => child.once('exit', resolve));
  while ((await person.windows()).length === 0) await new Promise((next) => setTimeout(next, 2));
  const time = performance.now() - start;
  child.kill('SIGTERM');
  await ended;
  return time;
}

const root = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
const bare = [`--user-data-dir=${home}/bare`, '--no-first-run', ...root, '--app=data:text/html,<!--lumari-0-->'];
const [own, reference]: number[][] = [[], []];
// The first start of each makes its profile and doesn't count.
for (let run = 0; run < 8; run++) {
  own.push(await untilSeen(process.execPath, ['out/bundler/index.js']));
  reference.push(await untilSeen(process.env.CHROMIUM_PATH ?? 'chromium', bare));
}
const [mine, theirs] = [own, reference].map((times) => Math.min(...times.slice(1)));
console.log(
  `start to sign-in window: ${mine.toFixed(0)} ms; bare Chromium window on an empty page: ${theirs.toFixed(0)} ms; ` +
    `ratio ${(mine / theirs).toFixed(2)}`,
);
person.leave();
rmSync(home, { recursive: true, force: true });
