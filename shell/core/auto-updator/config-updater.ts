/** The updater's defaults. Times are in milliseconds. */
export const configUpdater = {
  updater: {
    downloadUrl: 'https://lumari.example/download/linux/',
    /** The time from the start to the first update check. */
    delay: 2000,
    interval: 600_000,
  },
};
