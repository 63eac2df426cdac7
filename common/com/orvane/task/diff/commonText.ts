/** Returns the length of the common prefix, in code units. */
export function commonPrefix(text1: string, text2: string): number {
  const limit = Math.min(text1.length, text2.length);
  let length = 0;
  while (length < limit && text1.charCodeAt(length) === text2.charCodeAt(length)) length++;
  return length;
}

/** Returns the length of the common suffix, in code units. */
export function commonSuffix(text1: string, text2: string): number {
  const [end1, end2] = [text1.length - 1, text2.length - 1];
  const limit = Math.min(text1.length, text2.length);
  let length = 0;
  while (length < limit && text1.charCodeAt(end1 - length) === text2.charCodeAt(end2 - length)) length++;
  return length;
}

/** Returns the length of the longest suffix of `text1` that is also a prefix of `text2`. */
export function commonOverlap(text1: string, text2: string): number {
  const limit = Math.min(text1.length, text2.length);
  const end = text1.slice(text1.length - limit);
  const start = text2.slice(0, limit);
  if (end === start) return limit;
  let best = 0;
  for (let length = 1; ; ) {
    // Any longer overlap also contains this suffix, so its first index in `start` gives the next length to try.
    const found = start.indexOf(end.slice(limit - length));
    if (found === -1) return best;
    length += found;
    if (end.slice(limit - length) === start.slice(0, length)) best = length++;
  }
}

/** Whether `before` ends with a high surrogate and `after` starts with a low surrogate. */
export function splitsSurrogatePair(before: string, after: string): boolean {
  return isHighSurrogate(before.charCodeAt(before.length - 1)) && isLowSurrogate(after.charCodeAt(0));
}

/** Returns `index`, moved by `step` if it falls inside a surrogate pair. */
export function alignToCodePoint(text: string, index: number, step: -1 | 1): number {
  return splitsSurrogatePair(text.slice(0, index), text.slice(index)) ? index + step : index;
}

export function isHighSurrogate(unit: number): boolean {
  return unit >= 0xd800 && unit <= 0xdbff;
}

export function isLowSurrogate(unit: number): boolean {
  return unit >= 0xdc00 && unit <= 0xdfff;
}
