/** The constants of smart-list rules. They are stored in rules and compared exactly, so they must not change. */

/** Tag value: items without tags. */
export const NOTAG_FLAG = '!tag';
/** Tag value: items with any tag. */
export const WITH_TAG_FLAG = '*withtags';
/** Tag value: every item. Only in-memory filtering supports it. */
export const ALL_FLAG = 'all';

/** Whether the value is the "no tag" or "any tag" flag rather than a tag name. */
export function isTagFlag(value: string): boolean {
  return value === NOTAG_FLAG || value === WITH_TAG_FLAG;
}

/** Whether any, all or none of a condition's values must match. */
export const LogicType = { OR: 0, AND: 1, NOT: 2 } as const;

export const CategoryType = {
  CATEGORY_LIST_OR_GROUP: 'listOrGroup',
  CATEGORY_LIST: 'list',
  CATEGORY_GROUP: 'group',
  CATEGORY_TEAM: 'team',
  CATEGORY_TAG: 'tag',
  CATEGORY_DUEDATE: 'dueDate',
  CATEGORY_PRIORITY: 'priority',
  CATEGORY_ASSIGNEE: 'assignee',
  CATEGORY_SHOW_ITEM: 'showItem',
  CATEGORY_KEYWORDS: 'keywords',
  CATEGORY_TASK_TYPE: 'taskType',
  CATEGORY_STATUS: 'status',
  CATEGORY_COMPLETED_TIME: 'completedTime',
} as const;

/** The category that matches the due date or the completion time. It is not part of the public `CategoryType`. */
export const CATEGORY_DATE = 'date';

/** "personal" selects the lists that belong to no team, except the inbox. */
export const FilterTeamType = { TYPE_PERSONAL_TEAM: 'personal' } as const;

/** The condition types, as used by the rule editor and the entities. */
export const FilterEditType = {
  TYPE_CANNOT_EDIT: -1,
  TYPE_LIST: 0,
  TYPE_TAG: 1,
  TYPE_DUEDATE: 2,
  TYPE_PRIORITY: 3,
  TYPE_ASSIGN: 4,
  TYPE_SHOW_ITEM: 5,
  TYPE_KEYWORDS: 6,
  TYPE_TASK_TYPE: 7,
  TYPE_STATUS: 8,
  TYPE_COMPLETED_TIME: 9,
  TYPE_DATE: 10,
} as const;

/** Any other assignee value is a user ID. */
export const FilterAssignType = {
  TYPE_ME: 'me',
  TYPE_OTHER: 'other',
  TYPE_NO_ASSIGNEE: 'noassignee',
  TYPE_ANYONE: 'anyone',
} as const;

export const FilterTaskType = { TYPE_TASK: 'task', TYPE_NOTE: 'note' } as const;

/** Due values, and the types of values that contain numbers: "7days" has the type "ndays". */
export const FilterDuedateType = {
  TYPE_TODAY: 'today',
  TYPE_TOMORROW: 'tomorrow',
  TYPE_THISWEEK: 'thisweek',
  TYPE_NEXTWEEK: 'nextweek',
  TYPE_THISMONTH: 'thismonth',
  TYPE_NODUE: 'nodue',
  TYPE_OVERDUE: 'overdue',
  TYPE_NDAYS: 'ndays',
  TYPE_NDAYS_LATER: 'ndayslater',
  TYPE_RECURRING: 'recurring',
  TYPE_NDAYSFROMTODAY: 'ndaysfromtoday',
  TYPE_NEGATIVE_NDAYSFROMTODAY: '-ndaysfromtoday',
  TYPE_SPAN: 'span',
  TYPE_OFFSET: 'offset',
  TYPE_NEXT_MONTH: 'offset(1M)',
  TYPE_LAST_WEEK: 'offset(-1W)',
  TYPE_LAST_MONTH: 'offset(-1M)',
  TYPE_YESTERDAY: 'offset(-1D)',
} as const;

export const OffsetUnit = { DAY: 'D', WEEK: 'W', MONTH: 'M' } as const;
