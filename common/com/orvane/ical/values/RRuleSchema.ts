import { GeneralException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { Utils } from '#task/Utils.ts';
import type { AbstractIcalObject } from './AbstractIcalObject.ts';
import { Frequency } from './Frequency.ts';
import { IcalParseUtil } from './IcalParseUtil.ts';
import { type ContentRule, IcalSchema, type ObjectRule, type ParamRule, type XformRule } from './IcalSchema.ts';
import { IcalValueType } from './IcalValueType.ts';
import { RDateList } from './RDateList.ts';
import { RRule } from './RRule.ts';
import { Weekday } from './Weekday.ts';
import { WeekdayNum } from './WeekdayNum.ts';

/** The grammar of RRULE, EXRULE, RDATE and EXDATE lines. */
export class RRuleSchema extends IcalSchema {
  private constructor() {
    const { params, contents, objects, values } = rules();
    super(params, contents, objects, values);
  }

  /** One for each line, since a schema remembers where in the line it is. */
  static instance(): RRuleSchema {
    return new RRuleSchema();
  }

  /** Whole numbers whose distance from 0 lies within the bounds. */
  static parseIntList(text: string, absmin: number, absmax: number, schema: IcalSchema): number[] {
    return parseList(text, schema, (n) => absmin <= Math.abs(n) && Math.abs(n) <= absmax);
  }

  static parseUnsignedIntList(text: string, min: number, max: number, schema: IcalSchema): number[] {
    return parseList(text, schema, (n) => min <= n && n <= max);
  }
}

function parseList(text: string, schema: IcalSchema, fits: (n: number) => boolean): number[] {
  try {
    return text.split(',').map((piece) => {
      const n = Utils.stringToInt(piece);
      if (!fits(n)) throw new GeneralException(`IllegalArgumentException ${n}`);
      return n;
    });
  } catch (failure) {
    return schema.badPart(text, (failure as Error).message);
  }
}

/** One part of a rule: the value rule that reads it, by its name, and the place of its value. */
interface Part {
  name: string;
  valueRule: string;
  read: XformRule;
  write(rule: RRule, value: unknown): void;
}

function part<T>(
  name: string,
  valueRule: string,
  read: (schema: IcalSchema, text: string) => T,
  write: (rule: RRule, value: T) => void,
): Part {
  return { name, valueRule, read, write: (rule, value) => write(rule, value as T) };
}

const signed = (min: number, max: number) => (schema: IcalSchema, text: string) =>
  RRuleSchema.parseIntList(text, min, max, schema);
const unsigned = (min: number, max: number) => (schema: IcalSchema, text: string) =>
  RRuleSchema.parseUnsignedIntList(text, min, max, schema);

const rules = once(() => {
  const parts: Part[] = [
    part(
      'FREQ',
      'freq',
      (_, text) => Frequency.valueOf(text),
      (rule, freq) => (rule.freq = freq),
    ),
    part(
      'UNTIL',
      'enddate',
      (_, text) => IcalParseUtil.parseDateValue(text.toUpperCase()),
      (rule, until) => (rule.until = until),
    ),
    part(
      'COUNT',
      'count',
      (_, text) => Utils.stringToInt(text),
      (rule, count) => (rule.count = count),
    ),
    part(
      'INTERVAL',
      'interval',
      (_, text) => Utils.stringToInt(text),
      (rule, interval) => (rule.interval = interval),
    ),
    part('BYSECOND', 'byseclist', unsigned(0, 59), (rule, list) => rule.setBySecond(list)),
    part('BYMINUTE', 'byminlist', unsigned(0, 59), (rule, list) => rule.setByMinute(list)),
    part('BYHOUR', 'byhrlist', unsigned(0, 23), (rule, list) => rule.setByHour(list)),
    part('BYDAY', 'bywdaylist', parseWeekdays, (rule, list) => (rule.byDay = list)),
    part('BYMONTHDAY', 'bymodaylist', signed(1, 31), (rule, list) => rule.setByMonthDay(list)),
    part('BYYEARDAY', 'byyrdaylist', signed(1, 366), (rule, list) => rule.setByYearDay(list)),
    part('BYWEEKNO', 'bywknolist', signed(1, 53), (rule, list) => rule.setByWeekNo(list)),
    // Other calendars have a thirteenth month.
    part('BYMONTH', 'bymolist', signed(1, 13), (rule, list) => rule.setByMonth(list)),
    part('BYSETPOS', 'bysplist', signed(1, 366), (rule, list) => rule.setBySetPos(list)),
    part(
      'WKST',
      'weekday',
      (_, text) => Weekday.valueOf(text.toUpperCase()),
      (rule, wkSt) => (rule.wkSt = wkSt),
    ),
  ];
  const contents = new Map<string, ContentRule>([
    ['recur', parseRule],
    ['rdtval', parseDates],
  ]);
  const values = new Map<string, XformRule>();
  for (const { name, valueRule, read, write } of parts) {
    values.set(valueRule, read);
    contents.set(name, (schema, text, out) => write(out as RRule, schema.applyXformSchema(valueRule, text)));
  }
  const refuse: ParamRule = (schema, name, value) => schema.badParam(name, value);
  return {
    params: new Map([
      ['rrulparam', refuse],
      ['exrparam', refuse],
      ['rdtparam', readDateParam],
    ]),
    contents,
    objects: new Map([
      ['RRULE', line('rrulparam', 'recur')],
      ['EXRULE', line('exrparam', 'recur')],
      ['RDATE', line('rdtparam', 'rdtval')],
      ['EXDATE', line('rdtparam', 'rdtval')],
    ]),
    values,
  };
});

function line(paramRule: string, contentRule: string): ObjectRule {
  return (schema, params, content, out) => {
    schema.applyParamsSchema(paramRule, params, out);
    schema.applyContentSchema(contentRule, content, out);
  };
}

function parseRule(schema: IcalSchema, content: string, out: AbstractIcalObject): void {
  if (!(out instanceof RRule)) schema.badContent(content);
  const parts = new Map<string, string>();
  for (const piece of content.split(';')) {
    const [, name, value = ''] = /^([A-Z]+|X-[A-Z0-9-]+)=(.*)/.exec(piece) ?? [];
    if (name === undefined) schema.badPart(piece);
    if (parts.has(name)) schema.dupePart(piece);
    parts.set(name, value);
  }
  if (!parts.has('FREQ')) schema.missingPart('FREQ', content);
  if (parts.has('UNTIL') && parts.has('COUNT')) schema.badPart(content, 'UNTIL & COUNT are exclusive');
  for (const [name, value] of parts) {
    if (!name.startsWith('X-')) schema.applyContentSchema(name, value, out);
  }
}

function parseWeekdays(schema: IcalSchema, text: string): WeekdayNum[] {
  return text.split(',').map((piece) => {
    const [, num, wday] = /^([+-]?\d\d?)?(SU|MO|TU|WE|TH|FR|SA)$/.exec(piece) ?? [];
    if (wday === undefined || Number(num) === 0) schema.badPart(piece);
    return new WeekdayNum(Number(num ?? 0), Weekday.valueOf(wday));
  });
}

function parseDates(schema: IcalSchema, content: string, out: AbstractIcalObject): void {
  if (!(out instanceof RDateList)) schema.badContent(content);
  out.setDatesUtc(content.split(',').map((piece) => IcalParseUtil.parseDateValue(piece, out.getTzid())));
}

/** The zone of a list is settled before it is read: a line may repeat it, but not bring another. */
function readDateParam(schema: IcalSchema, name: string, value: string, out: AbstractIcalObject): void {
  if (!(out instanceof RDateList)) schema.badParam(name, value);
  if (name === 'VALUE' && /^(date|date-time|period)$/i.test(value)) {
    out.setValueType(IcalValueType.fromIcal(value));
  } else if (name === 'TZID') {
    const zone = value.replace(/^\//, '').trim();
    if (zone !== out.getTzid()) schema.badParam(name, zone);
  } else {
    schema.badParam(name, value);
  }
}
