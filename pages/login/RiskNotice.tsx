import { ConfirmPopup } from './ConfirmPopup.tsx';
import { t } from './site.ts';

/** Tells why a sign-in was held back. */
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
