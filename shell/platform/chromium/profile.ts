import { mkdirSync, readFileSync, readlinkSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { type DataFolder, makeTemporaryFolder, profileFolder } from './folders.ts';

/** The folder in which Chromium keeps cookies, local storage and caches. */
export interface Profile {
  folder: string;
  /** True if the profile was created for this run and must be deleted on exit. */
  isTemporary: boolean;
}

/** Turns off browser features that don't belong in an application: saving passwords, autofill, translation. */
const preferences = {
  autofill: { credit_card_enabled: false, profile_enabled: false },
  background_mode: { enabled: false },
  // Window positions are stored per blank URL, which never repeats, so they would only pile up.
  browser: { custom_chrome_frame: false, app_window_placement: {} },
  credentials_enable_service: false,
  profile: { password_manager_enabled: false },
  translate: { enabled: false },
};

/** How long the Chromium of a crashed run may take to exit by itself. */
const EXIT_TIMEOUT_MS = 3000;
const POLL_INTERVAL_MS = 20;

/**
 * Returns a profile that is ready to use: the data folder's or, as Chromium can't start on a full disk, a temporary
 * one. The caller must hold the single-instance lock.
 */
export async function prepareProfile({ path, isFull, problem }: DataFolder, chromium: string): Promise<Profile> {
  // A temporary data folder is deleted on exit, and its profile with it.
  const permanent = problem ? join(path, 'browser') : profileFolder(path, chromium);
  await releaseProfile(permanent);
  const folder = isFull ? makeTemporaryFolder() : permanent;
  writePreferences(folder);
  return { folder, isTemporary: isFull };
}

/** Merges our preferences into those that Chromium has written. */
function writePreferences(profile: string): void {
  const file = join(profile, 'Default', 'Preferences');
  let stored: Record<string, object | boolean> = {};
  try {
    stored = { ...JSON.parse(readFileSync(file, 'utf8')) };
  } catch {
    // The first start, or a damaged file, which Chromium would discard as well.
  }
  const merged = { ...stored };
  for (const [name, value] of Object.entries(preferences)) {
    merged[name] = typeof value === 'object' ? { ...Object(stored[name]), ...value } : value;
  }
  if (!isDeepStrictEqual(stored, merged)) {
    mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 });
    writeFileSync(file, JSON.stringify(merged), { mode: 0o600 });
  }
}

/**
 * After a crash the previous Chromium may still be running, and would take over the new window. Waits for it to exit,
 * kills it if it hangs, and removes its lock: Chromium never breaks a lock that names another host.
 */
async function releaseProfile(profile: string): Promise<void> {
  const lock = join(profile, 'SingletonLock');
  const pid = readLockOwner(lock);
  if (pid === undefined) return;
  const hasExited = async () => {
    for (let waited = 0; waited < EXIT_TIMEOUT_MS; waited += POLL_INTERVAL_MS) {
      if (!usesProfile(pid, profile)) return true;
      await delay(POLL_INTERVAL_MS);
    }
    return !usesProfile(pid, profile);
  };
  if (!(await hasExited())) {
    process.kill(pid, 'SIGKILL');
    await hasExited();
  }
  rmSync(lock, { force: true });
}

/** The lock is a symbolic link to "hostname-pid". */
function readLockOwner(lock: string): number | undefined {
  try {
    return Number(readlinkSync(lock).split('-').at(-1));
  } catch {
    return undefined;
  }
}

/** Whether the process runs with this profile. The pid in a stale lock may have been reused by an unrelated process. */
function usesProfile(pid: number, profile: string): boolean {
  try {
    // Arguments are separated by zero bytes until Chromium rewrites its command line with spaces.
    const commandLine = readFileSync(`/proc/${pid}/cmdline`, 'utf8').replaceAll('\0', ' ');
    return `${commandLine} `.includes(` --user-data-dir=${profile} `);
  } catch {
    return false;
  }
}
