/** Defaults of the updater; times in milliseconds. */
export const configUpdater = {
  updater: {
    downloadUrl: 'https://lumari.example/download/linux/',
    /** From the start to the first look for a new version. */
    delay: 2000,
    interval: 600_000,
  },
};
