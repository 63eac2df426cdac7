/*
 * Runs the real start and test scripts in a temporary project where apt-get and npm are fakes that
 * only print what they were asked to do. The user is simulated too, so the cases can compare the
 * installed programs and the error message for a plain user, sudo and root.
 */
import { spawnSync } from 'node:child_process';
import { chownSync, cpSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

/** Instead of a package, "apt-get install" adds an empty program to the PATH. */
const APT_GET = `#!/bin/sh
case "$*" in
  install*chromium*) program=chromium ;;
  install*xvfb*) program=Xvfb ;;
  *) exit ;;
esac
/bin/cp "$0" "bin/$program"
echo "installed $program"`;

/** Fails, so that the script ends here. */
const NPM = `#!/bin/sh
echo "npm $1"
exit 1`;

const system = ['installed chromium', 'installed Xvfb'];

test.each([
  ['start', 'a user', 1000, '', [], /Please install it .*\nOn Debian.*"sudo apt-get install chromium/],
  ['start', 'a user with sudo', 0, '1000', ['installed chromium'], /without sudo/],
  ['test', 'a user with sudo', 0, '1000', system, /without sudo/],
  ['test', 'root', 0, '', [...system, 'npm ci'], /^$/],
])('npm %s by %s installs only what it should', (script, _, uid, sudoUid, installed, message) => {
  const project = mkdtempSync(join(tmpdir(), 'lumari-setup-'));
  onTestFinished(() => rmSync(project, { recursive: true }));
  cpSync(join(import.meta.dirname, '../../scripts'), join(project, 'scripts'), { recursive: true });
  writeFileSync(join(project, 'package-lock.json'), '{}');
  // Only root can give files away. The folder then belongs to the same user id that the sudo cases
  // name.
  if (process.getuid?.() === 0) chownSync(project, 1000, 1000);
  mkdirSync(join(project, 'bin'));
  writeFileSync(join(project, 'bin/apt-get'), APT_GET, { mode: 0o755 });
  writeFileSync(join(project, 'bin/npm'), NPM, { mode: 0o755 });

  // This module is imported before the script, which therefore sees the pretended user id.
  const setUid = `data:text/javascript,process.getuid = () => ${uid}`;
  // The PATH holds nothing but the fakes, so the real package managers can't be reached by name.
  // That is also why the fake apt-get calls cp by its full path.
  const run = spawnSync(process.execPath, ['--import', setUid, `scripts/${script}.mjs`], {
    cwd: project,
    env: { PATH: join(project, 'bin'), SUDO_UID: sudoUid },
    encoding: 'utf8',
  });
  expect(run.stdout.split('\n').filter(Boolean)).toEqual(installed);
  expect(run.stderr).toMatch(message);
  // Even the case without an error message ends with 1, because the fake npm fails after printing
  // "npm ci".
  expect(run.status).toBe(1);
});
