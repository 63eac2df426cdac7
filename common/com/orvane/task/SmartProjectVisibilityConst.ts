/** Whether a smart list is shown when it has something to show, always or never. */
export const SmartProjectVisibilityConst = { AUTO: 'auto', SHOW: 'show', HIDE: 'hide' } as const;
