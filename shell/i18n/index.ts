/*
 * Turns a system locale into a table of texts in two steps: chooseLanguage picks a table's name
 * and textsOf returns that table. installTexts runs both for each text it looks up.
 */
import { en, type Texts } from './en.ts';
import { fr } from './fr.ts';
import { it } from './it.ts';
import { ja } from './ja.ts';
import { ko } from './ko.ts';
import { lt } from './lt.ts';
import { lv } from './lv.ts';
import { pl } from './pl.ts';
import { pt } from './pt.ts';
import { ru } from './ru.ts';
import { tw } from './tw.ts';
import { uk } from './uk.ts';
import { zh } from './zh.ts';

const tables = { en, fr, it, ja, ko, lt, lv, pl, pt, ru, tw, uk, zh };

export type Language = keyof typeof tables;
export type TextKey = keyof Texts;

const matchedByPrefix = ['en', 'fr', 'it', 'pt'] as const;
/**
 * These match only if the whole locale is equal, including case: "ja" gives Japanese, while
 * "ja-JP" falls through to English.
 */
const matchedExactly = ['ja', 'ko', 'lt', 'lv', 'pl', 'ru', 'uk', 'tw'] as const;

/** Chooses the language of the shell's texts for a system locale. Falls back to English. */
export function chooseLanguage(locale: string): Language {
  // Must come before the general zh test, which also matches these: "zh-HK" gives "tw", "zh-CN"
  // gives "zh".
  if (/^zh-(TW|HK)/i.test(locale)) return 'tw';
  if (/^zh/i.test(locale)) return 'zh';
  const prefix = locale.slice(0, 2).toLowerCase();
  return (
    matchedByPrefix.find((language) => language === prefix) ??
    matchedExactly.find((language) => language === locale) ??
    'en'
  );
}

export const textsOf = (language: Language): Texts => tables[language];
