/*
 * Builds random rules whose BY lists are empty more often than not, and otherwise hold one to
 * three values that may repeat, all drawn from one shared generator.
 */
import { randomNumbers } from '../../random.ts';
import type { Rule } from './expander.ts';

const integerBelow = randomNumbers(2024);
/** Returns a random number in [0, 1). */
const random = () => integerBelow(0x7fffffff) / 0x7fffffff;
/** Returns a random integer in [0, n). */
export const upTo = (n: number) => Math.floor(random() * n);
/**
 * Never returns 0: `signed(31)` gives 1 to 31 or, one time in three, -1 to -31.
 */
export const signed = (n: number) => (1 + upTo(n)) * (upTo(3) === 0 ? -1 : 1);
const maybeList = <T>(chance: number, generate: () => T): T[] =>
  random() < chance ? Array.from({ length: 1 + upTo(3) }, generate) : [];

/**
 * About half of the BYDAY entries have ordinal 0, meaning every such weekday. Sub-daily rules get
 * no BYSETPOS, but intervals of up to 50.
 */
export function randomRule(FREQ: Rule['FREQ'], isSubDaily: boolean): Rule {
  return {
    FREQ,
    INTERVAL: upTo(2) === 0 ? 1 : 1 + upTo(isSubDaily ? 50 : 4),
    WKST: upTo(7),
    BYMONTH: maybeList(0.3, () => 1 + upTo(12)),
    BYWEEKNO: maybeList(0.15, () => signed(53)),
    BYYEARDAY: maybeList(0.1, () => signed(366)),
    BYMONTHDAY: maybeList(0.2, () => signed(31)),
    BYDAY: maybeList(0.4, () => [upTo(2) === 0 ? 0 : signed(upTo(3) === 0 ? 53 : 5), upTo(7)]),
    BYHOUR: maybeList(0.2, () => upTo(24)),
    BYMINUTE: maybeList(0.2, () => upTo(60)),
    BYSECOND: maybeList(0.1, () => upTo(60)),
    BYSETPOS: isSubDaily ? [] : maybeList(0.3, () => signed(upTo(2) === 0 ? 5 : 366)),
  };
}
