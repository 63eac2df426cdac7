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

/** Checks how often properties come, one name after the other. */
export function checkCounts(properties: PropertyList, counts: string): void {
  eachCount(counts, (check, name) => PropertyValidator.instance[check](name, properties));
}

/**
 * The sign before names says how often they come: "1" exactly once, "?" at most once, "+" at least once, "0" never. Relaxed
 * validation passes over names with a "*".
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
