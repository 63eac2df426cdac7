/*
 * Compares each translation of the login texts with the English ones, so a placeholder or link
 * lost or altered in translation fails under that language's name.
 */
import { expect, test } from 'vitest';
import { en, type Texts } from '../../../pages/login/texts/en.ts';
import { fr } from '../../../pages/login/texts/fr.ts';
import { ja } from '../../../pages/login/texts/ja.ts';
import { ko } from '../../../pages/login/texts/ko.ts';
import { pt } from '../../../pages/login/texts/pt.ts';
import { ru } from '../../../pages/login/texts/ru.ts';
import { tw } from '../../../pages/login/texts/tw.ts';
import { zh } from '../../../pages/login/texts/zh.ts';

test.each(Object.entries({ fr, ja, ko, pt, ru, tw, zh }))(
  '"%s" has the same placeholders and links as the English texts',
  (_, texts) => {
    // Matches keep their order within a text, and a text without any gives null.
    const placeholdersIn = (texts: Texts) =>
      Object.entries(texts).map(([key, text]) => [key, text.match(/\{s\}|<a href=".*?">|<\/a>/g)]);
    expect(placeholdersIn(texts)).toEqual(placeholdersIn(en));
  },
);
