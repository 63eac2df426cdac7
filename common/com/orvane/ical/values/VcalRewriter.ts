import { Frequency } from './Frequency.ts';

const VCAL_RRULE =
  /^((?:RRULE|EXRULE)(?:;[\w-]+=(?:"[^"]*"|[^;:"]*))*:)(D|W|M[DP]|Y[DM])([0-9]*)((?:\s+(?:MO|TU|WE|TH|FR|SA|SU|LD|(?:[0-9]{1,3}[+-]?)))*)(?:\s+(?:#([0-9]+)|([0-9]{8,}(?:T[0-9]{6}Z?)?)))?$/u;

const FREQUENCIES = new Map([
  ['D', Frequency.DAILY],
  ['W', Frequency.WEEKLY],
  ['M', Frequency.MONTHLY],
  ['Y', Frequency.YEARLY],
]);

const PART_NAMES = new Map([
  ['W', 'BYDAY'],
  ['MD', 'BYMONTHDAY'],
  ['MP', 'BYDAY'],
  ['YD', 'BYYEARDAY'],
  ['YM', 'BYMONTH'],
]);

/** Converts vCalendar 1.0 rules, such as "RRULE:W2 MO WE #10", to RFC 5545 syntax. */
export class VcalRewriter {
  private constructor() {}

  /** Returns the string unchanged if it isn't a vCalendar rule. */
  static rewriteRule(text: string): string {
    const [match, head, code = '', interval, modifiers = '', count, end] = VCAL_RRULE.exec(text.trim()) ?? [];
    if (match === undefined) return text;
    let rule = `${head}FREQ=${FREQUENCIES.get(code.charAt(0))}`;
    if (interval && interval !== '1') rule += `;INTERVAL=${interval}`;
    const values = modifiers.split(/\s+/).filter(Boolean).map(convertModifier);
    const partName = PART_NAMES.get(code);
    if (partName && values.length > 0) rule += `;${partName}=${code === 'MP' ? toByDayList(values) : values}`;
    if (count && count !== '0') rule += `;COUNT=${count}`;
    if (end) rule += `;UNTIL=${end}${end.includes('T') && !end.endsWith('Z') ? 'Z' : ''}`;
    return rule;
  }
}

/** Converts "1+" to "1", "2-" to "-2", and "LD" (last day) to "-1". */
function convertModifier(modifier: string): string {
  if (modifier === 'LD') return '-1';
  return modifier.endsWith('-') ? `-${modifier.slice(0, -1)}` : modifier.replace('+', '');
}

/** Combines each run of ordinals with the weekdays after it: "1 -2 MO TU" becomes "1MO,1TU,-2MO,-2TU". */
function toByDayList(values: readonly string[]): string {
  // Remove duplicates first, or a short input could expand to a huge output.
  const unique = (run: string) => [...new Set(run.trim().split(' '))];
  const groups = `${values.join(' ')} `.matchAll(/((?:-?\d+ )*)((?:[A-Z]{2} )*)/g);
  return [...groups]
    .flatMap(([, ordinals = '', weekdays = '']) =>
      unique(ordinals).flatMap((ordinal) => unique(weekdays).map((weekday) => ordinal + weekday)),
    )
    .filter(Boolean)
    .join(',');
}
