import { GREGORIAN, LAST, type Repeat, repeatOn, toRule } from './Repeat.ts';
import { REPEAT_FROM } from './repeatFrom.ts';

const MONDAY_TO_FRIDAY = [1, 2, 3, 4, 5];

/** The common rules, in the order in which they are offered. */
const CHANGES = {
  day: { kind: 'day' },
  week: { kind: 'week' },
  month: { kind: 'month' },
  year: { kind: 'year' },
  lunarYear: { kind: 'year', calendar: 'LUNAR' },
  weekdays: { kind: 'week', weekdays: MONDAY_TO_FRIDAY },
  workdays: { kind: 'day', skip: 'daysOff' },
} as const satisfies Record<string, Partial<Repeat>>;

export type Preset = keyof typeof CHANGES;

export const PRESETS = Object.keys(CHANGES) as Preset[];

/** The preset for a task that is due on the day. */
export function presetOn(preset: Preset, day: number): Repeat {
  const changes: Partial<Repeat> = CHANGES[preset];
  return { ...repeatOn(day, changes.calendar), ...changes };
}

/** The preset that matches the repeat, whatever the task's date: "monthly on the 31st" matches in February too. */
export function presetOf(repeat: Repeat): Preset | undefined {
  if (repeat.from !== REPEAT_FROM.dueDateSkippingMissed || repeat.monthDay === LAST) return undefined;
  const plain: Repeat = {
    ...repeat,
    interval: 1,
    calendar: GREGORIAN,
    dayKind: 'date',
    weekdays: repeat.weekdays.slice(0, 1),
    monthDays: repeat.monthDays.slice(0, 1),
    skip: 'none',
    end: 'never',
  };
  const rule = toRule(repeat);
  return PRESETS.find((preset) => toRule({ ...plain, ...CHANGES[preset] }) === rule);
}
