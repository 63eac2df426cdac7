import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { PropertyValidator } from '../../util/validators.ts';
import type { PropertyList } from '../PropertyList.ts';

type Check = 'assertOne' | 'assertOneOrLess' | 'assertOneOrMore' | 'assertNone';

const CHECKS = new Map<string, Check>([
  ['1', 'assertOne'],
  ['?', 'assertOneOrLess'],
  ['+', 'assertOneOrMore'],
  ['0', 'assertNone'],
]);

/**
 * Validates how often properties occur, by a string such as "1 UID ? SUMMARY URL". See `eachCount` for the notation.
 */
export function checkCounts(properties: PropertyList, counts: string): void {
  eachCount(counts, (check, name) => PropertyValidator.instance[check](name, properties));
}

/**
 * Parses a list of counts. Each symbol applies to the names after it: "1" is exactly once, "?" at most once, "+" at
 * least once and "0" never. Relaxed validation skips names that end in "*".
 */
export function eachCount(counts: string, visit: (check: Check, name: string) => void): void {
  const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
  let check: Check = 'assertOne';
  for (const word of counts.trim().split(/\s+/)) {
    const next = CHECKS.get(word);
    if (next) check = next;
    else if (!isRelaxed || !word.endsWith('*')) visit(check, word.replace('*', ''));
  }
}
