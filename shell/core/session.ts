import type { App } from '../App.ts';
import type { SafetyInfo, SignInResult, UserRecord } from '../messages.ts';
import { updateGlobalUserInfo } from '../utils/index.ts';
import { isRecord } from '../utils/isRecord.ts';

/** The current user: either signed in to an account, or in local mode, where all data stays on this computer. */
export type Session = { mode: 'local' } | { mode: 'account'; token: string; user: UserRecord; expires?: number };

/** Validates a sign-in result from a page. Returns undefined if it is malformed. */
export function readSignInResult(value: unknown): SignInResult | undefined {
  if (!isRecord(value)) return undefined;
  if (value.mode === 'verify' && isRecord(value.safetyInfo)) {
    return { mode: 'verify', safetyInfo: value.safetyInfo as SafetyInfo };
  }
  return readSession(value);
}

function readSession(value: unknown): Session | undefined {
  if (!isRecord(value)) return undefined;
  if (value.mode === 'local') return { mode: 'local' };
  const { mode, token, user, expires } = value;
  if (mode !== 'account' || typeof token !== 'string' || token === '' || !isRecord(user)) return undefined;
  if (expires !== undefined && typeof expires !== 'number') return undefined;
  const userRecord = updateGlobalUserInfo(user);
  const hasValidTypes = Object.entries(updateGlobalUserInfo({})).every(([key, sample]) => {
    const given = userRecord[key as keyof UserRecord];
    return given === null || typeof given === typeof sample;
  });
  return hasValidTypes ? { mode, token, user: userRecord, expires } : undefined;
}

/** Returns the stored session, even if it has expired. */
export const lastSession = (app: App): Session | undefined => readSession(app.storage.get('session'));

/** Returns the stored session, unless it has expired. */
export function currentSession(app: App): Session | undefined {
  const session = lastSession(app);
  return session?.mode === 'account' && (session.expires ?? Infinity) <= Date.now() ? undefined : session;
}
