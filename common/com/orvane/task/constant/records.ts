/** Ids with a meaning of their own. Local ids are numbers; ids that the server knows are texts. */
export const EntityIdentify = {
  ALL_ID: -1,
  DEFAULT_NEW_TASK_ID: 0,
  INVALID_PROJECT_ID: -10000,
  INVALID_TASK_ID: -1,
  INVALID_FILTER_ID: -1,
  NEW_PROJECT_DEFAULT_ID: 0,
  DEFAULT_LOCATION_ID: -1,
  DEFAULT_NEW_ID: -1,
  NEW_FOLDER_DEFAULT_ID: 'new_folder_id',
  SNOOZED_REMINDER_ID: -10001,
  REPEAT_CHECKLIST_ITEM_REMINDER_ID: -10002,
  // Stand in a smart-list rule for all calendar events, all habits and all lists.
  FILTER_CALENDAR_ID: 'Calendar5959a2259161d16d23a4f272',
  FILTER_HABIT_ID: 'Habit2e4c103c57ef480997943206',
  INVALID_SORT_SID: 'invalid_sort_sid',
  PROJECT_ALL_SID: 'ProjectAll2e4c103c57ef480997943206',
} as const;

/** State numbers of stored records, in families that each count for themselves. */
export const Status = {
  SYNC_NEW: 0,
  SYNC_UPDATE: 1,
  SYNC_DONE: 2,
  SYNC_ERROR_UP_LIMIT: 3,
  SYNC_INIT: 4,

  PROJECT_NEED_PULL_TASKS: 1,
  PROJECT_DONT_NEED_PULL_TASKS: 0,

  PRIORITY_NORMAL: 0,
  PRIORITY_IMPORTANT: 1,

  NORMAL_PROJECT: 0,
  DEFAULT_PROJECT: 1,

  DELETED_FOREVER: 2,
  DELETED_TRASH: 1,
  DELETED_NO: 0,

  ACCOUNT_FREEZE: 0,
  ACCOUNT_ACTIVE: 1,

  SLEEP: 0,
  WAKE: 1,

  HOLIDAY_TYPE_REST_DAY: 0,
  HOLIDAY_TYPE_WORK_DAY: 1,

  INVISIBLE: 0,
  VISIBLE: 1,

  SYNC_TYPE_TASK_CONTENT: 0,
  SYNC_TYPE_TASK_ORDER: 1,
  SYNC_TYPE_TASK_MOVE: 2,
  SYNC_TYPE_TASK_ASSIGN: 3,
  SYNC_TYPE_TASK_CREATE: 4,
  SYNC_TYPE_TASK_TRASH: 5,
  SYNC_TYPE_TASK_DELETE_FOREVER: 6,
  SYNC_TYPE_TASK_RESTORE: 7,
  SYNC_TYPE_TASK_PENDDING: 8,
  SYNC_TYPE_TASK_PARENT: 9,
  SYNC_TYPE_COLUMN_MOVE: 20,

  ALERT_STATUS_NORMAL: 0,
  ALERT_STATUS_FIRED: 1,
  ALERT_STATUS_DONE: 2,
  ALERT_STATUS_ENTER_REDIRECT: 3,
  ALERT_STATUS_EXIT_REDIRECT: 4,

  ACCOUNT_DISABLED_NO: 0,
  ACCOUNT_DISABLED_YES: 1,

  SHOW_COMPLETED_LIST_YES: 1,
  SHOW_COMPLETED_LIST_NO: 0,

  UP_DOWN_DONE: 0,
  UP_DOWN_UNDOWNLOAD: 1,
  UP_DOWN_DOWNLOADING: 2,
  UP_DOWN_UNUPLOAD: 3,
  UP_DOWN_UPLOADING: 4,

  CLOSED_NO: 0,
  CLOSED_YES: 1,

  TAG_SYNC_NEW: 0,
  TAG_SYNC_UPDATE: 1,
  TAG_SYNC_DONE: 2,
  TAG_SYNC_NEW_INIT: 3,
} as const;

export const SyncStatus = { DONE: 0, CHANGED: 1, DELETED: 2 } as const;

/** Whether the client started a sync by itself or the user asked for it. */
export const SyncType = { SYNC_TYPE_AUTO: 0, SYNC_TYPE_MANUAL: 1 } as const;

export const ErrorCode = { NO_ERROR: 0, OTHER_ERROR: 1 } as const;

/** What a record holds once it was taken out: a task without assignee, a list that left its folder. */
export const Removed = { ASSIGNEE: -1, GROUP_ID: 'NONE' } as const;

export const AttachmentActiveStatus = { ACTIVE: 0, INACTIVE: 1 } as const;

export const AccountType = {
  ACCOUNT_TYPE_ORVANE_NORMAL: 2,
  ACCOUNT_TYPE_ORVANE_GOOGLE_SYSTEM: 3,
  ACCOUNT_TYPE_LOCAL_MODE: 4,
  ACCOUNT_TYPE_FACEBOOK: 5,
  ACCOUNT_TYPE_ORVANE_GOOGLE_WEB: 6,
  ACCOUNT_TYPE_TENCENT: 7,
  ACCOUNT_TYPE_SINA_WEIBO: 8,
  ACCOUNT_TYPE_WEIXIN: 9,
  ACCOUNT_TYPE_ORVANE_TWITTER_WEB: 10,
} as const;
