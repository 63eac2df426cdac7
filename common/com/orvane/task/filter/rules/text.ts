import { StringUtils } from '#task/StringUtils.ts';

/** Parses a decimal 32-bit integer. Returns null if the string is not one. */
export function toInt(text: string): number | null {
  const value = StringUtils.parseInt(text, Number.NaN);
  return Number.isNaN(value) ? null : value;
}

/** Lowercases one character at a time. Native `toLowerCase` expands İ to two code points and maps a final Σ to ς. */
export function toLowerCase(text: string): string {
  // Few strings contain these letters, and testing for them costs half as much as replacing them.
  const plain = /[İΣ]/.test(text) ? text.replaceAll('İ', 'i').replaceAll('Σ', 'σ') : text;
  return plain.toLowerCase();
}
