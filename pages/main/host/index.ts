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
  /** The clock, or the instant at which it stands still, in epoch milliseconds. */
  now?: number | (() => number);
  locale?: string;
  /** 1 = Sunday to 7 = Saturday. */
  firstDayOfWeek?: number;
  /** The signed-in user as the server knows them. */
  userId?: string;
  /** What smart lists can refer to. It is read anew on every question. */
  listsAndTags?: ListsAndTags;
}

/** Gives the library everything it asks of its host. What is not set is as the platform has it. */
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
  // The page's console is all that this build reports to.
  sendErrorToServer() {},
};

/** The platform counts Monday as 1 and Sunday as 7; older ones have a property where newer ones have a method. */
function firstDayOfWeekIn(tag: string): number {
  const locale = new Intl.Locale(tag) as Intl.Locale & {
    getWeekInfo?(): { firstDay: number };
    weekInfo?: { firstDay: number };
  };
  const firstDay = (locale.getWeekInfo?.() ?? locale.weekInfo)?.firstDay ?? 1;
  return (firstDay % 7) + 1;
}
