import { FilterParseUtils } from '#task/filter/index.ts';
import { locale } from '../locale.ts';

/** In the order of the interface's language, which for Chinese is that of pinyin. */
export const sortTags = (tags: Iterable<string>): string[] =>
  [...tags].sort(new Intl.Collator(locale.language).compare);

/**
 * The tag names in what a user has typed. Commas and 、 separate them, and so does a "#" in front of a name
 * ("#home #work"), while "c#" is one name.
 */
export function parseTags(text: string): string[] {
  const reserved: string[] = [FilterParseUtils.NOTAG_FLAG, FilterParseUtils.WITH_TAG_FLAG];
  const names = text
    .toLowerCase()
    .replace(/\s+/g, ' ')
    // "İ" becomes an i with a separate dot, which looks like any other i.
    .replaceAll('i\u0307', 'i')
    .split(/[,，、]|#+(?=[^\s,，、])/)
    .map((name) => name.replace(/^[\s#]+/, '').trim())
    // In a smart list's rule these two words mean "no tag" and "any tag".
    .map((name) => (reserved.includes(name) ? name.slice(1) : name));
  return [...new Set(names.filter((name) => name !== ''))];
}
