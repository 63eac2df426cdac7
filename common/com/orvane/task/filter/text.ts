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

/** Letter by letter: within a text the platform writes the capitals of "İZMİR" and "ΟΔΟΣ" by what stands beside them. */
export function toLowerCase(text: string): string {
  // Few texts have such a letter, and looking for one costs half as much as replacing it.
  const plain = /[İΣ]/.test(text) ? text.replaceAll('İ', 'i').replaceAll('Σ', 'σ') : text;
  return plain.toLowerCase();
}
