import { StringUtils } from '#task/StringUtils.ts';

/** The value of a decimal 32-bit integer, or nothing when the text is none. */
export function toInt(text: string): number | null {
  const value = StringUtils.parseInt(text, Number.NaN);
  return Number.isNaN(value) ? null : value;
}

/** Letter by letter: within a text the platform writes the capitals of "İZMİR" and "ΟΔΟΣ" by what stands beside them. */
export function toLowerCase(text: string): string {
  // Few texts have such a letter, and looking for one costs half as much as replacing it.
  const plain = /[İΣ]/.test(text) ? text.replaceAll('İ', 'i').replaceAll('Σ', 'σ') : text;
  return plain.toLowerCase();
}
