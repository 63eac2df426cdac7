import { StringUtils } from '#task/StringUtils.ts';

/** The value of a decimal 32-bit integer, or nothing when the text is none. */
export function toInt(text: string): number | null {
  const value = StringUtils.parseInt(text, Number.NaN);
  return Number.isNaN(value) ? null : value;
}

/** Cuts blanks and control characters off both ends. */
export function trim(text: string): string {
  let [start, end] = [0, text.length];
  while (start < end && text.charCodeAt(start) <= 0x20) start++;
  while (end > start && text.charCodeAt(end - 1) <= 0x20) end--;
  return text.slice(start, end);
}
