/*
 * Compares the time until the program's window appears with that of a bare Chromium window. The
 * runs alternate and share a temporary home directory, which is removed at the end. Each process
 * must have exited before the next starts, because the wait ends at whatever window is visible.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { SimulatedUser } from '../test/shell/platform/SimulatedUser.ts';

const user = await SimulatedUser.start();
const home = mkdtempSync(join(tmpdir(), 'lumari-bench-'));
const env = { ...process.env, HOME: home, XDG_CONFIG_HOME: home };

/** Milliseconds from starting a process until its window is visible. */
async function timeToWindow(program: string, args: string[]): Promise<number> {
  const start = performance.now();
  const child = spawn(program, args, { env, stdio: 'ignore' });
  // Registered before the wait, so an early exit is still noticed.
  const ended = new Promise((resolve) => child.once('exit', resolve));
  while ((await user.windows()).length === 0) await new Promise((next) => setTimeout(next, 2));
  const time = performance.now() - start;
  child.kill('SIGTERM');
  await ended;
  return time;
}

/**
 * Chromium won't start as root with its sandbox on. `getuid` doesn't exist on Windows, hence the
 * optional call.
 */
const root = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
const bare = [`--user-data-dir=${home}/bare`, '--no-first-run', ...root, '--app=data:text/html,<!--lumari-0-->'];
const [programTimes, baselineTimes]: number[][] = [[], []];
// The first run of each creates the browser profile, so it isn't counted.
for (let run = 0; run < 8; run++) {
  programTimes.push(await timeToWindow(process.execPath, ['out/bundler/index.js']));
  baselineTimes.push(await timeToWindow(process.env.CHROMIUM_PATH ?? 'chromium', bare));
}
/**
 * The minimum of the seven counted runs is the one least disturbed by other load.
 */
const [programMs, baselineMs] = [programTimes, baselineTimes].map((times) => Math.min(...times.slice(1)));
console.log(
  `start to sign-in window: ${programMs.toFixed(0)} ms; bare Chromium window on an empty page: ${baselineMs.toFixed(0)} ms; ` +
    `ratio ${(programMs / baselineMs).toFixed(2)}`,
);
user.stop();
rmSync(home, { recursive: true, force: true });
