import { Component } from 'preact/compat';
import { SignForm } from './SignForm.tsx';
import { SignFrame } from './SignFrame.tsx';
import { SignUpForm } from './SignUpForm.tsx';
import { pageInfo, type TextKey, t } from './site.ts';

/** Returns the header content that links from the sign-in form to the sign-up form, or back. */
function headerLinkTo(path: string, question: TextKey, label: TextKey, shortLabel = label) {
  const link = (label: TextKey) => (
    <a className="button" href={path}>
      {t(label)}
    </a>
  );
  const headerRight = (
    <>
      <span>{t(question)}</span>
      {link(label)}
    </>
  );
  return { headerRight, mobileHeaderRight: link(shortLabel) };
}

/** The sign-in or sign-up screen. */
export class SignScreen extends Component<object, { isVerifying: boolean }> {
  override state = { isVerifying: false };

  override render() {
    const { isVerifying } = this.state;
    if (pageInfo.type === 'signup') {
      return (
        <SignFrame title={t('sign_create_free_account')} {...headerLinkTo('/signin', 'have_account', 'sign_in')}>
          <SignUpForm />
        </SignFrame>
      );
    }
    return (
      <SignFrame
        title={t(isVerifying ? 'confirm_sign_in' : 'sign_in')}
        {...(!isVerifying && headerLinkTo('/signup', 'no_account', 'sign_create_free_account', 'sign_up'))}
      >
        <SignForm setDefaultValue redirectVerification={(isVerifying) => this.setState({ isVerifying })} />
      </SignFrame>
    );
  }
}
