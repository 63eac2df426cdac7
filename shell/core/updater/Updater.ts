import type { App } from '../../App.ts';
import { chooseLanguage } from '../../i18n/index.ts';
import { isRecord } from '../../utils/isRecord.ts';
import { isRealHost, siteAddress } from '../../utils/site.ts';
import { leaveFor } from '../../windows/links.ts';
import { showUpdateWindow } from '../../windows/update.ts';
import { request } from '../http.ts';
import { StateType, type UpdateState } from './stateType.ts';

/**
 * Checks for new versions and announces them. The program can't replace itself on any supported system, so updating
 * means opening the download page.
 */
export class Updater {
  state: UpdateState = StateType.Uninitialized;
  /** The version already announced in this run. Automatic checks don't announce it again. */
  private announced?: string;

  constructor(private readonly app: App) {}

  /** Schedules a check shortly after the start, and then at regular intervals. */
  start(): void {
    this.enter(StateType.Idle);
    const { delay, interval } = this.app.config.updater;
    setTimeout(() => {
      this.look();
      setInterval(() => this.look(), interval).unref();
    }, delay).unref();
  }

  /** Checks at the user's request, which announces a version again even if it was announced before. */
  startToCheck(): Promise<void> {
    this.announced = undefined;
    return this.look();
  }

  quitAndInstall(): void {
    leaveFor(this.app, new URL('/about/download', siteAddress(this.app.config)));
    this.app.platform.quit();
  }

  skip(version: string): void {
    this.app.storage.set('skipVersion', version);
  }

  private async look(): Promise<void> {
    const { app } = this;
    if (this.state === StateType.CheckingForUpdates) return;
    this.enter(StateType.CheckingForUpdates);
    try {
      const release = await this.latestRelease();
      if (!release || !isNewer(release.version, app.config.apk_version)) {
        return this.enter(StateType.NotAvailableForDownload);
      }
      this.enter(StateType.AvailableForDownload);
      const { version, notes } = release;
      if (version === this.announced || version === app.storage.get('skipVersion')) return;
      this.announced = version;
      showUpdateWindow(app, version, notes);
    } catch (error) {
      app.logger.warn(error);
      this.enter(StateType.Error);
    }
  }

  /** Fetches "latest.json" from the download folder. It holds the version and its release notes by language. */
  private async latestRelease(): Promise<{ version: string; notes: string } | undefined> {
    const address = new URL('latest.json', this.app.config.updater.downloadUrl);
    if (!isRealHost(address)) return undefined;
    const latest: unknown = await (await request(this.app, address)).json();
    if (!isRecord(latest) || typeof latest.version !== 'string' || !/^\d+(\.\d+)*$/.test(latest.version)) {
      throw new Error('The latest release has no version');
    }
    const notes = isRecord(latest.notes) ? latest.notes : {};
    const text = notes[chooseLanguage(this.app.locale)] ?? notes.en;
    return { version: latest.version, notes: typeof text === 'string' ? text : '' };
  }

  private enter(state: UpdateState): void {
    this.state = state;
    this.app.menubar.updateMenuBar();
  }
}

/** Compares versions number by number: 8.0.10 is newer than 8.0.9. */
function isNewer(version: string, than: string): boolean {
  const [ours, theirs] = [than, version].map((text) => text.split('.').map(Number));
  const at = theirs.findIndex((part, index) => part !== (ours[index] ?? 0));
  return at >= 0 && theirs[at] > (ours[at] ?? 0);
}
