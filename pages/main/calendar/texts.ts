/*
 * Holds the calendar's wording in English and Chinese, and finds the display name of a second
 * calendar. That lookup first turns the calendar into its repeat rule name, such as "hebcal" into
 * "HEBCAL"; "none" is handled before it because the table has no such key.
 */
import { defineTexts } from '../locale.ts';
import { texts as repeatTexts } from '../repeat/texts.ts';
import { REPEAT_CALENDARS, type SecondCalendar } from './dayLabels.ts';

export const texts = defineTexts({
  en: {
    calendar: 'Calendar',
    previous: 'Previous month',
    next: 'Next month',
    today: 'Today',
    emptyDay: 'Nothing is planned. Tasks with this date and events of your calendars show here.',
    futureRepeat: 'Future repeat',
    secondCalendar: 'Second calendar',
    noSecondCalendar: 'No second calendar',
  },
  zh: {
    calendar: '日历',
    previous: '上个月',
    next: '下个月',
    today: '今天',
    emptyDay: '这天没有安排。定在这天的任务，以及订阅的日历中的日程，会显示在这里。',
    futureRepeat: '以后的重复',
    secondCalendar: '其他历法',
    noSecondCalendar: '不显示其他历法',
  },
});

/** The calendars have the same names as in the repeat editor. */
export const secondCalendarName = (calendar: SecondCalendar): string =>
  calendar === 'none' ? texts().noSecondCalendar : repeatTexts().calendars[REPEAT_CALENDARS[calendar]];
