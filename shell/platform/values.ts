/**
 * Values on their way between a page and the main process, as text. Plain data arrives as it was; a value that is
 * absent stays absent, which JSON alone would turn into null.
 */
export const pack = (values: readonly unknown[]): string =>
  JSON.stringify(values.map((value) => (value === undefined ? [] : [value])));

export const unpack = (text: string): unknown[] => (JSON.parse(text) as [unknown?][]).map(([value]) => value);
