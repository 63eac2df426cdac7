import { SignForm } from './SignForm.tsx';
import { SignFrame } from './SignFrame.tsx';

/** Links a WeChat account to one of ours, for whoever signs in here. */
export function WechatBindScreen() {
  return (
    <SignFrame title="微信绑定">
      <SignForm />
    </SignFrame>
  );
}
