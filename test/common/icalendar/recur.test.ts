import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { ICalDate } from '#icalendar/model/dateValues.ts';
import { Recur } from '#icalendar/model/Recur.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai' }));
afterEach(() => CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING));

describe('the text of a rule', () => {
  test.each([
    ['BYDAY=MO,WE;FREQ=WEEKLY;WKST=SU', 'FREQ=WEEKLY;WKST=SU;BYDAY=MO,WE'],
    ['FREQ=DAILY;INTERVAL=0;COUNT=0', 'FREQ=DAILY'],
    [
      'FREQ=YEARLY;BYSETPOS=0,-1;BYSECOND=1;BYMINUTE=2;BYHOUR=3;BYDAY=-1FR;BYMONTHDAY=-4;BYYEARDAY=5;BYWEEKNO=6;BYMONTH=7;INTERVAL=8;UNTIL=20240101T000000',
      'FREQ=YEARLY;UNTIL=20240101T000000Z;INTERVAL=8;BYMONTH=7;BYWEEKNO=6;BYYEARDAY=5;BYMONTHDAY=-4;BYDAY=-1FR;BYHOUR=3;BYMINUTE=2;BYSECOND=1;BYSETPOS=0,-1',
    ],
    ['FREQ=WEEKLY;UNTIL=20240101;COUNT=3', 'FREQ=WEEKLY;UNTIL=20240101;COUNT=3'],
  ])('%s', (text, written) => {
    expect(String(new Recur(text))).toBe(written);
  });

  test.each([
    ['COUNT=3', 'A recurrence rule MUST contain a FREQ rule part.'],
    ['FREQ=FORTNIGHTLY', "Invalid FREQ rule part 'FORTNIGHTLY' in recurrence rule"],
    ['freq=DAILY', 'Invalid recurrence rule part: freq=DAILY'],
    ['FREQ=DAILY;COUNT', 'Missing expected token, last token: COUNT'],
    ['FREQ=DAILY;COUNT=x', 'Not a whole number: x'],
    ['FREQ=DAILY;BYSETPOS=367', 'Value not in range [-1..366]: 367'],
    ['FREQ=DAILY;BYHOUR=-1', 'Negative value not allowed: -1'],
    ['FREQ=DAILY;WKST=XX', 'Invalid day: XX'],
    ['FREQ=DAILY;UNTIL=soon', 'value:soon'],
  ])('%s fails', (text, message) => {
    expect(() => new Recur(text)).toThrow(message);
  });

  test('may have unknown parts where the hint allows them', () => {
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING, true);
    const rule = new Recur('FREQ=DAILY;X-NAME=1');
    expect([String(rule), rule.getExperimentalValues().get('X-NAME')]).toEqual(['FREQ=DAILY', '1']);
  });

  test('can be built part by part', () => {
    const rule = new Recur('WEEKLY', 3);
    rule.getMonthList().add(5);
    rule.interval = 2;
    rule.setUntil(new ICalDate('20240101'));
    expect(String(rule)).toBe('FREQ=WEEKLY;UNTIL=20240101;INTERVAL=2;BYMONTH=5');
    rule.setCount(4);
    rule.setFrequency(Recur.MONTHLY);
    expect(String(rule)).toBe('FREQ=MONTHLY;COUNT=4;INTERVAL=2;BYMONTH=5');
    expect(() => rule.setFrequency('HOURLY ')).toThrow('Invalid FREQ');
    expect(() => rule.getMonthList().add(13)).toThrow('Value not in range [1..12]: 13');
  });
});
