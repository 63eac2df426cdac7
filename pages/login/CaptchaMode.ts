import { pageInfo } from './site.ts';

export interface CaptchaMode {
  isRenderTurnstile: boolean;
  isRenderRecaptcha: boolean;
  isShowCaptchaInput: boolean;
}

/** The captcha that the server wants for a form. An unknown one is none. */
export function CaptchaMode(kind: string): CaptchaMode {
  const { signupType, signonType } = pageInfo.data?.captchaOpenType ?? {};
  const type = kind === 'signup' ? signupType : signonType;
  return { isRenderTurnstile: type === 1, isRenderRecaptcha: type === 2, isShowCaptchaInput: type === 3 };
}
