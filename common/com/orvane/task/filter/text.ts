import { NumberFormatException } from '#core/errors.ts';

/** The value of a decimal 32-bit integer, or nothing when the text is none. */
export function toInt(text: string): number | null {
  const value = /^[+-]?\d+$/.test(text) ? Number(text) : Number.NaN;
  return (value | 0) === value ? value | 0 : null;
}

export function toIntStrictly(text: string): number {
  const value = toInt(text);
  if (value === null) throw new NumberFormatException(`Invalid number format: '${text}'`);
  return value;
}

/** Cuts blanks and control characters off both ends. */
export function trim(text: string): string {
  let [start, end] = [0, text.length];
  while (start < end && text.charCodeAt(start) <= 0x20) start++;
  while (end > start && text.charCodeAt(end - 1) <= 0x20) end--;
  return text.slice(start, end);
}
