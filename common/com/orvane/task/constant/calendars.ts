import { Enumeration } from '#core/Enumeration.ts';

/** Where a calendar event comes from: a subscribed feed or a bound calendar account. */
export class CalendarEventType extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.CalendarEventType';
  static readonly SUBSCRIBE = new CalendarEventType('SUBSCRIBE', 0);
  static readonly PROVIDER = new CalendarEventType('PROVIDER', 1);
  static readonly Companion = CalendarEventType;

  static findByName(name: string | null): CalendarEventType {
    return name === 'SUBSCRIBE' ? CalendarEventType.SUBSCRIBE : CalendarEventType.PROVIDER;
  }
}

/** The server's words for the visibility of a calendar, each at the place of its number. */
const visibilityWords = ['hidden', 'show', 'calendar'];

export const CalendarVisibleStatus = {
  HIDE: 0,
  SHOW: 1,
  CALENDAR_VIEW_ONLY: 2,

  convertMobileShow(word: string | null): number | null {
    const status = visibilityWords.indexOf(word ?? '');
    return status < 0 ? null : status;
  },

  parseMobileShow(status: number | null): string | null {
    return visibilityWords[status ?? -1] ?? null;
  },
} as const;

/** The days around today whose calendar events are loaded; the earlier bound counts where overdue items are wanted. */
export const CalendarParams = { EVENT_LOAD_DAYS_MAX: 90, EVENT_LOAD_DAYS_MAX_OVERDUE: -360 } as const;

export const CalendarBindAccountType = {
  CALDAV: 'caldav',
  ICLOUD: 'icloud',
  EXCHANGE: 'exchange',
  API: 'api',
} as const;
