import { GeneralException } from '#core/errors.ts';

/** The maximum pattern length. Bitap needs one bit of a 32-bit integer per code unit. */
export const MAX_BITS = 32;

/** The matching settings of `TextDiffEngine`, which documents them. */
export interface MatchSettings {
  readonly Match_Threshold: number;
  readonly Match_Distance: number;
}

/** Returns the index of the best match of the pattern near `position`, or −1. */
export function findNear(text: string, pattern: string, position: number, settings: MatchSettings): number {
  const expected = Math.max(0, Math.min(position, text.length));
  if (text === pattern) return 0;
  if (text === '') return -1;
  return text.startsWith(pattern, expected) ? expected : bitap(text, pattern, expected, settings);
}

/** Fuzzy Bitap search (Wu and Manber). Scans once per error count, in a window that shrinks as matches improve. */
function bitap(text: string, pattern: string, expected: number, settings: MatchSettings): number {
  if (pattern.length > MAX_BITS) throw new GeneralException('Pattern too long for this application.');
  const score = (errors: number, at: number) => scoreOf(errors / pattern.length, Math.abs(expected - at), settings);
  const masks = patternMasks(pattern);
  const matched = 1 << (pattern.length - 1);
  let threshold = settings.Match_Threshold;
  for (const exact of [text.indexOf(pattern, expected), text.lastIndexOf(pattern, expected)]) {
    if (exact !== -1) threshold = Math.min(threshold, score(0, exact));
  }
  let best = -1;
  let width = pattern.length + text.length;
  let previous = new Int32Array(0);
  for (let errors = 0; errors < pattern.length; errors++) {
    width = furthest(width, (distance) => score(errors, expected + distance) <= threshold);
    let start = Math.max(1, expected - width + 1);
    const finish = Math.min(expected + width, text.length) + pattern.length;
    const row = new Int32Array(finish + 2);
    row[finish + 1] = (1 << errors) - 1;
    for (let i = finish; i >= start; i--) {
      row[i] = ((row[i + 1] << 1) | 1) & (masks.get(text.charCodeAt(i - 1)) ?? 0);
      if (errors > 0) row[i] |= ((previous[i + 1] | previous[i]) << 1) | 1 | previous[i + 1];
      if ((row[i] & matched) === 0 || score(errors, i - 1) > threshold) continue;
      threshold = score(errors, i - 1);
      best = i - 1;
      if (best <= expected) break; // anything further left is further from `expected`
      start = Math.max(1, 2 * expected - best);
    }
    if (score(errors + 1, expected) > threshold) break;
    previous = row;
  }
  return best;
}

/**
 * Lower is better: the fraction of the pattern that is wrong, plus 1 per `Match_Distance` from the expected position.
 */
function scoreOf(errorRate: number, distance: number, { Match_Distance }: MatchSettings): number {
  if (Match_Distance === 0) return distance === 0 ? errorRate : 1;
  return errorRate + distance / Match_Distance;
}

/** Binary-searches for the largest distance up to `limit` that passes the test. */
function furthest(limit: number, passes: (distance: number) => boolean): number {
  let low = 0;
  let high = limit;
  let middle = limit;
  while (low < middle) {
    if (passes(middle)) low = middle;
    else high = middle;
    middle = Math.trunc((high - low) / 2) + low;
  }
  return middle;
}

/** Maps each code unit in the pattern to a bit mask of its positions. Bit 0 is the last position. */
function patternMasks(pattern: string): Map<number, number> {
  const masks = new Map<number, number>();
  for (let i = 0; i < pattern.length; i++) {
    const unit = pattern.charCodeAt(i);
    masks.set(unit, (masks.get(unit) ?? 0) | (1 << (pattern.length - i - 1)));
  }
  return masks;
}
