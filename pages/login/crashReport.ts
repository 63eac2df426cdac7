import { reporting } from '../../shell/config/settings.ts';
import { sendRequest } from './requests.ts';
import { language, SiteStatus } from './site.ts';

export interface CrashEvent {
  message: string;
  /** The script that failed. */
  script?: string;
  stack?: string;
  tags?: { type?: string };
  extra?: { errorCode?: string };
}

let report = (_: CrashEvent): void => {};

export const reportCrash = (event: CrashEvent): void => report(event);

export const getPageVersion = (): string => '8050';

/** Reports errors of the site's own scripts, where the settings name somebody to report to. */
export function initCrashReport(): void {
  const address = SiteStatus.isCnSite ? reporting.crashAddress.cnSite : reporting.crashAddress.international;
  if (!SiteStatus.isProductMode || !address) return;
  const url = new URL(address);
  url.searchParams.set('key', url.username);
  url.username = '';
  const scope = {
    environment: 'production',
    release: `sites@${getPageVersion()}`,
    user: SiteStatus.user?.username,
  };
  report = (event) => {
    if (event.script && !event.script.startsWith(SiteStatus.cdn)) return;
    console.info('event: ', event);
    // A request that only failed to arrive says nothing about the program.
    if (event.tags?.type === 'apiRequestError' && !event.extra?.errorCode) return;
    const body = JSON.stringify({ ...scope, ...event, tags: { ...event.tags, locale: language } });
    sendRequest({ url: url.href, body }, () => {});
  };
  addEventListener('error', ({ message, filename, error }) =>
    report({ message, script: filename, stack: error?.stack }),
  );
}
