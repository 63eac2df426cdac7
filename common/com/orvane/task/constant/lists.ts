/** A member's permission levels in a shared list, and the field names and states of an access request. */
export const ProjectPermission = {
  WRITE: 'write',
  COMMENT: 'comment',
  READ: 'read',

  TYPE: 'projectPermission',
  PROJECT_ID: 'projectId',
  APPLY_ID: 'applyId',
  PROJECT_NAME: 'projectName',
  OWNER_USER_CODE: 'ownerUserCode',
  OWNER_USER_DISPLAY_NAME: 'ownerUserDisplayName',
  APPLY_USER_CODE: 'applyUserCode',
  APPLY_USER_DISPLAY_NAME: 'applyUserDisplayName',
  PERMISSION: 'permission',
  TITLE: 'title',

  ACTION_STATUS_APPLY: 1,
  ACTION_STATUS_ACCEPT_FOR_APPLICANT: 2,
  ACTION_STATUS_REFUSE_FOR_APPLICANT: 3,
  ACTION_STATUS_ACCEPT_FOR_OWNER: 4,
  ACTION_STATUS_REFUSE_FOR_OWNER: 5,
} as const;

export const ProjectKind = { NOTE: 'NOTE', TASK: 'TASK' } as const;

export const ProjectMode = { KANBAN: 'kanban', LIST: 'list' } as const;

export const KanbanSyncStatus = {
  INIT: 'init',
  NEW: 'new',
  UPDATED: 'updated',
  DELETED: 'deleted',
  DONE: 'done',
} as const;

/** IDs of the fixed sections of a grouped list, and the folder ID of a list that was removed from its folder. */
export const ProjectGroupConstants = {
  COMPLETED_GROUP_ID: -10,
  CALENDAR_EVENT_GROUP_ID: -20,
  NO_TAG_SECTION_ID: -30,
  UN_ASSIGN_GROUP_ID: -40,
  HABIT_GROUP_ID: -50,
  PROJECT_GROUP_REMOVED_SID: 'NONE',
} as const;

/** Keys of the built-in smart lists. */
export const SmartProjectNameKey = {
  ALL: 'all',
  TODAY: 'today',
  TOMORROW: 'tomorrow',
  N7DS: 'n7ds',
  ASSIGNEE: 'assignee',
  INBOX: 'inbox',
  CALENDAR: 'calendar',
  TAG: 'tag',
  COMPLETED: 'completed',
  TRASH: 'trash',
} as const;
