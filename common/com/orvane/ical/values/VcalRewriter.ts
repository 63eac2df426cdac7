import { Frequency } from './Frequency.ts';

const VCAL_RRULE =
  /^((?:RRULE|EXRULE)(?:;[\w-]+=(?:"[^"]*"|[^;:"]*))*:)(D|W|M[DP]|Y[DM])([0-9]*)((?:\s+(?:MO|TU|WE|TH|FR|SA|SU|LD|(?:[0-9]{1,3}[+-]?)))*)(?:\s+(?:#([0-9]+)|([0-9]{8,}(?:T[0-9]{6}Z?)?)))?$/u;

const FREQUENCIES = new Map([
  ['D', Frequency.DAILY],
  ['W', Frequency.WEEKLY],
  ['M', Frequency.MONTHLY],
  ['Y', Frequency.YEARLY],
]);

const LISTS = new Map([
  ['W', 'BYDAY'],
  ['MD', 'BYMONTHDAY'],
  ['MP', 'BYDAY'],
  ['YD', 'BYYEARDAY'],
  ['YM', 'BYMONTH'],
]);

/** Writes the short rules of vCalendar 1.0 ("RRULE:W2 MO WE #10") as today's rules. */
export class VcalRewriter {
  private constructor() {}

  /** Any other text comes back as it is. */
  static rewriteRule(text: string): string {
    const [found, head, code = '', interval, modifiers = '', count, end] = VCAL_RRULE.exec(text.trim()) ?? [];
    if (found === undefined) return text;
    let rule = `${head}FREQ=${FREQUENCIES.get(code.charAt(0))}`;
    if (interval && interval !== '1') rule += `;INTERVAL=${interval}`;
    const values = modifiers.split(/\s+/).filter(Boolean).map(modern);
    const list = LISTS.get(code);
    if (list && values.length > 0) rule += `;${list}=${code === 'MP' ? positions(values) : values}`;
    if (count && count !== '0') rule += `;COUNT=${count}`;
    if (end) rule += `;UNTIL=${end}${end.includes('T') && !end.endsWith('Z') ? 'Z' : ''}`;
    return rule;
  }
}

/** "2-" is the second from the end, "LD" the last day. */
function modern(modifier: string): string {
  if (modifier === 'LD') return '-1';
  return modifier.endsWith('-') ? `-${modifier.slice(0, -1)}` : modifier.replace('+', '');
}

/** Ordinals in a row hold for the weekdays that follow them: "1 -2 MO TU" is the first and the last but one of each. */
function positions(values: readonly string[]): string {
  // Each counts once, or a short text could make a very long one.
  const unique = (run: string) => [...new Set(run.trim().split(' '))];
  const groups = `${values.join(' ')} `.matchAll(/((?:-?\d+ )*)((?:[A-Z]{2} )*)/g);
  return [...groups]
    .flatMap(([, ordinals = '', weekdays = '']) =>
      unique(ordinals).flatMap((ordinal) => unique(weekdays).map((weekday) => ordinal + weekday)),
    )
    .filter(Boolean)
    .join(',');
}
