import { ConfirmPopup } from './ConfirmPopup.tsx';
import { t } from './site.ts';

/** Explains that a sign-in was blocked because the account may be at risk. */
export function RiskNotice({ closePopup }: { closePopup: () => void }) {
  return (
    <ConfirmPopup
      title={t('accout_at_risk')}
      content={t('limit_the_login')}
      btnText={t('know_it_btn')}
      onClickBtn={closePopup}
      onClose={closePopup}
    />
  );
}
