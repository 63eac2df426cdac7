type Environment = Record<string, string | undefined>;

/** Reads the name of a locale, such as "de_AT.UTF-8@euro". "C" isn't one. */
function parseLocale(name = ''): Intl.Locale | undefined {
  try {
    return new Intl.Locale(name.replace(/[.@].*/, '').replace(/_/g, '-'));
  } catch {
    return undefined;
  }
}

/**
 * Returns the desktop's language code. Only Chinese keeps a region, because simplified and traditional Chinese have
 * separate translations.
 */
export function systemLocale(env: Environment = process.env): string {
  const locale = env.LC_ALL || env.LC_MESSAGES || env.LANG;
  // As in gettext, LANGUAGE is ignored if the locale is unset, "C" or "POSIX".
  const preferred = locale && !/^(C|POSIX)\b/.test(locale) ? env.LANGUAGE?.split(':')[0] || locale : 'en';
  const tag = process.platform === 'linux' ? preferred : Intl.DateTimeFormat().resolvedOptions().locale;
  const { language, script } = (parseLocale(tag) ?? new Intl.Locale('en')).maximize();
  if (language !== 'zh') return language;
  return script === 'Hant' ? 'zh-TW' : 'zh-CN';
}

/** The system's full locale ("en-GB") if it belongs to the given language ("en"), otherwise that language. */
export function withSystemRegion(language: string, env: Environment = process.env): string {
  const name = env.LC_ALL || env.LC_MESSAGES || env.LANG;
  const tag = process.platform === 'linux' ? name : Intl.DateTimeFormat().resolvedOptions().locale;
  const system = parseLocale(tag)?.baseName;
  return system?.startsWith(`${language}-`) ? system : language;
}
