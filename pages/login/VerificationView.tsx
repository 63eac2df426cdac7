import { BackLink } from './BackLink.tsx';
import { CodeForm } from './CodeForm.tsx';
import { t } from './site.ts';

/** The server's settings for the second verification step. */
export interface MfaSetting {
  /** Where the code was sent. Without it, the code comes from an authenticator app. */
  sentTo?: unknown;
}

/** The second step of a sign-in. */
export function VerificationView({ authId, setting: { sentTo } }: { authId: string; setting: MfaSetting }) {
  const isSent = typeof sentTo === 'string';
  return (
    <>
      <CodeForm
        key={authId}
        hint={isSent ? t('code_sent_to', sentTo) : t('code_from_app')}
        path="/sign/mfa"
        params={{ authId }}
        sendPath={isSent ? '/sign/mfa/send' : undefined}
      />
      <nav className="sign-links">
        <BackLink />
      </nav>
    </>
  );
}
