import { Component, type ReactNode } from 'preact/compat';
import type { PageType } from '../../shell/messages.ts';
import { CheckSignupScreen } from './CheckSignupScreen.tsx';
import { ForgetPasswordScreen } from './ForgetPasswordScreen.tsx';
import { ResetPasswordScreen } from './ResetPasswordScreen.tsx';
import { ResetPhonePasswordScreen } from './ResetPhonePasswordScreen.tsx';
import { ResultScreen, resultTypes } from './ResultScreen.tsx';
import { SignScreen } from './SignScreen.tsx';
import { language, pageInfo, toLanguageTag } from './site.ts';
import { WechatBindScreen } from './WechatBindScreen.tsx';

const screens = new Map<PageType, () => ReactNode>([
  ['signin', () => <SignScreen />],
  ['signup', () => <SignScreen />],
  ['wechatBind', () => <WechatBindScreen />],
  ['forgetPassword', () => <ForgetPasswordScreen />],
  ['wechatBindForgetPassword', () => <ForgetPasswordScreen />],
  ['resetPassword', () => <ResetPasswordScreen />],
  ['resetPhonePassword', () => <ResetPhonePasswordScreen />],
  ['wechatBindResetPhonePassword', () => <ResetPhonePasswordScreen />],
  ['checkSignup', () => <CheckSignupScreen />],
  ...resultTypes.map((type) => [type, () => <ResultScreen type={type} />] as const),
]);

/** Shows the screen that the main process asked for. Switching screens always reloads the page. */
export class SignPage extends Component {
  override componentDidMount() {
    this.redirectInLark();
  }

  override componentDidUpdate() {
    this.redirectInLark();
  }

  /** Lark's built-in browser signs users in automatically, through a separate URL. */
  redirectInLark() {
    if (/lark/i.test(navigator.userAgent)) location.assign('/feishuSignout');
  }

  override render() {
    const isChinese = toLanguageTag(language).startsWith('zh');
    return (
      <div id="app" className={isChinese ? 'lang-cn' : 'lang-en'}>
        {screens.get(pageInfo.type)?.()}
      </div>
    );
  }
}
