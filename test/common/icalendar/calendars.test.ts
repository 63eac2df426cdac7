/*
 * Exercises rule-based filtering of components and dates, and then the operations on whole
 * calendars: loading, publishing, merging, splitting and describing them. Calendars are built from
 * short lists of lines, and many results are compared as serialised text, so the order of
 * properties and components is part of what is checked. The zone and start constants belong
 * together, as the start refers to the ID that the zone declares.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Filter } from '#icalendar/filter/Filter.ts';
import { DateInRangeRule, HasPropertyRule, PeriodRule } from '#icalendar/filter/rules.ts';
import { DateRange } from '#icalendar/model/DateRange.ts';
import { DateTime, ICalDate } from '#icalendar/model/dateValues.ts';
import { Period } from '#icalendar/model/Period.ts';
import { Summary } from '#icalendar/model/property/texts.ts';
import { PublishTransformer } from '#icalendar/transform/Transformer.ts';
import { Calendars } from '#icalendar/util/Calendars.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));

const load = (...lines: string[]) => Calendars.load(['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR', ''].join('\r\n'));
const event = (uid: string, ...lines: string[]) => ['BEGIN:VEVENT', `UID:${uid}`, ...lines, 'END:VEVENT'];
const ZONE = ['BEGIN:VTIMEZONE', 'TZID:Z', 'END:VTIMEZONE'];
const START = 'DTSTART;TZID=Z:20250404T100000';

describe('a filter', () => {
  const day = (text: string) => new DateTime(`${text}T000000Z`);
  const lunch = new HasPropertyRule(new Summary('Lunch'));
  const inApril = () => new PeriodRule(new Period(day('20250401'), day('20250501')));
  // Event 1 satisfies both rules, event 2 just the period because the summary is compared
  // case-sensitively, event 3 just the summary because it is in June, and event 4 neither. That
  // gives 1 for MATCH_ALL and 123 when one rule is enough.
  const events = () =>
    load(
      ...event('1', 'SUMMARY:Lunch', 'DTSTART:20250404T100000Z'),
      ...event('2', 'SUMMARY:lunch', 'DTSTART:20250405T100000Z'),
      ...event('3', 'SUMMARY:Lunch', 'DTSTART:20250605T100000Z'),
      ...event('4'),
    ).components;

  test.each([
    ['every rule', Filter.MATCH_ALL, '1'],
    ['one of its rules', 7, '123'],
  ])('keeps what satisfies %s', (_, type, kept) => {
    const found = new Filter([lunch, inApril()], type).filter(events()).toArrayList();
    expect(found.map((component) => component.getProperty('UID')?.value).join('')).toBe(kept);
  });

  test('stops at the first rule that fails', () => {
    const match = vi.fn(() => true);
    new Filter([lunch, { match }], Filter.MATCH_ALL).filter(events().toArrayList());
    // Four events are filtered, but the second rule is reached just for events 1 and 3, whose
    // summary is Lunch.
    expect(match).toHaveBeenCalledTimes(2);
  });

  test('without rules returns the same list', () => {
    const list = new CustomArrayList([1]);
    expect(new Filter([], Filter.MATCH_ALL).filter(list)).toBe(list);
  });

  test('keeps dates in a range, including the ends that the mask selects', () => {
    const dates = ['20250401', '20250402', '20250403'].map((text) => new ICalDate(text));
    const range = new DateRange(dates[0] as ICalDate, dates[2] as ICalDate);
    // Mask 0 leaves out both ends and keeps 2 April alone, 1 and 2 add one end each, and 3 adds
    // both.
    const kept = [0, 1, 2, 3].map((mask) => new Filter(new DateInRangeRule(range, mask)).filter(dates).length);
    expect(kept).toEqual([1, 2, 2, 3]);
    expect(() => new Filter(lunch).filter(dates)).toThrow('The rule is for components.');
  });
});

describe('a calendar', () => {
  test('is unfolded when it is loaded', () => {
    // A line break followed by a space continues the previous line, and both are removed when the
    // lines are joined.
    expect(load('X-A:o', ' ne').getProperty('X-A')?.value).toBe('one');
  });

  test('gets METHOD:PUBLISH and higher sequence numbers when published', () => {
    const calendar = load('METHOD:REQUEST', 'X-A:1', ...event('1', 'SEQUENCE:4', 'SUMMARY:x'), ...ZONE);
    expect(new PublishTransformer().transform(calendar)).toBe(calendar);
    // The calendar is changed in place. Replaced properties move to the end, so METHOD now follows
    // X-A and SEQUENCE follows SUMMARY. An existing sequence number rises from 4 to 5, and a
    // component without one starts at 0, even a time zone.
    expect(String(calendar).split('\r\n')).toEqual([
      ...['BEGIN:VCALENDAR', 'X-A:1', 'METHOD:PUBLISH', ...event('1', 'SUMMARY:x', 'SEQUENCE:5')],
      ...['BEGIN:VTIMEZONE', 'TZID:Z', 'SEQUENCE:0', 'END:VTIMEZONE', 'END:VCALENDAR', ''],
    ]);
  });

  test('is merged with another', () => {
    const [one, other] = [load('X-A:1', ...event('1')), load('X-A:1', 'X-A:2', ...event('1'))];
    expect(String(Calendars.merge(one, one))).toBe(String(one));
    // X-A:1 is in both calendars and is kept once, which leaves two properties. The events have
    // the same text but are separate objects, so both stay; merging a calendar with itself adds
    // nothing.
    const { properties, components } = Calendars.merge(one, other);
    expect([properties.getSize(), components.getSize()]).toEqual([2, 2]);
  });

  test('is split by UID into parts with their zones, without being modified', () => {
    const [first, second] = [event('1', START), event('2')];
    const calendar = load('METHOD:REQUEST', 'X-A:1', ...ZONE, ...first, ...second, ...first);
    const text = String(calendar);
    const parts = Calendars.split(calendar).map((part) => String(part).trimEnd().split('\r\n').slice(1, -1));
    // Both copies of the first event share a UID and land in one part. The zone goes just to the
    // part that refers to it, and METHOD is dropped. The slice removes the BEGIN and END lines of
    // each part.
    expect(parts).toEqual([
      ['X-A:1', ...ZONE, ...first, ...first],
      ['X-A:1', ...second],
    ]);
    expect(String(calendar)).toBe(text);
    const single = load(...first);
    expect(Calendars.split(single)).toEqual([single]);
    // The single-UID calendar above also lacks its zone and is still returned. With two UIDs the
    // parts must be assembled with their zones, so the missing declaration is an error.
    expect(() => Calendars.split(load(...first, ...second))).toThrow('Time zone [Z] is not declared');
  });

  test('has a single UID and a MIME type', () => {
    const calendar = load('METHOD:PUBLISH', ...event('a'), ...event('a'));
    expect(Calendars.getUid(calendar).value).toBe('a');
    expect(() => Calendars.getUid(load(...event('a'), ...event('b')))).toThrow('More than one UID found in calendar');
    expect(() => Calendars.getUid(load(...ZONE))).toThrow('Calendar must specify a single unique identifier (UID)');
    expect(Calendars.getContentType(calendar, 'UTF-8')).toBe('text/calendar; method=PUBLISH; charset=UTF-8');
    expect(Calendars.getContentType(load())).toBe('text/calendar');
  });
});
