type Environment = Record<string, string | undefined>;

/**
 * Returns the desktop's language code. Only Chinese keeps a region, because simplified and traditional Chinese have
 * separate translations.
 */
export function systemLocale(env: Environment = process.env): string {
  const locale = env.LC_ALL || env.LC_MESSAGES || env.LANG;
  // As in gettext, LANGUAGE is ignored if the locale is unset, "C" or "POSIX".
  const preferred = locale && !/^(C|POSIX)\b/.test(locale) ? env.LANGUAGE?.split(':')[0] || locale : 'en';
  const tag = process.platform === 'linux' ? preferred : Intl.DateTimeFormat().resolvedOptions().locale;
  try {
    const { language, script } = new Intl.Locale(tag.replace(/[.@].*/, '').replace(/_/g, '-')).maximize();
    if (language !== 'zh') return language;
    return script === 'Hant' ? 'zh-TW' : 'zh-CN';
  } catch {
    return 'en';
  }
}

/** The system's full locale ("en-GB") if it belongs to the given language ("en"), otherwise that language. */
export function withSystemRegion(language: string): string {
  const { baseName } = new Intl.Locale(Intl.DateTimeFormat().resolvedOptions().locale);
  return baseName.startsWith(`${language}-`) ? baseName : language;
}
