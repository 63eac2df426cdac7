/** When a smart list is shown: only if it isn't empty, always, or never. */
export const SmartProjectVisibilityConst = { AUTO: 'auto', SHOW: 'show', HIDE: 'hide' } as const;
