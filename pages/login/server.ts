import type { Component } from 'preact/compat';
import type { SignInResult, UserRecord } from '../../shell/messages.ts';
import { isRecord } from '../../shell/utils/isRecord.ts';
import { reportCrash } from './crashReport.ts';
import { postRequest } from './requests.ts';
import type { TextKey } from './site.ts';
import { desktopApi, SiteStatus } from './site.ts';

export type Answer = Record<string, unknown>;

/** What people are told for each `errorCode` of the server. */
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

export function readRecord(text = ''): Answer | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

export function failureOf(text: string | undefined, status: number | null): TextKey {
  if (!status) return 'offline';
  const errorCode = readRecord(text)?.errorCode;
  const known = failures.get(errorCode);
  if (!known) {
    const extra = typeof errorCode === 'string' ? { errorCode } : {};
    reportCrash({ message: `The server answered ${status}`, tags: { type: 'apiRequestError' }, extra });
  }
  return known ?? 'request_failed';
}

/** How a form's request goes. */
export interface RequestState {
  isSubmitting: boolean;
  failure?: TextKey;
}

/** Posts what a form holds, and keeps the form's state to how that goes. */
export function submit<State extends RequestState>(
  form: Component<unknown, State>,
  path: string,
  body: object,
): Promise<{ answer?: Answer; failure?: TextKey }> {
  return new Promise((done) => {
    const fail = (failure: TextKey) => {
      form.setState({ isSubmitting: false, failure } as State);
      done({ failure });
    };
    // A reserved host would only seem to be offline.
    if (!SiteStatus.hasServer) return fail('no_server_to_send');
    form.setState({ isSubmitting: true, failure: undefined } as State);
    postRequest(SiteStatus.site + path, JSON.stringify(body), (text, status) => {
      const answer = status === 200 ? readRecord(text || '{}') : undefined;
      if (answer) done({ answer });
      else fail(failureOf(text, status));
    });
  });
}

/** How an answer to a sign-in goes on, if it is one. */
function readSignIn(answer: Answer): SignInResult | undefined {
  const { token, expires, authId, inboxId, username, teamUser, ds, userId } = answer;
  if (typeof token === 'string' && token) {
    // The main process checks what it is given.
    const user = { inboxId, username, teamUser, ds, userId } as Partial<UserRecord>;
    return { mode: 'account', token, user, ...(typeof expires === 'number' && { expires }) };
  }
  return typeof authId === 'string' && authId ? { mode: 'verify', safetyInfo: { ...answer, authId } } : undefined;
}

/** Milliseconds that the main window may take to come. */
const PATIENCE = 5000;

/** Hands a sign-in to the main process, whose main window then takes this page's place. */
export function finishSignIn<State extends RequestState>(form: Component<unknown, State>, answer: Answer): void {
  const result = readSignIn(answer);
  if (result) {
    desktopApi.loginWithToken(result);
    // Should the window fail to come, the form can be sent again.
    setTimeout(() => form.setState({ isSubmitting: false } as State), PATIENCE);
  } else {
    form.setState({ isSubmitting: false, failure: 'request_failed' } as State);
  }
}
