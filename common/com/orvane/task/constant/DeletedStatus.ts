/** Whether a record is active, in the trash or permanently deleted. */
export const DeletedStatus = { NORMAL: 0, IN_TRASH: 1, DELETED: 2 } as const;
