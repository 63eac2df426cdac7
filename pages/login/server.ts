import type { Component } from 'preact/compat';
import type { SignInResult, UserRecord } from '../../shell/messages.ts';
import { isRecord } from '../../shell/utils/isRecord.ts';
import { reportCrash } from './crashReport.ts';
import { postRequest } from './requests.ts';
import type { TextKey } from './site.ts';
import { desktopApi, SiteStatus } from './site.ts';

export type ResponseBody = Record<string, unknown>;

/** The message to show for each `errorCode` of the server. */
const failures = new Map<unknown, TextKey>([
  ['username_password_not_match', 'wrong_login'],
  ['username_exist', 'account_taken'],
  ['username_not_exist', 'no_user_info'],
  ['account_at_risk', 'accout_at_risk'],
  ['captcha_required', 'enter_captcha'],
  ['wrong_captcha', 'wrong_captcha'],
  ['wrong_code', 'wrong_code'],
  ['link_invalid', 'link_invalid_info'],
  ['too_many_attempts', 'too_many_attempts'],
]);

export function parseRecord(text = ''): ResponseBody | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

export function failureOf(text: string | undefined, status: number | null): TextKey {
  if (!status) return 'offline';
  const errorCode = parseRecord(text)?.errorCode;
  const known = failures.get(errorCode);
  if (!known) {
    const extra = typeof errorCode === 'string' ? { errorCode } : {};
    reportCrash({ message: `The server answered ${status}`, tags: { type: 'apiRequestError' }, extra });
  }
  return known ?? 'request_failed';
}

/** The state of a form's request. */
export interface RequestState {
  isSubmitting: boolean;
  failure?: TextKey;
}

/** Posts a form's data, and updates the form's `isSubmitting` and `failure` state. */
export function submit<State extends RequestState>(
  form: Component<unknown, State>,
  path: string,
  body: object,
): Promise<{ response?: ResponseBody; failure?: TextKey }> {
  return new Promise((resolve) => {
    const fail = (failure: TextKey) => {
      form.setState({ isSubmitting: false, failure } as State);
      resolve({ failure });
    };
    // A request to a reserved host would fail with a misleading "offline" message.
    if (!SiteStatus.hasServer) return fail('no_server_to_send');
    form.setState({ isSubmitting: true, failure: undefined } as State);
    postRequest(SiteStatus.site + path, JSON.stringify(body), (text, status) => {
      const response = status === 200 ? parseRecord(text || '{}') : undefined;
      if (response) resolve({ response });
      else fail(failureOf(text, status));
    });
  });
}

/** Converts the server's response to a sign-in result. Returns undefined if it has neither a token nor an `authId`. */
function readSignIn(response: ResponseBody): SignInResult | undefined {
  const { token, expires, authId, inboxId, username, teamUser, ds, userId } = response;
  if (typeof token === 'string' && token) {
    // The main process validates these fields.
    const user = { inboxId, username, teamUser, ds, userId } as Partial<UserRecord>;
    return { mode: 'account', token, user, ...(typeof expires === 'number' && { expires }) };
  }
  return typeof authId === 'string' && authId ? { mode: 'verify', safetyInfo: { ...response, authId } } : undefined;
}

/** How long the form stays disabled while the main window opens. */
const MAIN_WINDOW_TIMEOUT_MS = 5000;

/** Passes a sign-in result to the main process, which then replaces this window with the main window. */
export function finishSignIn<State extends RequestState>(
  form: Component<unknown, State>,
  response: ResponseBody,
): void {
  const result = readSignIn(response);
  if (result) {
    desktopApi.loginWithToken(result);
    // If the main window fails to open, let the user submit again.
    setTimeout(() => form.setState({ isSubmitting: false } as State), MAIN_WINDOW_TIMEOUT_MS);
  } else {
    form.setState({ isSubmitting: false, failure: 'request_failed' } as State);
  }
}
