import { SignForm } from './SignForm.tsx';
import { SignFrame } from './SignFrame.tsx';

/** Links a WeChat account to the account that the user signs in to. */
export function WechatBindScreen() {
  return (
    <SignFrame title="微信绑定">
      <SignForm />
    </SignFrame>
  );
}
