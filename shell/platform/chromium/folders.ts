import { chmodSync, mkdirSync, mkdtempSync, readFileSync, readlinkSync, rmdirSync, writeFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';

/** Where this system keeps a program's data for each user. */
export function userDataFolder(): string {
  const { env, platform } = process;
  if (platform === 'win32') return join(env.APPDATA || join(homedir(), 'AppData', 'Roaming'), 'lumari');
  if (platform === 'darwin') return join(homedir(), 'Library', 'Application Support', 'lumari');
  return join(env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'lumari');
}

/**
 * Makes the folder, for the user alone. When nothing can be written there, gives a temporary one: Chromium would
 * silently turn to the user's own browser profile.
 */
export function prepareDataFolder(wanted: string): { folder: string; trouble?: string } {
  try {
    mkdirSync(wanted, { recursive: true, mode: 0o700 });
    chmodSync(wanted, 0o700);
    rmdirSync(mkdtempSync(join(wanted, 'check-')));
    return { folder: wanted };
  } catch (error) {
    const trouble = `Lumari can't use its folder ${wanted} and keeps nothing of this run. ${(error as Error).message}`;
    console.error(trouble);
    return { folder: mkdtempSync(join(tmpdir(), 'lumari-')), trouble };
  }
}

/** Chromium's own offers that have no place in a program: saving passwords, filling in forms, translating. */
const preferences = {
  autofill: { credit_card_enabled: false, profile_enabled: false },
  background_mode: { enabled: false },
  // Each window's place is kept under the address of its blank page, which is never the same again.
  browser: { custom_chrome_frame: false, app_window_placement: {} },
  credentials_enable_service: false,
  profile: { password_manager_enabled: false },
  translate: { enabled: false },
};

/** Chromium's profile lies within the data folder. What Chromium has written there itself stays. */
export function prepareProfile(dataFolder: string): string {
  const profile = join(dataFolder, 'browser');
  const file = join(profile, 'Default', 'Preferences');
  let held: Record<string, object | boolean> = {};
  try {
    held = JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    // The first start; or a damaged file, which Chromium would drop as well.
  }
  const wanted = { ...held };
  for (const [name, value] of Object.entries(preferences)) {
    wanted[name] = typeof value === 'object' ? { ...Object(held[name]), ...value } : value;
  }
  if (!isDeepStrictEqual(held, wanted)) {
    mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 });
    writeFileSync(file, JSON.stringify(wanted), { mode: 0o600 });
  }
  return profile;
}

/**
 * After a crash, the Chromium of the run before may still be ending. It would take the new window and end with it, so
 * the start waits for it, and ends it when it hangs. The caller holds the single instance, so nobody else uses it.
 */
export async function leaveBehind(profile: string): Promise<void> {
  const owner = () => {
    try {
      // "host-1234": the process that uses the profile.
      const id = Number(/-(\d+)$/.exec(readlinkSync(join(profile, 'SingletonLock')))?.[1]);
      const command = readFileSync(`/proc/${id}/cmdline`, 'utf8');
      return command.split('\0').includes(`--user-data-dir=${profile}`) ? id : undefined;
    } catch {
      return undefined;
    }
  };
  for (let tries = 0; owner() && tries < 150; tries++) await wait(20);
  const hanging = owner();
  if (hanging) process.kill(hanging, 'SIGKILL');
}
