/*
 * Parses the parameters and content of recurrence lines into an `RRule` or `RDateList` that the
 * caller supplies. Control starts at the object rule for the line's name, which applies a
 * parameter rule and then a content rule. For RRULE and EXRULE, `parseRule` splits the content and
 * sends each standard part back through the schema, where its entry converts the text and calls
 * the setter. The grammar tables are built once and shared, so the functions in them take the
 * schema as an argument instead of holding on to one. Bad input is reported through the schema's
 * `bad…`, `dupePart` and `missingPart` methods.
 */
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
    // All instances share these maps, so changing one here would change the grammar for every
    // schema.
    const { params, contents, objects, values } = rules();
    super(params, contents, objects, values);
  }

  /** Returns a new schema on each call, because a schema keeps state while it parses. */
  static instance(): RRuleSchema {
    return new RRuleSchema();
  }

  /** Parses comma-separated integers whose absolute values must be between `absmin` and `absmax`. */
  static parseIntList(text: string, absmin: number, absmax: number, schema: IcalSchema): number[] {
    // The sign is ignored in the test: with 1 to 31, -1 and -31 pass, while 0 and -32 fail.
    return parseList(text, schema, (n) => absmin <= Math.abs(n) && Math.abs(n) <= absmax);
  }

  /**
   * Compares the number itself, so with 0 to 59 a value of -1 is rejected, unlike in
   * `parseIntList`.
   */
  static parseUnsignedIntList(text: string, min: number, max: number, schema: IcalSchema): number[] {
    return parseList(text, schema, (n) => min <= n && n <= max);
  }
}

/**
 * One bad item rejects the whole list: with the range 1 to 31, "1,40" yields no numbers at all.
 */
function parseList(text: string, schema: IcalSchema, isInRange: (n: number) => boolean): number[] {
  try {
    return text.split(',').map((item) => {
      const n = Utils.stringToInt(item);
      if (!isInRange(n)) throw new GeneralException(`IllegalArgumentException ${n}`);
      return n;
    });
  } catch (error) {
    // Errors from the integer parser and from the range check both end up here, so callers see one
    // kind of failure, which carries the full list text.
    return schema.badPart(text, (error as Error).message);
  }
}

/** One rule part, such as BYDAY: the name of its value's grammar rule, its parser, and its setter on `RRule`. */
interface Part {
  name: string;
  /**
   * Must be unique among the parts, because it is the key of the parser in the `values` map.
   */
  valueRule: string;
  parse: XformRule;
  assign(rule: RRule, value: unknown): void;
}

/**
 * Ties the parser's result type to the setter's parameter type, then hides `T` so that parts with
 * different value types fit in one array.
 */
function part<T>(
  name: string,
  valueRule: string,
  parse: (schema: IcalSchema, text: string) => T,
  assign: (rule: RRule, value: T) => void,
): Part {
  // The cast holds because the setter is only given what the parser under the same `valueRule`
  // returned.
  return { name, valueRule, parse, assign: (rule, value) => assign(rule, value as T) };
}

/**
 * Negative numbers count back from the end of the period, so BYMONTHDAY=-1 is the last day of the
 * month.
 */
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
    // 13 is allowed because some non-Gregorian calendars have a thirteenth month.
    part('BYMONTH', 'bymolist', signed(1, 13), (rule, list) => rule.setByMonth(list)),
    part('BYSETPOS', 'bysplist', signed(1, 366), (rule, list) => rule.setBySetPos(list)),
    part(
      'WKST',
      'weekday',
      (_, text) => Weekday.valueOf(text.toUpperCase()),
      (rule, wkSt) => (rule.wkSt = wkSt),
    ),
  ];
  // These two entries handle the full content of a line. The loop below adds one entry for each
  // part to the same map.
  const contents = new Map<string, ContentRule>([
    ['recur', parseRule],
    ['rdtval', parseDates],
  ]);
  const values = new Map<string, XformRule>();
  for (const { name, valueRule, parse, assign } of parts) {
    values.set(valueRule, parse);
    // For "INTERVAL=2", `parseRule` applies the content rule INTERVAL to "2", the transform
    // `interval` returns the number 2, and the setter stores it. The cast relies on `parseRule`
    // having checked the type of `out`.
    contents.set(name, (schema, text, out) => assign(out as RRule, schema.applyXformSchema(valueRule, text)));
  }
  // RRULE and EXRULE lines accept no parameters.
  const rejectParam: ParamRule = (schema, name, value) => schema.badParam(name, value);
  return {
    params: new Map([
      ['rrulparam', rejectParam],
      ['exrparam', rejectParam],
      ['rdtparam', parseDateParam],
    ]),
    contents,
    objects: new Map([
      ['RRULE', lineRule('rrulparam', 'recur')],
      ['EXRULE', lineRule('exrparam', 'recur')],
      ['RDATE', lineRule('rdtparam', 'rdtval')],
      ['EXDATE', lineRule('rdtparam', 'rdtval')],
    ]),
    values,
  };
});

function lineRule(paramRule: string, contentRule: string): ObjectRule {
  return (schema, params, content, out) => {
    // Parameters go first, so a TZID that doesn't match is rejected before `parseDates` reads
    // dates in the list's zone.
    schema.applyParamsSchema(paramRule, params, out);
    schema.applyContentSchema(contentRule, content, out);
  };
}

function parseRule(schema: IcalSchema, content: string, out: AbstractIcalObject): void {
  if (!(out instanceof RRule)) schema.badContent(content);
  // Parts are collected before any is applied, so a duplicate, a missing FREQ or a forbidden
  // combination is found while `out` is still untouched.
  const parts = new Map<string, string>();
  for (const item of content.split(';')) {
    // Names must be upper case and the value may be empty. An item without a match, such as the
    // empty one after a trailing semicolon, leaves `name` undefined and is rejected.
    const [, name, value = ''] = /^([A-Z]+|X-[A-Z0-9-]+)=(.*)/.exec(item) ?? [];
    if (name === undefined) schema.badPart(item);
    if (parts.has(name)) schema.dupePart(item);
    parts.set(name, value);
  }
  if (!parts.has('FREQ')) schema.missingPart('FREQ', content);
  if (parts.has('UNTIL') && parts.has('COUNT')) schema.badPart(content, 'UNTIL & COUNT are exclusive');
  for (const [name, value] of parts) {
    // Extension parts are checked for syntax and duplicates, but otherwise ignored.
    if (!name.startsWith('X-')) schema.applyContentSchema(name, value, out);
  }
}

function parseWeekdays(schema: IcalSchema, text: string): WeekdayNum[] {
  return text.split(',').map((item) => {
    const [, num, wday] = /^([+-]?\d\d?)?(SU|MO|TU|WE|TH|FR|SA)$/.exec(item) ?? [];
    // Without an ordinal, `Number(undefined)` is NaN and passes this test, whereas an explicit
    // zero, as in "0MO", is rejected.
    if (wday === undefined || Number(num) === 0) schema.badPart(item);
    // "MO,-1FR" gives ordinals 0 and -1: every Monday and the last Friday. The pattern admits two
    // digits up to 99, but the `WeekdayNum` constructor throws above 53.
    return new WeekdayNum(Number(num ?? 0), Weekday.valueOf(wday));
  });
}

function parseDates(schema: IcalSchema, content: string, out: AbstractIcalObject): void {
  if (!(out instanceof RDateList)) schema.badContent(content);
  // The dates are handed over in one call after all of them have been parsed.
  out.setDatesUtc(content.split(',').map((item) => IcalParseUtil.parseDateValue(item, out.getTzid())));
}

/** The list's time zone is set before parsing. A TZID parameter must match it. */
function parseDateParam(schema: IcalSchema, name: string, value: string, out: AbstractIcalObject): void {
  if (!(out instanceof RDateList)) schema.badParam(name, value);
  // A VALUE with another type fails this condition and falls through to the last branch, which
  // rejects it.
  if (name === 'VALUE' && /^(date|date-time|period)$/i.test(value)) {
    out.setValueType(IcalValueType.fromIcal(value));
  } else if (name === 'TZID') {
    // One leading slash is dropped, so "/Europe/Paris" matches a list in "Europe/Paris". The
    // comparison is case-sensitive.
    const zone = value.replace(/^\//, '').trim();
    if (zone !== out.getTzid()) schema.badParam(name, zone);
  } else {
    schema.badParam(name, value);
  }
}
