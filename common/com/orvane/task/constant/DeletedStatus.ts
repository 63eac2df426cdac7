/** Whether a record lives, lies in the trash or is gone for good. */
export const DeletedStatus = { NORMAL: 0, IN_TRASH: 1, DELETED: 2 } as const;
