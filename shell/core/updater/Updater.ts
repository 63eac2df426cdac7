import type { App } from '../../App.ts';
import { isRealHost } from '../../config/settings.ts';
import { chooseLanguage } from '../../i18n/index.ts';
import { isRecord } from '../../utils/isRecord.ts';
import { siteUrl } from '../../utils/site.ts';
import { openInBrowser } from '../../windows/links.ts';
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
    this.setState(StateType.Idle);
    const { delay, interval } = this.app.config.updater;
    setTimeout(() => {
      this.check();
      setInterval(() => this.check(), interval).unref();
    }, delay).unref();
  }

  /** Checks at the user's request, which announces a version again even if it was announced before. */
  startToCheck(): Promise<void> {
    this.announced = undefined;
    return this.check();
  }

  quitAndInstall(): void {
    openInBrowser(this.app, new URL('/about/download', siteUrl(this.app.config)));
    this.app.platform.quit();
  }

  skip(version: string): void {
    this.app.storage.set('skipVersion', version);
  }

  private async check(): Promise<void> {
    const { app } = this;
    if (this.state === StateType.CheckingForUpdates) return;
    this.setState(StateType.CheckingForUpdates);
    try {
      const release = await this.latestRelease();
      if (!release || !isNewer(release.version, app.config.apk_version)) {
        return this.setState(StateType.NotAvailableForDownload);
      }
      this.setState(StateType.AvailableForDownload);
      const { version, notes } = release;
      if (version === this.announced || version === app.storage.get('skipVersion')) return;
      this.announced = version;
      showUpdateWindow(app, version, notes);
    } catch (error) {
      app.logger.warn(error);
      this.setState(StateType.Error);
    }
  }

  /** Fetches "latest.json" from the download folder. It holds the version and its release notes by language. */
  private async latestRelease(): Promise<{ version: string; notes: string } | undefined> {
    const url = new URL('latest.json', this.app.config.updater.downloadUrl);
    if (!isRealHost(url)) return undefined;
    const latest: unknown = await (await request(this.app, url)).json();
    if (!isRecord(latest) || typeof latest.version !== 'string' || !/^\d+(\.\d+)*$/.test(latest.version)) {
      throw new Error('The latest release has no version');
    }
    const notes = isRecord(latest.notes) ? latest.notes : {};
    const text = notes[chooseLanguage(this.app.locale)] ?? notes.en;
    return { version: latest.version, notes: typeof text === 'string' ? text : '' };
  }

  private setState(state: UpdateState): void {
    this.state = state;
    this.app.menubar.updateMenuBar();
  }
}

/** Compares versions number by number: 8.0.10 is newer than 8.0.9. */
function isNewer(version: string, than: string): boolean {
  const [current, candidate] = [than, version].map((text) => text.split('.').map(Number));
  const firstDifference = candidate.findIndex((part, index) => part !== (current[index] ?? 0));
  return firstDifference >= 0 && candidate[firstDifference] > (current[firstDifference] ?? 0);
}
