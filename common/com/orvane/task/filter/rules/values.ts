import { trim } from '#core/trim.ts';
import { Utils } from '#task/Utils.ts';

/** The values of "tag:home, work"; a text without ":" is all values. */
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

/** Older rules hold priorities as "3" or "priority3". */
export function toPriority(value: string | number): number[] {
  if (typeof value === 'number') return [value];
  if (value.length === 1) return [Utils.stringToInt(value)];
  return value.startsWith('priority') ? [Utils.stringToInt(value.replaceAll('priority', ''))] : [];
}

/** The different words between single blanks; two blanks in a row have an empty word between them. */
export function getKeywordBySeparator(keyword: string | null | undefined): string[] {
  const words = (keyword ?? '').split(' ');
  while (words.at(-1)?.trim() === '') words.pop();
  return [...new Set(words)];
}

/** What a keyword condition looks for. A second blank between two words is no word that every text holds. */
export function toKeywords(keyword: string | null | undefined): string[] {
  return getKeywordBySeparator(keyword).filter((word) => word.trim() !== '');
}
