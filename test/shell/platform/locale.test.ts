/*
 * Table-driven checks of how the POSIX locale variables become a language for the texts and a
 * format for dates. The first table tests systemLocale alone; the others pass its result to
 * foreignFormats, which gives undefined while dates can follow the texts and a separate locale
 * once LC_TIME asks for other conventions. The last table also hands that locale to installHost,
 * because the calendar takes its first day of the week from the installed host.
 */
import { expect, test } from 'vitest';
import { CalendarWrapperUtils } from '#task/index.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { foreignFormats, systemLocale, withSystemRegion } from '../../../shell/platform/locale.ts';

// Chinese is told apart by region: CN and SG give zh-CN, while TW, HK and MO give zh-TW. An empty
// LC_ALL counts as unset, so LC_MESSAGES decides before LANG. The first entry of LANGUAGE wins
// over LANG, unless the locale is C.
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

// An LC_TIME that is empty or C changes nothing, and LC_ALL overrides it, as the last row shows:
// de_DE is ignored.
test.each([
  [{ LANG: 'en_GB.UTF-8' }, 'en-GB'],
  [{ LANG: 'de_DE.UTF-8@euro' }, 'de-DE'],
  [{ LANG: 'en_DK.UTF-8' }, 'en-SE'],
  [{ LANG: 'en_US.UTF-8', LANGUAGE: 'de:en' }, 'de'],
  [{ LANG: 'fa_IR.UTF-8', LC_TIME: 'en_US.UTF-8' }, 'fa-IR'],
  [{ LANG: 'en_US.UTF-8', LC_TIME: '' }, 'en-US'],
  [{ LANG: 'en_US.UTF-8', LC_TIME: 'C.UTF-8' }, 'en-US'],
  [{ LANG: 'en_US.UTF-8', LC_TIME: 'de_DE.UTF-8', LC_ALL: 'en_US.UTF-8' }, 'en-US'],
])('with the environment %o dates are in the locale %s, which is that of the texts', (env, locale) => {
  const language = systemLocale(env);
  expect([foreignFormats(language, env), withSystemRegion(language, env)]).toEqual([undefined, locale]);
});

test.each([
  [{ LANG: 'en_US.UTF-8', LC_TIME: 'en_GB.UTF-8' }, '05/04/2027, 15:00', 'Monday'],
  [{ LANG: 'en_US.UTF-8', LC_TIME: 'de_DE.UTF-8@euro' }, '05/04/2027, 15:00', 'Monday'],
  [{ LANG: 'de_DE.UTF-8', LANGUAGE: 'en_US' }, '05/04/2027, 15:00', 'Monday'],
  [{ LANG: 'C.UTF-8', LC_TIME: 'pt_BR' }, '05/04/2027, 15:00', 'Sunday'],
  [{ LANG: 'en_US.UTF-8', LC_TIME: 'en_DK.UTF-8' }, '2027-04-05, 15:00', 'Monday'],
  [{ LANG: 'zh_CN.UTF-8', LC_TIME: 'en_DK.UTF-8' }, '2027/4/5 15:00', 'Monday'],
  [{ LANG: 'en_GB.UTF-8', LC_TIME: 'ko_KR.UTF-8' }, '2027-04-05, 3:00 pm', 'Sunday'],
  [{ LANG: 'de_DE.UTF-8', LC_TIME: 'en_US.UTF-8' }, '4/5/27, 3:00 PM', 'Sunday'],
  [{ LANG: 'zh_CN.UTF-8', LC_TIME: 'en_US.UTF-8' }, '2027/4/5 下午3:00', 'Sunday'],
])('with the environment %o a date is written %s, and weeks begin on %s', (env, text, firstDay) => {
  const locale = foreignFormats(systemLocale(env), env);
  // The fixed time zone keeps the expected texts independent of the machine.
  const format = new Intl.DateTimeFormat(locale, { dateStyle: 'short', timeStyle: 'short', timeZone: 'UTC' });
  // Months count from 0, so 3 is April. Intl may put a special narrow space before "PM", hence the
  // replacement.
  expect(format.format(Date.UTC(2027, 3, 5, 15)).replace(/\s/g, ' ')).toBe(text);
  installHost({ locale });
  // Days are numbered from Sunday as 1, which makes Monday 2.
  expect(CalendarWrapperUtils.getFirstDayOfWeek()).toBe(firstDay === 'Sunday' ? 1 : 2);
});
