/*
 * Checks which profile folder prepareProfile chooses for a data folder and a Chromium executable.
 * A made-up system folder holds an ordinary launcher script, a script that starts the snap, and a
 * link that leads to a file called "snap"; the last two must both be recognized as snaps.
 */
import { existsSync, mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { prepareProfile } from '../../../shell/platform/chromium/profile.ts';
import { dataFolder } from '../program.ts';

test("Chromium's profile is in the data folder, except for a snap, which can't read hidden folders", async () => {
  const [home, system] = [dataFolder(), dataFolder()];
  vi.stubEnv('HOME', home);
  writeFileSync(join(system, 'chromium'), '#!/bin/sh\nexec /usr/lib/chromium/chromium "$@"\n');
  writeFileSync(join(system, 'chromium-browser'), '#!/bin/sh\nexec /snap/bin/chromium "$@"\n');
  writeFileSync(join(system, 'snap'), '');
  mkdirSync(join(system, 'bin'));
  symlinkSync('../snap', join(system, 'bin/chromium'));

  const profileOf = async (data: string, executable: string) => {
    const { folder } = await prepareProfile({ path: join(home, data), isFull: false }, join(system, executable));
    expect(existsSync(join(folder, 'Default/Preferences'))).toBe(true);
    return folder.replace(home, '~');
  };
  expect(await profileOf('.config/lumari', 'chromium')).toBe('~/.config/lumari/browser');
  for (const snap of ['bin/chromium', 'chromium-browser']) {
    expect(await profileOf('.config/lumari', snap)).toBe('~/snap/chromium/common/lumari');
  }
  // Data folders other than the default get a suffix, even one that also ends in "lumari". The
  // suffixes must differ, or two data folders would share one profile.
  const others = [await profileOf('dev-data', 'bin/chromium'), await profileOf('other/lumari', 'bin/chromium')];
  for (const folder of others) expect(folder).toMatch(/^~\/snap\/chromium\/common\/lumari-/);
  expect(others[0]).not.toBe(others[1]);
});
