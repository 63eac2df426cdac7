// The messages between the pages and the main process, and the API that each bridge gives its page.
import type { mainCalls } from './init/calls.ts';
import type { ArgsOf, ResultOf } from './utils/operation.ts';

/** The path of each built page, relative to the main script. */
export const pageFiles = {
  login: 'login/userSignBuild.html',
  main: 'main/index.html',
  update: 'update/index.html',
  notice: 'notice/index.html',
  changelog: { en: 'changelog/en.html', zh: 'changelog/zh.html' },
} as const;

/** Values that a page needs synchronously. They are computed before each load and embedded in the bridge script. */
export interface Questions {
  'get-title-bar-tooltip': TitleBarTooltips;
  'prepare-login-info': LoginInfo;
  'get-device-info': DeviceInfo;
  'get-main-info': MainInfo;
  'get-notice': Notice;
  'get-update-text': UpdateText;
  /** macOS: what a double click on a title bar does, as in "Minimize". */
  'get-double-click-action': string;
}

/** One-way messages from a page. */
export interface ToShell {
  'login-with-token': [result: SignInResult];
  'set-matrix-rule': [rule: MatrixRule];
  'upload-logs': [ticketId: string, note: unknown];
  'close-update-window': [];
  'cancel-update-window': [skipVersion: string | undefined];
  'choose-in-notice': [choice: number];
  'show-notification': [notification: { body: string; tag: string }];
  'close-notification': [tag: string];
  'write-log': [level: LogLevel, text: string];
  'open-window': [name: ExtraWindow];
  'sign-out': [];
}

/** One-way messages to a page. */
export interface ToPage {
  redirect_to_verification_view: [safetyInfo: SafetyInfo];
  /** The reply to "show-notification". */
  'notification-result': [tag: string, isShown: boolean];
  'notify-complete': [];
  'set-update-text': [text: UpdateText];
  'matrix-rule-changed': [rule: MatrixRule];
}

export type { TaskSeries } from './store/calendar.ts';
export type { DownloadFailure } from './store/downloadFeed.ts';
export type { Feed, FeedCopy, FeedEvent, StoredEvent } from './store/feeds.ts';
export type { List } from './store/lists.ts';
export type { Preferences } from './store/preferences.ts';
export type { StoreProblem } from './store/Store.ts';
export type { SmartList } from './store/smartLists.ts';
export type { Item, Task, TaskChanges, TaskDate } from './store/tasks.ts';

/** The calls that the main page can make, derived from their handlers. */
export type CallName = keyof typeof mainCalls;
export type CallArgs<Name extends CallName> = ArgsOf<(typeof mainCalls)[Name]>;
export type CallResult<Name extends CallName> = ResultOf<(typeof mainCalls)[Name]>;

export interface TitleBarTooltips {
  minimize: string;
  maximize: string;
  restoreDown: string;
  close: string;
}

/** Identifies this computer to the server. */
export interface DeviceInfo {
  platform: string;
  os: string;
  device: string;
  name: string;
  version: string;
  /** 24 hexadecimal digits, the same for every run. */
  id: string;
  channel: string;
  campaign: string;
  websocket: string;
}

export interface LoginInfo {
  SiteStatus: SiteStatus;
  pageInfo: PageInfo;
}

export interface SiteStatus {
  isCnSite: boolean;
  isProductMode: boolean;
  isPackageMode: boolean;
  /** The base URL of the site's scripts, including the scheme. */
  cdn: string;
  /** The system language, such as "en", "zh", "tw" or "ja". The page falls back to English if it lacks that one. */
  language: string;
  /** The web site's origin, as in "https://lumari.example". */
  site: string;
  /** False while the configured host is a reserved name, so that signing in is impossible. */
  hasServer: boolean;
  /** The value of the site's "_csrf_token" cookie, which a page on a file: URL can't read. */
  guardToken?: string;
  /** The account of the stored session, if there is one. */
  user?: { username?: string; userCode?: string };
}

export type PageType =
  | 'signin'
  | 'signup'
  | 'wechatBind'
  | 'forgetPassword'
  | 'wechatBindForgetPassword'
  | 'resetPassword'
  | 'resetPhonePassword'
  | 'wechatBindResetPhonePassword'
  | 'checkSignup'
  | 'requestResetPasswordSuccess'
  | 'requestResetPasswordFail'
  | 'resetPasswordFail'
  | 'resetPasswordSuccess'
  | 'verifyEmailFail'
  | 'verifyEmailSuccess';

export interface PageInfo {
  type: PageType;
  data: {
    /** The "username" query parameter of the page's URL, or an empty string. */
    username: string;
    captchaOpenType?: { signupType?: number; signonType?: number };
  };
}

/**
 * The sign-in page switches screens by navigating to one of these paths. The shell cancels that navigation and reloads
 * the page with the new type and the same query. Any other path opens in the browser.
 */
export const signInPaths: ReadonlyMap<string, PageType> = new Map<string, PageType>([
  ['/signin', 'signin'],
  ['/signup', 'signup'],
  ['/wechat/bind', 'wechatBind'],
  ['/wechat/bind/requestRestPassword', 'wechatBindForgetPassword'],
  ['/wechat/bind/resetPhonePassword', 'wechatBindResetPhonePassword'],
  ['/sign/requestRestPassword', 'forgetPassword'],
  ['/sign/requestRestPassword/success', 'requestResetPasswordSuccess'],
  ['/sign/requestRestPassword/fail', 'requestResetPasswordFail'],
  ['/sign/resetPassword', 'resetPassword'],
  ['/sign/resetPassword/success', 'resetPasswordSuccess'],
  ['/sign/resetPassword/fail', 'resetPasswordFail'],
  ['/sign/resetPhonePassword', 'resetPhonePassword'],
  ['/sign/checkSignup', 'checkSignup'],
  ['/sign/verifyEmail/success', 'verifyEmailSuccess'],
  ['/sign/verifyEmail/fail', 'verifyEmailFail'],
]);

export interface UserRecord {
  inboxId: string;
  username: string;
  teamUser: boolean;
  ds: boolean;
  userId: string;
}

/** The outcome of a sign-in. */
export type SignInResult =
  /** Without an account: everything stays on this computer. */
  | { mode: 'local' }
  /** `expires` is in epoch milliseconds. Without it the token is valid until the server rejects it. */
  | { mode: 'account'; token: string; user: Partial<UserRecord>; expires?: number }
  /** The server requires a second step. The shell replies with "redirect_to_verification_view". */
  | { mode: 'verify'; safetyInfo: SafetyInfo };

export interface SafetyInfo {
  /** The id of the pending verification. */
  authId?: string;
  [more: string]: unknown;
}

export interface MainInfo {
  mode: 'local' | 'account';
  user: UserRecord;
  /** The main page's locale code, as in "en_US", "zh_CN" or "ja". */
  locale: string;
  /** The system locale with its region, as in "en-GB". It determines date formats and the first day of the week. */
  dateLocale: string;
  /** The build number. */
  version: string;
  hasServer: boolean;
  /** The default rule of the matrix view, if the user has set one. */
  matrixRule?: MatrixRule;
}

/** Opaque to the shell, which only stores it and passes it to the main page. */
export type MatrixRule = string | Record<string, unknown> | unknown[];

export type LogLevel = 'info' | 'warn' | 'error';

/** The secondary windows that the main page can open. */
export type ExtraWindow = 'changelog' | 'matrix' | 'ticket';

export interface Notice {
  /** The language tag of the texts. Browsers use it to choose the glyphs for Chinese characters. */
  lang: string;
  title: string;
  text: string;
  /** The button labels. The first is the default. */
  buttons: string[];
}

export interface UpdateText {
  /** The plain text for each `data-lang` key of the update page. */
  texts: Record<string, string>;
  releaseVersion: string;
}

/** The sign-in page's `desktopApi`. Its bridge also publishes `SiteStatus`, `pageInfo` and `QeDeviceInfo`. */
export interface LoginDesktopApi {
  loginWithToken(result: SignInResult): void;
  redirectToVerificationView(callback: (safetyInfo: SafetyInfo) => void): void;
}

/** The main page's `desktopApi`. */
export interface MainDesktopApi {
  readonly info: MainInfo;
  /**
   * Runs an operation in the main process. Arguments and result are serialised as JSON. Handlers start in the order of
   * the calls. If one throws, the promise rejects with an Error that has the same message.
   */
  call<Name extends CallName>(name: Name, ...args: CallArgs<Name>): Promise<CallResult<Name>>;
  /**
   * Shows a system notification. Reusing a tag leaves the earlier one on screen, but the tag then refers to the new
   * one. Resolves to whether the desktop has taken it; wait for that before reusing the tag.
   */
  showNotification(notification: { body: string; tag: string }): Promise<boolean>;
  closeNotification(tag: string): void;
  /** Registers a callback for the "Complete" button of a notification. */
  onNotifyComplete(callback: () => void): void;
  onMatrixRuleChanged(callback: (rule: MatrixRule) => void): void;
  /** Writes a line into the "web" log files. */
  writeLog(level: LogLevel, text: string): void;
  openWindow(name: ExtraWindow): void;
  /**
   * Opens the sign-in window. An account's session is deleted and its windows close; without an account they stay. The
   * stored tasks are kept.
   */
  signOut(): void;
}

/** The update page's `desktopApi`. */
export interface UpdateDesktopApi {
  /** `event` is always an empty object. */
  onSetText(
    callback: (event: Record<string, never>, texts: Record<string, string>, releaseVersion: string) => void,
  ): void;
  closeUpdateWindow(): void;
  cancelUpdateWindow(skipVersion: string | undefined): void;
}
