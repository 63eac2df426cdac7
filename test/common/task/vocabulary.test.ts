/*
 * Checks the lookups that turn names, numbers and labels from outside into the program's
 * constants, and some that go the other way. They treat unknown input in three ways: many fall
 * back to a default constant, the calendar visibility conversions return null, and reading an
 * error type throws. The error type test goes through the toJson and fromJson helpers, which stand
 * in for a real JSON encoder and decoder.
 */
import { expect, test } from 'vitest';
import { Constants } from '#task/Constants.ts';
import { CompletedStatus } from '#task/constant/CompletedStatus.ts';
import { ErrorType } from '#task/ErrorType.ts';
import { fromJson, toJson } from '../../json.ts';

const { CalendarEventType, CalendarVisibleStatus, FileType, Kind, LaterConf } = Constants;
const { NotificationMode, PosOfOverdue, PriorityLevel, SortType, SwipeOption } = Constants;

// The lookups run while this table is built, so one that throws stops the whole file from loading,
// not just its own case. They differ in strictness: a kind is found in any case, but "subscribe"
// in lower case falls back to PROVIDER. Sort types can be looked up by label or by ordinal, and
// the two disagree on search: ordinal 7 gives SEARCH, while the label gives USER_ORDER.
test.each([
  ['a kind in any case', Kind.getKind('Checklist'), Kind.CHECKLIST],
  ['a kind by its number', Kind.getKind(3), Kind.NOTE],
  ['a kind from a newer version', Kind.getKind('TABLE'), Kind.TEXT],
  ['a null kind', Kind.getKind(null), Kind.TEXT],
  ['an event of a feed', CalendarEventType.findByName('SUBSCRIBE'), CalendarEventType.SUBSCRIBE],
  ['an event of any other source', CalendarEventType.findByName('subscribe'), CalendarEventType.PROVIDER],
  ['a voice note', FileType.getFileType('VOICE'), FileType.AUDIO],
  ['a file of unknown kind', FileType.getFileType('image'), FileType.OTHER],
  ['a position for overdue tasks', PosOfOverdue.getPosOfOverdue(1), PosOfOverdue.BOTTOM_OF_LIST],
  ['an unknown position', PosOfOverdue.getPosOfOverdue(-1), PosOfOverdue.TOP_OF_LIST],
  ['an unknown pop-up mode', NotificationMode.getNotificationMode(3), NotificationMode.NOT_SHOW_REMINDER_POPUP_WINDOW],
  ['a swipe option’s key', SwipeOption.getSwipeOptionByOption('pin'), SwipeOption.PIN],
  ['a swipe option’s name instead of its key', SwipeOption.getSwipeOptionByOption('PIN'), SwipeOption.NONE],
  ['a "later" setting', LaterConf.getLaterConfByConf('sun'), LaterConf.SUNDAY],
  ['a null "later" setting', LaterConf.getLaterConfByConf(null), LaterConf.NEXT_MONDAY],
  ['a sort label', SortType.getSortType('title'), SortType.LEXICOGRAPHICAL],
  ['the label of a search', SortType.getSortType('search'), SortType.USER_ORDER],
  ['a sort ordinal', SortType.getSortType(7), SortType.SEARCH],
  ['an unknown sort ordinal', SortType.getSortType(17), SortType.USER_ORDER],
])('%s maps to the expected constant', (_, actual, constant) => {
  expect(actual).toBe(constant);
});

// Unknown input gives null in both directions, so a caller has to handle it instead of getting a
// default.
test('calendar visibility round-trips through its server name', () => {
  for (const status of [0, 1, 2]) {
    expect(CalendarVisibleStatus.convertMobileShow(CalendarVisibleStatus.parseMobileShow(status))).toBe(status);
  }
  expect(CalendarVisibleStatus.parseMobileShow(CalendarVisibleStatus.CALENDAR_VIEW_ONLY)).toBe('calendar');
  expect(CalendarVisibleStatus.convertMobileShow('Hidden')).toBeNull();
  expect(CalendarVisibleStatus.parseMobileShow(3)).toBeNull();
});

// The index depends on the menu: TAG is at 1 in the tag list but at 3 in the one with a parent.
// The optional second argument is the default, whose index is used for a type the menu lacks, as
// when QUICK_SORT gives 1 without it and 0 with MODIFIED_TIME. A null default leads to 0.
test('a sort type maps to its menu index, falling back to the default’s index', () => {
  const { ASSIGNEE, DUE_DATE, MODIFIED_TIME, PRIORITY, QUICK_SORT, TAG, USER_ORDER } = SortType;
  const indexes = [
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
  expect(indexes.map(([index]) => index)).toEqual(indexes.map(([, expected]) => expected));
});

// 2 and 4 lie between valid levels but aren't rounded to a neighbour; they become 0 like values
// out of range.
test('an invalid priority is corrected to 0', () => {
  expect([5, 3, 1, 0, 2, 4, 6, -1].map(PriorityLevel.correctErrorValue)).toEqual([5, 3, 1, 0, 0, 0, 0, 0]);
});

// Only 1 and 2 count, so a test for a positive status would wrongly include 3.
test('both done and archived count as completed', () => {
  expect([-1, 0, 1, 2, 3].map(CompletedStatus.isCompleted)).toEqual([false, false, true, true, false]);
});

// Reading must return the very same constant, not a copy. Names are case-sensitive, and a number
// or null is refused before any name is compared. The message quotes the value as JSON, so strings
// appear in quotation marks.
test('a server error round-trips by name, and unknown names throw', () => {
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
