import { randomNumbers } from '../../random.ts';
import type { Rule } from './expander.ts';

const integerBelow = randomNumbers(2024);
/** A number from 0 to below 1. */
const random = () => integerBelow(0x7fffffff) / 0x7fffffff;
/** A whole number from 0. */
export const upTo = (n: number) => Math.floor(random() * n);
export const signed = (n: number) => (1 + upTo(n)) * (upTo(3) === 0 ? -1 : 1);
const some = <T>(chance: number, make: () => T): T[] =>
  random() < chance ? Array.from({ length: 1 + upTo(3) }, make) : [];

export function randomRule(FREQ: Rule['FREQ'], isWithinDay: boolean): Rule {
  return {
    FREQ,
    INTERVAL: upTo(2) === 0 ? 1 : 1 + upTo(isWithinDay ? 50 : 4),
    WKST: upTo(7),
    BYMONTH: some(0.3, () => 1 + upTo(12)),
    BYWEEKNO: some(0.15, () => signed(53)),
    BYYEARDAY: some(0.1, () => signed(366)),
    BYMONTHDAY: some(0.2, () => signed(31)),
    BYDAY: some(0.4, () => [upTo(2) === 0 ? 0 : signed(upTo(3) === 0 ? 53 : 5), upTo(7)]),
    BYHOUR: some(0.2, () => upTo(24)),
    BYMINUTE: some(0.2, () => upTo(60)),
    BYSECOND: some(0.1, () => upTo(60)),
    BYSETPOS: isWithinDay ? [] : some(0.3, () => signed(upTo(2) === 0 ? 5 : 366)),
  };
}
