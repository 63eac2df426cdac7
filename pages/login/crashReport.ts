import { reporting } from '../../shell/config/settings.ts';
import { sendRequest } from './requests.ts';
import { language, SiteStatus } from './site.ts';

export interface CrashEvent {
  message: string;
  /** The URL of the script that threw. */
  script?: string;
  stack?: string;
  tags?: { type?: string };
  extra?: { errorCode?: string };
}

let report = (_: CrashEvent): void => {};

export const reportCrash = (event: CrashEvent): void => report(event);

export const getPageVersion = (): string => '8050';

/** Starts reporting errors in the site's own scripts, if an endpoint is configured. */
export function initCrashReport(): void {
  const endpoint = SiteStatus.isCnSite ? reporting.crashUrl.cnSite : reporting.crashUrl.international;
  if (!SiteStatus.isProductMode || !endpoint) return;
  const url = new URL(endpoint);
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
    // A failed request without an error code is a network or server problem, not a bug in the page.
    if (event.tags?.type === 'apiRequestError' && !event.extra?.errorCode) return;
    const body = JSON.stringify({ ...scope, ...event, tags: { ...event.tags, locale: language } });
    sendRequest({ url: url.href, body }, () => {});
  };
  addEventListener('error', ({ message, filename, error }) =>
    report({ message, script: filename, stack: error?.stack }),
  );
}
