// The messages between the pages and the main process, and the API that each bridge gives its page.
import type { mainCalls } from './init/calls.ts';
import type { ArgsOf, ResultOf } from './utils/operation.ts';

/** Where the build puts each page, seen from the main script. */
export const pageFiles = {
  login: 'login/userSignBuild.html',
  main: 'main/index.html',
  update: 'update/index.html',
  notice: 'notice/index.html',
  changelog: { en: 'changelog/en.html', zh: 'changelog/zh.html' },
} as const;

/** Asked once, while a page loads; the answers travel with the bridge. */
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
  'notify-complete': [];
  'set-update-text': [text: UpdateText];
  'matrix-rule-changed': [rule: MatrixRule];
}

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

/** Names this computer to the server. */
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
  /** Where the site's scripts are served, with its scheme. */
  cdn: string;
  /** The language of the system: "en", "zh", "tw", "ja" …; the page chooses from its own languages. */
  language: string;
  /** The web site's address without a path, as in "https://lumari.example". */
  site: string;
  /** False while the settings name no real host: there is nobody to sign in to. */
  hasServer: boolean;
  /** The site's cookie "_csrf_token", which pages on file addresses can't read. */
  guardToken?: string;
  /** Who signed in here last, if anybody did. */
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
    /** From the "username" of the address that led here; else empty. */
    username: string;
    captchaOpenType?: { signupType?: number; signonType?: number };
  };
}

/**
 * The sign-in page changes its screen by going to one of these paths of the web site: the window catches that and
 * loads the page again with the new type and the same query. Any other path opens in the browser.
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

/** How a sign-in ended. */
export type SignInResult =
  /** Without an account: everything stays on this computer. */
  | { mode: 'local' }
  /** `expires` is in epoch milliseconds; without it the token holds until the server refuses it. */
  | { mode: 'account'; token: string; user: Partial<UserRecord>; expires?: number }
  /** The server wants one more step: the page is told so with "redirect_to_verification_view". */
  | { mode: 'verify'; safetyInfo: SafetyInfo };

export interface SafetyInfo {
  /** The pending verification. */
  authId?: string;
  [more: string]: unknown;
}

export interface MainInfo {
  mode: 'local' | 'account';
  user: UserRecord;
  /** The interface's own name for a language, as in "en_US", "zh_CN" or "ja". */
  locale: string;
  /** The system's locale with its region, as in "en-GB": it decides how dates are written and when weeks begin. */
  dateLocale: string;
  /** The build number. */
  version: string;
  hasServer: boolean;
  /** The default rule of the matrix view, once somebody has chosen one. */
  matrixRule?: MatrixRule;
}

/** Kept and handed on as it is: only the interface reads it. */
export type MatrixRule = string | Record<string, unknown> | unknown[];

export type LogLevel = 'info' | 'warn' | 'error';

/** The windows that the main page can open beside itself. */
export type ExtraWindow = 'changelog' | 'matrix' | 'ticket';

export interface Notice {
  /** The language tag of the texts: browsers choose the shapes of Chinese characters by it. */
  lang: string;
  title: string;
  text: string;
  /** The first one is the suggested choice. */
  buttons: string[];
}

export interface UpdateText {
  /** A plain text for each `data-lang` key of the update page. */
  texts: Record<string, string>;
  releaseVersion: string;
}

/** The sign-in page's `desktopApi`; beside it stand `SiteStatus`, `pageInfo` and `QeDeviceInfo` (a `DeviceInfo`). */
export interface LoginDesktopApi {
  loginWithToken(result: SignInResult): void;
  redirectToVerificationView(callback: (safetyInfo: SafetyInfo) => void): void;
}

/** The main page's `desktopApi`. */
export interface MainDesktopApi {
  readonly info: MainInfo;
  /**
   * Runs an operation in the main process; arguments and result travel as JSON. Handlers start in the order of the
   * calls. When one fails, the promise rejects with an Error that has the same message.
   */
  call<Name extends CallName>(name: Name, ...args: CallArgs<Name>): Promise<CallResult<Name>>;
  /** Shows a system notification; a later one with the same tag takes its place here, not on the screen. */
  showNotification(notification: { body: string; tag: string }): void;
  closeNotification(tag: string): void;
  /** "Complete" was chosen in a notification. */
  onNotifyComplete(callback: () => void): void;
  onMatrixRuleChanged(callback: (rule: MatrixRule) => void): void;
  /** Writes a line into the "web" log files. */
  writeLog(level: LogLevel, text: string): void;
  openWindow(name: ExtraWindow): void;
  /** Goes to the sign-in window. An account is forgotten; local mode and the data on this computer stay. */
  signOut(): void;
}

/** The update page's `desktopApi`. */
export interface UpdateDesktopApi {
  /** `event` is an empty record. */
  onSetText(
    callback: (event: Record<string, never>, texts: Record<string, string>, releaseVersion: string) => void,
  ): void;
  closeUpdateWindow(): void;
  cancelUpdateWindow(skipVersion: string | undefined): void;
}
