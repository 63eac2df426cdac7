import { Enumeration } from '#core/Enumeration.ts';

/** The source of a calendar event: a subscribed feed or a linked calendar account. */
export class CalendarEventType extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.CalendarEventType';
  static readonly SUBSCRIBE = new CalendarEventType('SUBSCRIBE', 0);
  static readonly PROVIDER = new CalendarEventType('PROVIDER', 1);
  static readonly Companion = CalendarEventType;

  static findByName(name: string | null): CalendarEventType {
    return name === 'SUBSCRIBE' ? CalendarEventType.SUBSCRIBE : CalendarEventType.PROVIDER;
  }
}

/** The server's names for calendar visibility, indexed by `CalendarVisibleStatus` value. */
const visibilityNames = ['hidden', 'show', 'calendar'];

export const CalendarVisibleStatus = {
  HIDE: 0,
  SHOW: 1,
  CALENDAR_VIEW_ONLY: 2,

  convertMobileShow(name: string | null): number | null {
    const status = visibilityNames.indexOf(name ?? '');
    return status < 0 ? null : status;
  },

  parseMobileShow(status: number | null): string | null {
    return visibilityNames[status ?? -1] ?? null;
  },
} as const;

/**
 * The range for loading calendar events, in days from today. The negative bound applies if overdue items are included.
 */
export const CalendarParams = { EVENT_LOAD_DAYS_MAX: 90, EVENT_LOAD_DAYS_MAX_OVERDUE: -360 } as const;

export const CalendarBindAccountType = {
  CALDAV: 'caldav',
  ICLOUD: 'icloud',
  EXCHANGE: 'exchange',
  API: 'api',
} as const;
