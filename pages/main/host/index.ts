import { RecurrenceGenerator } from '#recurrence/index.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/index.ts';
import { CalendarWrapperUtils, LogLevel } from '#task/index.ts';
import { type Tools, ToolsManager } from '#task/platform/index.ts';
import { Log, type LogInterface } from '#task/util/index.ts';
import { DateService } from './DateService.ts';
import { createFilterService, type ListsAndTags } from './filterService.ts';
import { officialDays } from './officialDays.ts';

export { LAST_OFFICIAL_YEAR } from './officialDays.ts';

export interface HostSettings {
  timeZone?: string;
  /** A function that returns the time, or a fixed time, in epoch milliseconds. */
  now?: number | (() => number);
  locale?: string;
  /** 1 = Sunday to 7 = Saturday. */
  firstDayOfWeek?: number;
  /** The signed-in user's id on the server. */
  userId?: string;
  /** The lists and tags that smart lists can refer to. Their current values are read on every call. */
  listsAndTags?: ListsAndTags;
}

/** Installs every service that the library needs. Settings that are left out default to the platform's. */
export function installHost({
  timeZone = Intl.DateTimeFormat().resolvedOptions().timeZone,
  now = Date.now,
  locale = Intl.DateTimeFormat().resolvedOptions().locale,
  firstDayOfWeek = firstDayOfWeekIn(locale),
  userId = '',
  listsAndTags,
}: HostSettings = {}): void {
  CalendarWrapperUtils.dateConvert = new DateService({
    timeZone,
    now: typeof now === 'number' ? () => now : now,
    firstDayOfWeek,
  });
  ToolsManager.getInstance().tools = {
    getUUID: () => crypto.randomUUID(),
    getDefaultLocale: () => locale,
    getCurrentRemoteUserId: () => userId,
    getUserId: () => userId,
  } satisfies Tools;
  QueryFilterHelper.queryFilterService = listsAndTags ? createFilterService(listsAndTags) : null;
  Log.logArray = [consoleSink];
  RecurrenceGenerator.getInstance().init(officialDays);
}

const WRITERS = new Map([
  [LogLevel.LOG_ERROR, console.error],
  [LogLevel.LOG_WARN, console.warn],
  [LogLevel.LOG_INFO, console.info],
]);

const consoleSink: LogInterface = {
  log: (message, level) => (WRITERS.get(level) ?? console.debug)(message),
  // This build sends no error reports.
  sendErrorToServer() {},
};

/** `Intl` counts Monday as 1 and Sunday as 7. Older engines have the property `weekInfo` instead of the method. */
function firstDayOfWeekIn(tag: string): number {
  const locale = new Intl.Locale(tag) as Intl.Locale & {
    getWeekInfo?(): { firstDay: number };
    weekInfo?: { firstDay: number };
  };
  const firstDay = (locale.getWeekInfo?.() ?? locale.weekInfo)?.firstDay ?? 1;
  return (firstDay % 7) + 1;
}
