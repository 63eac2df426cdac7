import { trim } from '#core/trim.ts';
import { Utils } from '#task/Utils.ts';

/** Parses the values of a string like "tag:home, work". Without a ":", the whole string is the value list. */
export function parseItem(group: string): string[] {
  return group
    .slice(group.indexOf(':') + 1)
    .split(',')
    .map(trim)
    .filter((value) => value !== '');
}

export function parsePriorities(group: string): number[] {
  return parseItem(group).map(Utils.stringToInt);
}

/** Older rules store priorities as strings, such as "3" or "priority3". */
export function toPriority(value: string | number): number[] {
  if (typeof value === 'number') return [value];
  if (value.length === 1) return [Utils.stringToInt(value)];
  return value.startsWith('priority') ? [Utils.stringToInt(value.replaceAll('priority', ''))] : [];
}

/** Splits on single spaces and removes duplicates and trailing blanks. Two spaces in a row yield an empty word. */
export function getKeywordBySeparator(keyword: string | null | undefined): string[] {
  const words = (keyword ?? '').split(' ');
  while (words.at(-1)?.trim() === '') words.pop();
  return [...new Set(words)];
}

/**
 * Returns the words to search for. The full-width space of Chinese and Japanese input methods separates them too. Drops
 * empty words, which would match every string.
 */
export function toKeywords(keyword: string | null | undefined): string[] {
  return getKeywordBySeparator(keyword?.replaceAll('\u3000', ' ')).filter((word) => word.trim() !== '');
}
