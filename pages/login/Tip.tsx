import { useWithoutAccount } from './otherMethods.ts';
import { type TextKey, t } from './site.ts';

/** Somebody who pressed a button far below wouldn't see the line come. */
const reveal = (line: HTMLElement | null) => line?.scrollIntoView({ block: 'nearest' });

/** A line about a whole form: what went wrong, with a way on where there is one. */
export function Tip({ failure }: { failure?: TextKey }) {
  if (!failure) return null;
  if (failure !== 'no_server') {
    return (
      <p ref={reveal} className="tip tip-error" role="alert">
        {t(failure)}
      </p>
    );
  }
  return (
    <div className="tip tip-hint" role="status">
      <p>{t(failure)}</p>
      <button type="button" className="button" onClick={useWithoutAccount}>
        {t('use_without_account')}
      </button>
    </div>
  );
}
