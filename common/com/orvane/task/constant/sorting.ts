import { Enumeration } from '#core/Enumeration.ts';

/** Maps a sort type's name to its index in a sort menu. */
type SortMenu = Readonly<Partial<Record<string, number>>>;

const listDefaults: SortMenu = {
  USER_ORDER: 0,
  PROJECT: 0,
  DUE_DATE: 1,
  LEXICOGRAPHICAL: 2,
  TAG: 3,
  PRIORITY: 4,
  ASSIGNEE: 5,
};
const listMenu: SortMenu = { ...listDefaults, CREATED_TIME: 0, MODIFIED_TIME: 1 };
const noteMenu: SortMenu = { CREATED_TIME: 0, MODIFIED_TIME: 1, LEXICOGRAPHICAL: 2, TAG: 3, ASSIGNEE: 4 };
const tagMenu: SortMenu = { PROJECT: 0, DUE_DATE: 1, LEXICOGRAPHICAL: 2, PRIORITY: 3 };
const parentTagMenu: SortMenu = { PROJECT: 0, DUE_DATE: 1, LEXICOGRAPHICAL: 2, TAG: 3, PRIORITY: 4 };

/** The order in which the tasks and notes of a list are shown. The labels are stored and sent to the server. */
export class SortType extends Enumeration {
  static readonly typeName = 'com.orvane.task.Constants.SortType';
  static readonly DUE_DATE = new SortType('DUE_DATE', 0, 'dueDate');
  static readonly USER_ORDER = new SortType('USER_ORDER', 1, 'sortOrder');
  static readonly LEXICOGRAPHICAL = new SortType('LEXICOGRAPHICAL', 2, 'title');
  static readonly QUICK_SORT = new SortType('QUICK_SORT', 3, 'quickSort');
  static readonly PRIORITY = new SortType('PRIORITY', 4, 'priority');
  static readonly ASSIGNEE = new SortType('ASSIGNEE', 5, 'assignee');
  static readonly UNKNOWN = new SortType('UNKNOWN', 6, 'unknown');
  static readonly SEARCH = new SortType('SEARCH', 7, 'search');
  static readonly PROJECT = new SortType('PROJECT', 8, 'project');
  static readonly TAG = new SortType('TAG', 9, 'tag');
  static readonly CREATED_TIME = new SortType('CREATED_TIME', 10, 'createdTime');
  static readonly MODIFIED_TIME = new SortType('MODIFIED_TIME', 11, 'modifiedTime');
  static readonly COMPLETED_TIME = new SortType('COMPLETED_TIME', 12, 'completedTime');
  static readonly PROGRESS = new SortType('PROGRESS', 13, 'progress');
  static readonly TIMELINE = new SortType('TIMELINE', 14, 'timeline');
  static readonly TASK_DATE = new SortType('TASK_DATE', 15, 'taskDate');
  static readonly NONE = new SortType('NONE', 16, 'none');
  static readonly Companion = SortType;

  private constructor(
    name: string,
    ordinal: number,
    readonly label: string,
  ) {
    super(name, ordinal);
  }

  /** Looks up a stored label or ordinal. Unknown values and the label "search" fall back to USER_ORDER. */
  static getSortType(stored: string | number | null): SortType {
    const found =
      typeof stored === 'number'
        ? SortType.values()[stored]
        : SortType.values().find((type) => type.label === stored && type !== SortType.SEARCH);
    return found ?? SortType.USER_ORDER;
  }

  /** Returns the sort type's index in a list's sort menu, or the default's index if the menu doesn't offer it. */
  static getOrdinalCorrect(sortType: SortType | null, defaultSortOrder: SortType | null = SortType.DUE_DATE): number {
    return menuIndex(sortType, listMenu) ?? menuIndex(defaultSortOrder, listDefaults) ?? 0;
  }

  static getNoteOrdinalCorrect(sortType: SortType | null, defaultSortOrder: SortType | null): number {
    return menuIndex(sortType, noteMenu) ?? menuIndex(defaultSortOrder, noteMenu) ?? 0;
  }

  static getTagListOrdinalCorrect(sortType: SortType | null): number {
    return menuIndex(sortType, tagMenu) ?? 1;
  }

  static getTagListOrdinalCorrectWithParent(sortType: SortType | null): number {
    return menuIndex(sortType, parentTagMenu) ?? 1;
  }
}

function menuIndex(sortType: SortType | null, menu: SortMenu): number | undefined {
  return sortType ? menu[sortType.name] : undefined;
}

/** The types of item that a stored sort position can refer to. */
export const SortOrderEntity = {
  TASK: 1,
  CHECKLIST_ITEM: 2,
  EVENT: 3,
  PROJECT: 5,
  PROJECT_GROUP: 6,
  TAG: 7,
  FILTER: 8,
  CALENDAR: 9,
  INVALID: -1,
} as const;

/** The item types for sort positions within a date section, a priority section and a list, respectively. */
export const DateSortOrderEntity = { TASK: 1, CHECKLIST_ITEM: 2, EVENT: 3, INVALID: -1 } as const;
export const PrioritySortOrderEntity = { TASK: 1, CHECKLIST_ITEM: 2, EVENT: 3, INVALID: -1 } as const;
export const ListSortOrderEntity = { TASK: 1, CHECKLIST_ITEM: 2, EVENT: 3, INVALID: -1 } as const;

/** The gap between adjacent sort positions, 2^38, which leaves room to insert items between them. */
export const OrderStepData = { STEP: 274877906944 } as const;
