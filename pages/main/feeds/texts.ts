/*
 * Supplies the English and Chinese wording for subscribed calendars and turns a feed failure into
 * a sentence for the user. Both languages carry the same keys, and entries that contain a time,
 * name or reason are functions, because the position of the inserted text differs by language. The
 * wording is fetched by calling the text functions at the moment of use, not once at load.
 */
import { defineTexts } from '../locale.ts';
import { failureTexts } from '../state/failures.ts';
import type { FeedFailure } from './Feeds.ts';

export const texts = defineTexts({
  en: {
    event: 'Event',
    allDay: 'All day',
    // Takes a time that is already formatted: "9:00" gives "From 9:00" here and "9:00开始" in
    // Chinese, where the time comes first.
    from: (time: string) => `From ${time}`,
    until: (time: string) => `Until ${time}`,
    feeds: 'Subscribed calendars',
    addFeed: 'Add calendar',
    add: 'Add',
    url: 'URL',
    urlHint: 'Paste a calendar’s iCalendar (.ics) link. Its events are updated once a day.',
    downloading: 'Downloading…',
    remove: 'Remove',
    removeNamed: (name: string) => `Remove “${name}”`,
    removeQuestion: (name: string) => `Remove “${name}”?`,
    removeWarning: 'Its events will no longer be shown here. The calendar itself isn’t changed.',
    // Adds no closing punctuation, so the reason must be a full sentence with its own, like those
    // under `failures`.
    notUpdated: (reason: string) => `Not updated. ${reason}`,
    cut: 'Its repeating events aren’t shown: there are too many.',
    failures: {
      badUrl: 'Enter a link that begins with https://, http:// or webcal://.',
      unreachable: 'The server can’t be reached. Check your connection.',
      timeout: 'The server took too long to answer.',
      tooLarge: 'The calendar is larger than 20 MB.',
      tooManyEvents: 'The calendar has too many events.',
      denied: 'The server refused access. The link may have expired.',
      notFound: 'There is no calendar at this link.',
      serverError: 'The server reported an error.',
      notCalendar: 'The download isn’t a calendar, or it is incomplete.',
      alreadyAdded: 'You have already added this calendar.',
    },
  },
  zh: {
    event: '日程',
    allDay: '全天',
    from: (time) => `${time}开始`,
    until: (time) => `${time}结束`,
    feeds: '订阅的日历',
    addFeed: '添加日历',
    add: '添加',
    url: '网址',
    urlHint: '粘贴日历的 iCalendar（.ics）链接。其中的日程每天更新一次。',
    downloading: '正在下载…',
    remove: '移除',
    removeNamed: (name) => `移除“${name}”`,
    removeQuestion: (name) => `移除“${name}”？`,
    removeWarning: '这里将不再显示它的日程。日历本身不受影响。',
    notUpdated: (reason) => `未能更新。${reason}`,
    cut: '重复日程过多，未能显示。',
    failures: {
      badUrl: '请输入以 https://、http:// 或 webcal:// 开头的链接。',
      unreachable: '无法连接服务器，请检查网络。',
      timeout: '服务器响应超时。',
      tooLarge: '日历超过了20 MB。',
      tooManyEvents: '日历中的日程过多。',
      denied: '服务器拒绝访问，链接可能已失效。',
      notFound: '这个链接没有对应的日历。',
      serverError: '服务器出错了。',
      notCalendar: '下载的内容不是日历，或者不完整。',
      alreadyAdded: '你已经添加过这个日历。',
    },
  },
});

/**
 * `notSaved` has no entry under `failures`, so its wording comes from the shared failure texts.
 * The check must come first, since it also narrows the type to the keys that `failures` does have.
 */
export const failureText = (failure: FeedFailure): string =>
  failure === 'notSaved' ? failureTexts().notSaved : texts().failures[failure];
