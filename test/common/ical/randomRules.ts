import type { Rule } from './expander.ts';

/** Numbers from 0 to below 1, the same in every run (Park and Miller). */
let state = 2024;
const random = () => (state = (state * 48_271) % 2_147_483_647) / 2_147_483_647;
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
