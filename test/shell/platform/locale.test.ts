import { expect, test } from 'vitest';
import { systemLocale, withSystemRegion } from '../../../shell/platform/locale.ts';

test.each([
  [{ LANG: 'ja_JP.UTF-8' }, 'ja'],
  [{ LANG: 'de_AT@euro' }, 'de'],
  [{ LANG: 'zh_CN.UTF-8' }, 'zh-CN'],
  [{ LANG: 'zh_SG' }, 'zh-CN'],
  [{ LANG: 'zh_TW.UTF-8' }, 'zh-TW'],
  [{ LANG: 'zh_HK.UTF-8' }, 'zh-TW'],
  [{ LANG: 'zh_MO' }, 'zh-TW'],
  [{ LANG: 'en_US.UTF-8', LC_ALL: '', LC_MESSAGES: 'fr_FR.UTF-8' }, 'fr'],
  [{ LANG: 'en_GB.UTF-8', LANGUAGE: 'pt_BR:en' }, 'pt'],
  [{ LANG: 'C.UTF-8', LANGUAGE: 'de' }, 'en'],
  [{ LANG: 'something else' }, 'en'],
  [{}, 'en'],
])('the environment %o gives the locale %s', (env, locale) => {
  expect(systemLocale(env)).toBe(locale);
});

test.each([
  [{ LANG: 'en_GB.UTF-8' }, 'en-GB'],
  [{ LANG: 'de_DE.UTF-8@euro' }, 'de-DE'],
  [{ LANG: 'en_US.UTF-8', LANGUAGE: 'de:en' }, 'de'],
])('with the environment %o dates are in the locale %s', (env, locale) => {
  expect(withSystemRegion(systemLocale(env), env)).toBe(locale);
});
