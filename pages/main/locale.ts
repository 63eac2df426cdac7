/** The language of the texts, and the locale in which dates and numbers are written. */
export const locale: { language: 'en' | 'zh'; formats: string } = { language: 'en', formats: 'en-US' };

/** `language` is the shell's name for it. Both scripts of Chinese get Chinese texts, all other languages English. */
export function setLocale(language: string, formats: string): void {
  locale.language = language === 'zh_CN' || language === 'tw' ? 'zh' : 'en';
  // The date inputs and the month grid are Gregorian, also where the locale prefers another calendar.
  locale.formats = new Intl.Locale(formats, { calendar: 'gregory' }).toString();
}

/** Declares a feature's texts. The returned function gives those of the current language. */
export function defineTexts<Texts>(tables: { en: Texts; zh: NoInfer<Texts> }): () => Texts {
  return () => tables[locale.language];
}

/** An English count with its noun: "1 task", "1,200 tasks". */
export const countOf = (count: number, noun: string): string =>
  `${count.toLocaleString(locale.formats)} ${noun}${count === 1 ? '' : 's'}`;
