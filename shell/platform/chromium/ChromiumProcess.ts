import { type ChildProcess, spawn } from 'node:child_process';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { setTimeout as delay } from 'node:timers/promises';
import { CommandPipe } from './Commands.ts';
import type { Profile } from './profile.ts';

/** Makes Chromium behave as an application's windows instead of a browser. */
const applicationSwitches = [
  '--class=Lumari',
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  // Only the user can read the profile, and the desktop's keyring could ask for its password at each start.
  '--password-store=basic',
  // A minimised window still has to show reminders on time.
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
];

/** Chromium refuses port 1 as unsafe before it resolves or connects to anything. */
const BLOCKED_URL = 'https://localhost:1/';

/** Turns off the services through which Chromium contacts its vendor. */
const privacySwitches = [
  '--disable-background-networking',
  '--disable-breakpad',
  '--disable-component-update',
  '--disable-default-apps',
  '--disable-domain-reliability',
  '--disable-sync',
  '--disable-features=AutofillServerCommunication,NetworkTimeServiceQuerying,OptimizationHints',
  // The account check, push messaging and on-demand components can't be turned off, only redirected.
  `--gaia-url=${BLOCKED_URL}`,
  `--gcm-checkin-url=${BLOCKED_URL}`,
  `--component-updater=url-source=${BLOCKED_URL}`,
];

/** How much of the end of Chromium's error output is kept for a failure report, in characters. */
const MAX_OUTPUT_LENGTH = 2000;
/** Child processes inherit the error pipe and may keep it open after Chromium's exit. */
const OUTPUT_TIMEOUT_MS = 200;

/** Chromium's main process. It exits by itself when its command pipe closes. */
export class ChromiumProcess {
  readonly pipe: CommandPipe;
  /** Resolves when the process has ended, with the reason and its last error output. */
  readonly ended: Promise<string>;
  readonly #child: ChildProcess;
  readonly #profileSwitches: string[];
  readonly #env: NodeJS.ProcessEnv;
  #killReason?: string;

  constructor(
    private readonly executable: string,
    profile: Profile,
    switches: string[],
  ) {
    // Unless it is under test, Chromium shows a warning about some of our switches above the page.
    this.#profileSwitches = [`--user-data-dir=${profile.folder}`, '--test-type'];
    // Chromium has no sandbox for root.
    if (process.getuid?.() === 0) this.#profileSwitches.push('--no-sandbox');
    // By default crash reports go to the folder of the user's own browser.
    this.#env = { ...process.env, BREAKPAD_DUMP_LOCATION: join(profile.folder, 'Crash Reports') };
    if (profile.isTemporary) this.#env.TMPDIR = profile.folder;

    const args = [...this.#profileSwitches, '--remote-debugging-pipe', ...applicationSwitches, ...privacySwitches];
    this.#child = spawn(executable, [...args, ...switches], {
      stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
      // Ctrl+C in a terminal is for the main process, which then closes Chromium cleanly.
      detached: true,
      env: this.#env,
    });
    this.pipe = new CommandPipe(this.#child.stdio[3] as Writable, this.#child.stdio[4] as Readable);
    this.ended = this.#waitForExit();
    this.ended.then(() => this.pipe.end());
  }

  /** Starts a second process with the same profile, which hands its switch to the running one and exits. */
  forward(commandLineSwitch: string): void {
    const args = [...this.#profileSwitches, commandLineSwitch];
    const child = spawn(this.executable, args, { stdio: 'ignore', env: this.#env });
    // If this fails, the caller times out waiting for the window.
    child.once('error', () => {});
    this.ended.then(() => child.kill('SIGKILL'));
  }

  kill(reason: string): void {
    this.#killReason ??= reason;
    this.#child.kill('SIGKILL');
  }

  async #waitForExit(): Promise<string> {
    const child = this.#child;
    let output = '';
    child.stderr?.setEncoding('utf8').on('data', (text: string) => {
      output = (output + text).slice(-MAX_OUTPUT_LENGTH);
    });
    const outputRead = new Promise((resolve) => child.once('close', resolve));
    const reason = await new Promise<string>((resolve) => {
      child.once('error', (error) => resolve(`Chromium could not be started: ${error.message}`));
      child.once('exit', (code, signal) => {
        resolve(this.#killReason ?? `Chromium ended with ${signal ? `signal ${signal}` : `exit code ${code}`}.`);
      });
    });
    if (child.exitCode !== 0) await Promise.race([outputRead, delay(OUTPUT_TIMEOUT_MS)]);
    return output.trim() ? `${reason} Its last output:\n${output.trim()}` : reason;
  }
}
