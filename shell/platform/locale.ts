type Environment = Record<string, string | undefined>;

/** Reads the name of a locale, such as "de_AT.UTF-8@euro". "C" isn't one. */
function parseLocale(name = ''): Intl.Locale | undefined {
  // Linux users choose en_DK for dates such as 2027-04-05. `Intl` has those in en-SE, and Danish ones in en-DK.
  const known = name.replace('en_DK', 'en_SE');
  try {
    return new Intl.Locale(known.replace(/[.@].*/, '').replace(/_/g, '-'));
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

/** English by the first part of a numeric date. Most regions have no English formats of their own. */
const ENGLISH = new Map<string, string>([
  ['day', 'en-GB'],
  ['month', 'en-US'],
  ['year', 'en-SE'],
]);

/**
 * Returns the locale of dates if the desktop's formats are those of another region than its language, as with "Language:
 * English, Formats: Germany". Dates are then in the language of the texts, but have that region's order of day, month
 * and year, its 12 or 24 hours and its first day of the week.
 */
export function foreignFormats(language: string, env: Environment = process.env): string | undefined {
  if (process.platform !== 'linux') return undefined;
  // A Persian keyboard types Persian digits, and inputs take them only in a locale that has them.
  if (new Intl.NumberFormat(language).resolvedOptions().numberingSystem !== 'latn') return undefined;
  // Beside another language, LANG is often just what the installation has left, "en_US".
  const formats = parseLocale(env.LC_ALL || env.LC_TIME || (language === 'en' ? env.LANG : ''));
  const ownRegion = new Intl.Locale(withSystemRegion(language, env)).maximize().region;
  if (!formats?.region || formats.region === ownRegion) return undefined;
  if (formats.language === language) return formats.baseName;

  const numericDate = new Intl.DateTimeFormat(formats, { calendar: 'gregory', dateStyle: 'short' }).formatToParts();
  const english = numericDate.map(({ type }) => ENGLISH.get(type)).find(Boolean);
  const { hourCycle } = new Intl.DateTimeFormat(formats, { timeStyle: 'short' }).resolvedOptions();
  const base = language.startsWith('zh') ? language : english;
  return new Intl.Locale(`${base}-u-rg-${formats.region.toLowerCase()}zzzz`, { hourCycle }).toString();
}
