import type { Diff } from './Diff.ts';

/** Two strings encoded with one code unit per line, which indexes `lineArray`. Entry 0 is an unused empty string. */
export class LinesToCharsResult {
  constructor(
    readonly chars1: string,
    readonly chars2: string,
    readonly lineArray: readonly string[],
  ) {}
}

export function linesToChars(text1: string, text2: string): LinesToCharsResult {
  const lines = [''];
  const codes = new Map<string, number>();
  // The lower limit for the first string reserves codes for lines that occur only in the second.
  return new LinesToCharsResult(encode(text1, lines, codes, 40_000), encode(text2, lines, codes, 0xffff), lines);
}

/** Encodes each line as one code unit. Once `limit` codes are in use, the rest of the string becomes a single line. */
function encode(text: string, lines: string[], codes: Map<string, number>, limit: number): string {
  let chars = '';
  for (let start = 0; start < text.length; ) {
    let line = text.slice(start, text.indexOf('\n', start) + 1 || text.length);
    let code = codes.get(line);
    if (code === undefined) {
      if (lines.length >= limit) line = text.slice(start);
      code = lines.push(line) - 1;
      codes.set(line, code);
    }
    chars += String.fromCharCode(code);
    start += line.length;
  }
  return chars;
}

export function charsToLines(diffs: readonly Diff[], lines: readonly string[]): void {
  for (const diff of diffs) {
    let text = '';
    for (let i = 0; i < diff.text.length; i++) text += lines[diff.text.charCodeAt(i)];
    diff.text = text;
  }
}
