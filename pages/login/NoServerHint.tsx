import type { Ref } from 'preact/compat';
import { useWithoutAccount } from './otherMethods.ts';
import { SiteStatus, t } from './site.ts';

/** Without a server no form can succeed, so this offers the page's main action above it. */
export function NoServerHint({ button }: { button?: Ref<HTMLButtonElement> }) {
  if (SiteStatus.hasServer) return null;
  return (
    <div className="tip tip-hint">
      <p id="no-server">{t('no_server')}</p>
      <button
        ref={button}
        type="button"
        className="button button-main"
        aria-describedby="no-server"
        onClick={useWithoutAccount}
      >
        {t('use_without_account')}
      </button>
    </div>
  );
}
