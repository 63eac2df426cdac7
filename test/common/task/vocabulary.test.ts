import { expect, test } from 'vitest';
import { Constants } from '#task/Constants.ts';
import { CompletedStatus } from '#task/constant/CompletedStatus.ts';
import { ErrorType } from '#task/ErrorType.ts';
import { fromJson, toJson } from '../../../pages/main/host/json.ts';

const { CalendarEventType, CalendarVisibleStatus, FileType, Kind, LaterConf } = Constants;
const { NotificationMode, PosOfOverdue, PriorityLevel, SortType, SwipeOption } = Constants;

test.each([
  ['a kind in any case', Kind.getKind('Checklist'), Kind.CHECKLIST],
  ['a kind by its number', Kind.getKind(3), Kind.NOTE],
  ['a kind of a later version', Kind.getKind('TABLE'), Kind.TEXT],
  ['no kind', Kind.getKind(null), Kind.TEXT],
  ['an event of a feed', CalendarEventType.findByName('SUBSCRIBE'), CalendarEventType.SUBSCRIBE],
  ['an event of any other source', CalendarEventType.findByName('subscribe'), CalendarEventType.PROVIDER],
  ['a voice note', FileType.getFileType('VOICE'), FileType.AUDIO],
  ['a file of unknown kind', FileType.getFileType('image'), FileType.OTHER],
  ['a place for overdue tasks', PosOfOverdue.getPosOfOverdue(1), PosOfOverdue.BOTTOM_OF_LIST],
  ['an unknown place', PosOfOverdue.getPosOfOverdue(-1), PosOfOverdue.TOP_OF_LIST],
  ['an unknown pop-up mode', NotificationMode.getNotificationMode(3), NotificationMode.NOT_SHOW_REMINDER_POPUP_WINDOW],
  ['a swipe by its word', SwipeOption.getSwipeOptionByOption('pin'), SwipeOption.PIN],
  ['a swipe by its name', SwipeOption.getSwipeOptionByOption('PIN'), SwipeOption.NONE],
  ['a later day', LaterConf.getLaterConfByConf('sun'), LaterConf.SUNDAY],
  ['no later day', LaterConf.getLaterConfByConf(null), LaterConf.NEXT_MONDAY],
  ['a sort label', SortType.getSortType('title'), SortType.LEXICOGRAPHICAL],
  ['the label of a search', SortType.getSortType('search'), SortType.USER_ORDER],
  ['a sort ordinal', SortType.getSortType(7), SortType.SEARCH],
  ['an unknown sort ordinal', SortType.getSortType(17), SortType.USER_ORDER],
])('%s is read as its entry', (_, read, entry) => {
  expect(read).toBe(entry);
});

test('calendar visibility travels as a word and back', () => {
  for (const status of [0, 1, 2]) {
    expect(CalendarVisibleStatus.convertMobileShow(CalendarVisibleStatus.parseMobileShow(status))).toBe(status);
  }
  expect(CalendarVisibleStatus.parseMobileShow(CalendarVisibleStatus.CALENDAR_VIEW_ONLY)).toBe('calendar');
  expect(CalendarVisibleStatus.convertMobileShow('Hidden')).toBeNull();
  expect(CalendarVisibleStatus.parseMobileShow(3)).toBeNull();
});

test('a sort type stands at its place among the choices of a list, else at that of the default', () => {
  const { ASSIGNEE, DUE_DATE, MODIFIED_TIME, PRIORITY, QUICK_SORT, TAG, USER_ORDER } = SortType;
  const places = [
    [SortType.getOrdinalCorrect(PRIORITY), 4],
    [SortType.getOrdinalCorrect(QUICK_SORT), 1],
    [SortType.getOrdinalCorrect(QUICK_SORT, MODIFIED_TIME), 0],
    [SortType.getOrdinalCorrect(MODIFIED_TIME, TAG), 1],
    [SortType.getNoteOrdinalCorrect(ASSIGNEE, TAG), 4],
    [SortType.getNoteOrdinalCorrect(PRIORITY, TAG), 3],
    [SortType.getNoteOrdinalCorrect(DUE_DATE, null), 0],
    [SortType.getTagListOrdinalCorrect(TAG), 1],
    [SortType.getTagListOrdinalCorrectWithParent(TAG), 3],
    [SortType.getTagListOrdinalCorrectWithParent(USER_ORDER), 1],
  ];
  expect(places.map(([place]) => place)).toEqual(places.map(([, expected]) => expected));
});

test('a priority that no task can have counts as none', () => {
  expect([5, 3, 1, 0, 2, 4, 6, -1].map(PriorityLevel.correctErrorValue)).toEqual([5, 3, 1, 0, 0, 0, 0, 0]);
});

test('an archived task is completed under either numbering of the two closed states', () => {
  expect([-1, 0, 1, 2, 3].map(CompletedStatus.isCompleted)).toEqual([false, false, true, true, false]);
});

test('a server error is written as its name and read back from it', () => {
  const serializer = ErrorType.serializer();
  for (const error of ErrorType.values()) {
    expect(toJson(serializer, error)).toBe(error.name);
    expect(fromJson(serializer, error.name)).toBe(error);
  }
  for (const unknown of ['no_habit', 'ERROR_OF_A_LATER_SERVER', 7, null]) {
    expect(() => fromJson(serializer, unknown)).toThrow(
      `com.orvane.task.ErrorType has no value ${JSON.stringify(unknown)}`,
    );
  }
});
