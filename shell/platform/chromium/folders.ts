import { createHash, randomUUID } from 'node:crypto';
import {
  chmodSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  realpathSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';

/** Returns the path of the per-user data folder, following the operating system's convention. */
export function userDataFolder(): string {
  const { env, platform } = process;
  // Set by `npm run dev`. Changing XDG_CONFIG_HOME instead would also affect Chromium and xdg-open, and only on Linux.
  if (env.LUMARI_DEV_DATA_FOLDER) return env.LUMARI_DEV_DATA_FOLDER;
  if (platform === 'win32') return join(env.APPDATA || join(homedir(), 'AppData', 'Roaming'), 'lumari');
  if (platform === 'darwin') return join(homedir(), 'Library', 'Application Support', 'lumari');
  return join(env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'lumari');
}

/**
 * Returns the path of the browser profile that belongs to a data folder. A Chromium installed as a snap can't read
 * hidden folders such as ~/.config, only its own folder.
 */
export function profileFolder(dataFolder: string, chromium: string): string {
  if (!isSnap(chromium)) return join(dataFolder, 'browser');
  const isDefault = dataFolder === join(homedir(), '.config', 'lumari');
  const suffix = isDefault ? '' : `-${createHash('sha256').update(dataFolder).digest('hex').slice(0, 24)}`;
  return join(homedir(), 'snap', 'chromium', 'common', `lumari${suffix}`);
}

/** Larger than any script that only starts Chromium, and much smaller than Chromium. */
const MAX_SCRIPT_BYTES = 64 * 1024;

/** A snap's command, such as /snap/bin/chromium, is a link to the program "snap". */
function isSnap(executable: string): boolean {
  const file = realpathSync(executable);
  if (/^\/snap\/|\/snap$/.test(file)) return true;
  // Ubuntu's /usr/bin/chromium-browser is a script that runs the snap's command.
  return statSync(file).size <= MAX_SCRIPT_BYTES && readFileSync(file, 'utf8').includes('/snap/bin/');
}

export interface DataFolder {
  path: string;
  /** True if the disk is full: existing files can be read, but nothing can be written. */
  isFull: boolean;
  /** Set when `path` is a temporary replacement: an explanation for the user. */
  problem?: string;
}

const reasonsByErrorCode = new Map([
  ['ENOTDIR', 'A file is in its way.'],
  ['EEXIST', 'A file is in its way.'],
  ['EACCES', 'You have no permission to write there.'],
  ['EPERM', 'You have no permission to write there.'],
  ['EROFS', 'The disk is read-only.'],
  ['ENOSPC', 'The disk is full.'],
  ['EDQUOT', 'The disk is full.'],
]);

const errorCode = (error: unknown) => (error as NodeJS.ErrnoException).code ?? '';

/**
 * Creates the data folder, accessible to the user only. If it is unusable, returns a temporary one, because Chromium
 * would silently fall back to the user's own browser profile. A full disk is no such case: the tasks must stay readable.
 */
export function prepareDataFolder(preferredPath: string): DataFolder {
  try {
    mkdirSync(preferredPath, { recursive: true, mode: 0o700 });
    chmodSync(preferredPath, 0o700);
    return { path: preferredPath, isFull: !hasFreeSpace(preferredPath) };
  } catch (error) {
    const reason = reasonsByErrorCode.get(errorCode(error)) ?? (error as Error).message;
    const problem = `Lumari can't use its folder ${preferredPath}, so nothing will be saved. ${reason}`;
    console.error(problem);
    return { path: makeTemporaryFolder(), isFull: false, problem };
  }
}

/** Large enough not to fit into an inode or a leftover block. */
const PROBE_BYTES = 64 * 1024;

/** Tries to write a test file. Throws if that fails for any reason other than a lack of space. */
function hasFreeSpace(folder: string): boolean {
  const probe = join(folder, `lumari-probe-${randomUUID()}`);
  try {
    writeFileSync(probe, Buffer.alloc(PROBE_BYTES));
    return true;
  } catch (error) {
    if (['ENOSPC', 'EDQUOT'].includes(errorCode(error))) return false;
    throw error;
  } finally {
    rmSync(probe, { force: true });
  }
}

/**
 * Creates a private folder for this run. The system's temporary folder may be on the same full disk, so in-memory file
 * systems are tried next.
 */
export function makeTemporaryFolder(): string {
  for (const parent of [tmpdir(), process.env.XDG_RUNTIME_DIR, '/dev/shm']) {
    try {
      if (parent && hasFreeSpace(parent)) return mkdtempSync(join(parent, 'lumari-'));
    } catch {
      // Missing or read-only: try the next one.
    }
  }
  throw new Error('Lumari finds no folder with free space.');
}
