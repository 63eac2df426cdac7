/*
 * Reads single content lines into property objects and checks the text they give back, the errors
 * they raise and the typed values they hold. The tables separate failures while parsing, which
 * read itself throws, from values that parse and are refused later by validate. The remaining
 * tests build properties directly from numbers, rules, period lists and bytes.
 */
import { describe, expect, test } from 'vitest';
import { DateTime } from '#icalendar/model/dateValues.ts';
import { ParameterList } from '#icalendar/model/ParameterList.ts';
import { PeriodList } from '#icalendar/model/Period.ts';
import { Attach } from '#icalendar/model/property/Attach.ts';
import { Geo } from '#icalendar/model/property/Geo.ts';
import { RequestStatus } from '#icalendar/model/property/RequestStatus.ts';
import { FreeBusy, ICalSequence, Repeat, RRule, TzOffsetFrom } from '#icalendar/model/property/structured.ts';
import { UtcOffset } from '#icalendar/model/UtcOffset.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { read } from './readProperty.ts';

// Runs once while the module loads, before any test; no test here installs another host.
installHost({ timeZone: 'Asia/Shanghai' });

describe('a content line', () => {
  // A null means that the value comes back exactly as written. Other rows show normalization: 48.0
  // becomes 48, a lone GEO number becomes the longitude after a latitude of 0, and the empty
  // description of a REQUEST-STATUS is dropped.
  test.each([
    ['ATTENDEE;CN=Ann;RSVP=TRUE:mailto:ann@example.com', 'mailto:ann@example.com'],
    ['ORGANIZER:mailto:bob@example.com', 'mailto:bob@example.com'],
    ['ATTACH:https://example.com/a.pdf', 'https://example.com/a.pdf'],
    ['ATTACH;ENCODING=BASE64;VALUE=BINARY:SGVsbG8=', 'SGVsbG8='],
    ['GEO:37.386013;-122.082932', '37.386013;-122.082932'],
    ['GEO:48.0; 2.250', '48;2.25'],
    ['GEO:7', '0;7'],
    ['GEO:;', '0;0'],
    ['FREEBUSY;FBTYPE=BUSY:20240404T090000Z/PT1H,20240404T120000Z/20240404T130000Z', null],
    ['REQUEST-STATUS:2.0;Success', '2.0;Success'],
    ['REQUEST-STATUS:2.8;Done\\, once;RRULE:FREQ=WEEKLY\\;INTERVAL=2', null],
    ['REQUEST-STATUS:2.0;;DTSTART;more', '2.0;DTSTART;more'],
    ['RRULE:FREQ=WEEKLY;COUNT=3;BYDAY=MO,WE', null],
    ['EXRULE:FREQ=DAILY', null],
    ['TZOFFSETFROM:+053000', '+0530'],
    ['TZOFFSETTO:-0500', '-0500'],
    ['PERCENT-COMPLETE:100', '100'],
    ['REPEAT:+4', '4'],
    ['SEQUENCE:-1', '-1'],
  ])('%s is read as %s', (text, value) => {
    const property = read(text);
    property.validate();
    // The first colon ends the name and parameters. Later ones, as in the RRULE quoted by a
    // REQUEST-STATUS, belong to the value.
    expect(property.value).toBe(value ?? text.slice(text.indexOf(':') + 1));
    expect(property.copy().equals(property)).toBe(true);
  });

  // These fail as soon as they are read. GEO splits at its first semicolon only, so 1;2;3 leaves
  // '2;3' as the second number.
  test.each([
    ['GEO:1;2;3', "Invalid number format: '2;3'"],
    ['GEO:north;2', "Invalid number format: 'north'"],
    ['SEQUENCE: 1', "Invalid number format: ' 1'"],
    ['PERCENT-COMPLETE:1.5', "Invalid number format: '1.5'"],
    ['RRULE:COUNT=3', 'A recurrence rule MUST contain a FREQ rule part.'],
    ['TZOFFSETTO:00000', 'UTC offset value must be signed'],
  ])('%s fails to parse: %s', (text, message) => {
    expect(() => read(text)).toThrow(message);
  });

  // These lines can be read, and the error comes from validate, which checks parameter counts and
  // value ranges.
  test.each([
    ['ATTENDEE;CN=a;CN=b:mailto:a', 'Parameter [CN] must only be specified once'],
    ['ATTACH;VALUE=BINARY:QQ==', 'Parameter [ENCODING] must be specified once'],
    [
      'ATTACH;VALUE=BINARY;ENCODING=8BIT:QQ==',
      'the inlineencoding parameter MUST be specified with the value [BASE64]',
    ],
    ['PERCENT-COMPLETE:101', 'PERCENT-COMPLETE with invalid value: 101'],
    ['REQUEST-STATUS;LANGUAGE=a;LANGUAGE=b:2', 'Parameter [LANGUAGE] must only be specified once'],
  ])('%s fails validation: %s', (text, message) => {
    expect(() => read(text).validate()).toThrow(message);
  });
});

// The value is derived from the rule on each read, so no setter on the property is needed. Setting
// UNTIL also removes COUNT, since a rule may not have both.
test('changing the rule changes the value of its property', () => {
  const rule = new RRule();
  expect(rule.value).toBe('FREQ=DAILY;COUNT=1');
  rule.recur.setUntil(new DateTime('20240404T120000Z'));
  expect(rule.value).toBe('FREQ=DAILY;UNTIL=20240404T120000Z');
});

test('properties accept typed values', () => {
  expect(
    [
      new Geo(48, 2.25),
      new Repeat(3),
      new ICalSequence(new ParameterList(), 2),
      new TzOffsetFrom(new UtcOffset('+0100')),
      new RequestStatus('2.0', null, 'x'),
    ].map(({ value }) => value),
  ).toEqual(['48;2.25', '3', '2', '+0100', '2.0;x']);
});

// The constructor refuses the list at once, while the setter accepts it and leaves the error to
// validate.
test('FREEBUSY periods must be in UTC', () => {
  expect(() => new FreeBusy(new PeriodList(false))).toThrow('Periods must be in UTC format');
  const free = new FreeBusy();
  free.periods = new PeriodList(false);
  expect(() => free.validate()).toThrow('Periods must be in UTC format');
});

test('an inline attachment holds the bytes of its encoded text', () => {
  // The bytes are the characters of the text QQ== itself, not what that text decodes to, so they
  // appear unchanged in the output.
  const attached = new Attach(new Uint8Array([0x51, 0x51, 0x3d, 0x3d]));
  expect(String(attached)).toBe('ATTACH;ENCODING=BASE64;VALUE=BINARY:QQ==\r\n');
  expect((attached.copy() as Attach).getBinary()).toEqual(attached.getBinary());
  // Text in 8BIT is turned into its UTF-8 bytes, so one é gives two.
  expect((read('ATTACH;ENCODING=8BIT:é') as Attach).getBinary()).toEqual(new Uint8Array([0xc3, 0xa9]));
  // A URI takes the place of the bytes: getBinary returns null afterwards.
  attached.setUri('cid:1');
  expect([attached.value, attached.getBinary()]).toEqual(['cid:1', null]);
});
