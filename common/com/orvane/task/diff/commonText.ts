/** Units that both texts begin with. */
export function commonPrefix(text1: string, text2: string): number {
  const limit = Math.min(text1.length, text2.length);
  let length = 0;
  while (length < limit && text1.charCodeAt(length) === text2.charCodeAt(length)) length++;
  return length;
}

/** Units that both texts end with. */
export function commonSuffix(text1: string, text2: string): number {
  const [end1, end2] = [text1.length - 1, text2.length - 1];
  const limit = Math.min(text1.length, text2.length);
  let length = 0;
  while (length < limit && text1.charCodeAt(end1 - length) === text2.charCodeAt(end2 - length)) length++;
  return length;
}

/** Units of the longest end of the first text that the second begins with. */
export function commonOverlap(text1: string, text2: string): number {
  const limit = Math.min(text1.length, text2.length);
  const end = text1.slice(text1.length - limit);
  const start = text2.slice(0, limit);
  if (end === start) return limit;
  let best = 0;
  for (let length = 1; ; ) {
    // A longer overlap holds these last units too, so their first place in the start says how long it must be.
    const found = start.indexOf(end.slice(limit - length));
    if (found === -1) return best;
    length += found;
    if (end.slice(limit - length) === start.slice(0, length)) best = length++;
  }
}

/** Whether one piece of text ends with the first half of a character and the next begins with the second. */
export function shareCharacter(before: string, after: string): boolean {
  return isFirstHalf(before.charCodeAt(before.length - 1)) && isSecondHalf(after.charCodeAt(0));
}

/** The place itself or, inside a character, the one a step aside. */
export function wholePlace(text: string, place: number, step: -1 | 1): number {
  return shareCharacter(text.slice(0, place), text.slice(place)) ? place + step : place;
}

export function isFirstHalf(unit: number): boolean {
  return unit >= 0xd800 && unit <= 0xdbff;
}

export function isSecondHalf(unit: number): boolean {
  return unit >= 0xdc00 && unit <= 0xdfff;
}
