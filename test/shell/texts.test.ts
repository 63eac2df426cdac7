/*
 * Checks how a system locale maps to the shell's language and, separately, to the main page's
 * locale code, then compares the placeholders of the shell's translations with the English ones.
 */
import { expect, test } from 'vitest';
import { chooseLanguage, type Language, textsOf } from '../../shell/i18n/index.ts';
import { getCorrectLocaleMap } from '../../shell/utils/index.ts';

// The mappings can differ: de-DE gives English in the shell but German on the main page.
test.each([
  // Each row: the system locale, the shell's language, and the main page's locale code.
  ['zh-HK', 'tw', 'tw'],
  ['zh-tw', 'tw', 'tw'],
  ['zh-SG', 'zh', 'zh_CN'],
  ['en-GB', 'en', 'en_US'],
  ['pt-BR', 'pt', 'pt'],
  ['FR', 'fr', 'fr'],
  ['de-DE', 'en', 'de'],
  ['ja', 'ja', 'ja'],
  ['ja-JP', 'en', 'en_US'],
  ['JA', 'en', 'en_US'],
  ['uk', 'uk', 'uk'],
  ['tw', 'tw', 'tw'],
  ['nb', 'en', 'nb'],
  ['', 'en', 'en_US'],
])('%s is shown in "%s" by the shell and in "%s" by the main page', (tag, shell, main) => {
  expect(chooseLanguage(tag)).toBe(shell);
  expect(getCorrectLocaleMap(tag)).toBe(main);
});

const languages: Language[] = ['en', 'fr', 'it', 'ja', 'ko', 'lt', 'lv', 'pl', 'pt', 'ru', 'tw', 'uk', 'zh'];

test.each(languages)('the "%s" texts have the same placeholders as the English ones', (language) => {
  // Sorting allows a translation to reorder its placeholders, but a missing or repeated one still
  // fails.
  const placeholders = Object.entries(textsOf(language)).map(([key, text]) => [key, text.match(/\{\w+\}/g)?.sort()]);
  const expected = Object.entries(textsOf('en')).map(([key, text]) => [key, text.match(/\{\w+\}/g)?.sort()]);
  expect(placeholders).toEqual(expected);
});
