/**
 * Names the states of the update check as plain strings; UpdateState is derived from this table,
 * so both stay in step.
 */
export const StateType = {
  Uninitialized: 'uninitialized',
  Idle: 'idle',
  CheckingForUpdates: 'checking for updates',
  AvailableForDownload: 'available for download',
  NotAvailableForDownload: 'not available for download',
  Downloading: 'downloading',
  Downloaded: 'downloaded',
  Updating: 'updating',
  Ready: 'ready',
  Error: 'error',
} as const;

export type UpdateState = (typeof StateType)[keyof typeof StateType];
