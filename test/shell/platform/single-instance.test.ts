/*
 * Checks that concurrent claims on one folder produce a single winner even though a killed process
 * has left its socket file there.
 */
import { spawnSync } from 'node:child_process';
import { lstatSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { SingleInstance } from '../../../shell/platform/chromium/SingleInstance.ts';
import { dataFolder } from '../program.ts';

test('of simultaneous starts after a crash exactly one wins, also in a folder too deep for a socket path', async () => {
  // This name alone has 160 characters, more than a Unix socket address can hold.
  const folder = join(dataFolder(), 'deep'.repeat(40));
  mkdirSync(folder);
  // SIGKILL leaves the process no chance to remove its socket.
  const crash = "net.createServer().listen('instance.sock', () => process.kill(process.pid, 'SIGKILL'))";
  spawnSync(process.execPath, ['-e', crash], { cwd: folder });
  expect(lstatSync(join(folder, 'instance.sock')).isSocket()).toBe(true);

  const onSecondStart = vi.fn();
  const claims = await Promise.all([1, 2, 3].map(() => new SingleInstance(folder).claim(onSecondStart)));
  // Sorting puts false first, whichever claim won. Each of the two losers notifies the winner
  // once.
  expect(claims.sort()).toEqual([false, false, true]);
  expect(onSecondStart).toHaveBeenCalledTimes(2);
});
