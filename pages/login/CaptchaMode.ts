import { pageInfo } from './site.ts';

export interface CaptchaMode {
  isRenderTurnstile: boolean;
  isRenderRecaptcha: boolean;
  isShowCaptchaInput: boolean;
}

/** Returns the kind of captcha that the server requires for a form. An unknown type means no captcha. */
export function CaptchaMode(kind: string): CaptchaMode {
  const { signupType, signonType } = pageInfo.data?.captchaOpenType ?? {};
  const type = kind === 'signup' ? signupType : signonType;
  return { isRenderTurnstile: type === 1, isRenderRecaptcha: type === 2, isShowCaptchaInput: type === 3 };
}
