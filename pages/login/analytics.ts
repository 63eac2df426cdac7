import { reporting } from '../../shell/config/settings.ts';
import { makeObjectId } from './makeObjectId.ts';
import { postRequest } from './requests.ts';
import { QeDeviceInfo, SiteStatus } from './site.ts';

export interface TrackRecord {
  kind: 'biz' | 'app' | 'activity';
  type: string;
  ctype: string;
  /** In epoch milliseconds. */
  time: number;
  did: string;
  id: string;
  userCode?: string;
  data: Record<string, unknown> & { label: string };
}

export function sendTrackRecord(record: TrackRecord, onSuccess = () => {}, onFailure = () => {}): Promise<void> {
  return new Promise((resolve) => {
    postRequest(reporting.eventUrl, JSON.stringify(record), (_, status) => {
      if (status === 200) onSuccess();
      else onFailure();
      resolve();
    });
  });
}

/** Sends an analytics event, if an endpoint is configured. */
export async function trackEvent(record: TrackRecord): Promise<void> {
  if (!reporting.eventUrl) return;
  await sendTrackRecord(record).catch(() => {});
  if (SiteStatus.isCnSite) return;
  const commands = (window as unknown as Record<string, unknown[] | undefined>)[reporting.tagManager.queue];
  commands?.push([`new.${record.type}`, record.ctype, record.data.label || '']);
}

/** `options` are merged into the record's data, where a `label` among them overrides the argument. */
type Track = (type?: string, ctype?: string, label?: string, options?: Record<string, unknown>) => void;

const trackerOf =
  (kind: TrackRecord['kind']): Track =>
  (type = '', ctype = '', label = '', options = {}) => {
    try {
      const data = { label, ...(kind === 'biz' && { group: getAbGroups() }), ...options };
      const { userCode } = SiteStatus.user ?? {};
      const { id: did } = QeDeviceInfo;
      void trackEvent({ kind, type, ctype, time: Date.now(), did, id: makeObjectId(), userCode, data }).catch(() => {});
    } catch {
      // An analytics failure must never affect signing in.
    }
  };

export const trackBizEvent = trackerOf('biz');
export const trackAppEvent = trackerOf('app');
export const trackActivityEvent = trackerOf('activity');

/** Returns the A/B test groups of this device and its user, without duplicates. */
export function getAbGroups(): unknown[] {
  const stored = (key: string) => Object.values(JSON.parse(localStorage.getItem(key) ?? '{}'));
  try {
    const username = SiteStatus.user?.username;
    return [...new Set([...stored('abTesterGroup'), ...(username ? stored(`${username}/abUserTesterGroup`) : [])])];
  } catch {
    return [];
  }
}
