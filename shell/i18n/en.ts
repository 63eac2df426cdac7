/**
 * Holds the English texts and, through its keys, defines the Texts type that the other language
 * tables must satisfy, so a key added here has to be added there before they compile.
 * chooseLanguage falls back to this table. Placeholders stay literal until use: in "Open {s}",
 * NotificationManager replaces {s} with the product name.
 */
export const en = {
  key: 'en',
  complete: 'Complete',
  update_title: 'New Version Available',
  update_content_title: "The version {s1} for {s2} Linux is available, you're using version {s3}, update now?",
  update_content_subtitle: '{s1} version includes:',
  update_btn_cancel: 'Skip This Version',
  update_btn_confirm: 'Download',
  error_crash_title: 'Insufficient operating resources',
  error_crash_info: 'If you encounter a problem, the APP can help you restart and restore',
  error_unresponsive_title: 'APP is not responding',
  error_unresponsive_info: 'If you encounter a problem, the APP can help you recover',
  error_reload: 'Reload',
  error_close: 'Close',
  error_waiting: 'Waiting',
  tray_open: 'Open {s}',
  tray_close: 'Quit {s}',
  copy: 'Copy',
  cut: 'Cut',
  paste: 'Paste',
  titlebar_maximize: 'Maximize',
  titlebar_minimize: 'Minimize',
  titlebar_restoreDown: 'Restore Down',
  titlebar_close: 'Close',
};

/** A language's texts. The caller fills in {s}, {s1}, {s2} and {s3}. */
export type Texts = Record<keyof typeof en, string>;
