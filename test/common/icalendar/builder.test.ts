import { beforeEach, describe, expect, test } from 'vitest';
import { CalendarBuilder } from '#icalendar/data/CalendarBuilder.ts';
import type { Component } from '#icalendar/model/Component.ts';
import type { ComponentList } from '#icalendar/model/ComponentList.ts';
import { NestingComponent } from '#icalendar/model/component/NestingComponent.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import type { DateProperty } from '#icalendar/model/property/dates.ts';
import { Method } from '#icalendar/model/property/words.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));

/**
 * The empty last element gives the text a final CRLF, as in serialised output, so that the two can
 * be compared exactly.
 */
const calendarOf = (...lines: string[]) => ['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR', ''].join('\r\n');
const build = (...lines: string[]) => new CalendarBuilder().build(calendarOf(...lines));
/** The component names as a nested array. */
const tree = (components: ComponentList): unknown[] =>
  components
    .toArrayList()
    .map((component) =>
      component instanceof NestingComponent ? [component.name, ...tree(component.parts)] : component.name,
    );

describe('a calendar', () => {
  test('is serialised exactly as it was parsed', () => {
    const lines = [
      ...['METHOD:PUBLISH', 'BEGIN:VTIMEZONE', 'TZID:Europe/Paris', 'BEGIN:STANDARD', 'TZOFFSETTO:+0100'],
      ...['END:STANDARD', 'END:VTIMEZONE', 'BEGIN:VEVENT', 'DTSTART;TZID=Europe/Paris:20250404T100000'],
      ...[
        'SUMMARY;LANGUAGE=de:a\\, b\\nc',
        'X-NOTE:d\\;e',
        'BEGIN:VALARM',
        'TRIGGER:-PT15M',
        'END:VALARM',
        'END:VEVENT',
      ],
    ];
    const calendar = build(...lines);
    expect(String(calendar)).toBe(calendarOf(...lines));
    expect(calendar.method).toBe(Method.PUBLISH);
    // The value is held unescaped, so the exact text checked above depends on toString escaping it
    // again.
    expect(calendar.getComponent('VEVENT')?.getProperty('SUMMARY')?.value).toBe('a, b\nc');
  });

  test('nests each component in its parent', () => {
    const block = (name: string, ...inner: string[]) => [`BEGIN:${name}`, ...inner, `END:${name}`];
    // SUMMARY:kept follows the nested blocks, so the parser must return to the event after
    // END:VALARM. The block inside the alarm is dropped and its SUMMARY must not leak into the
    // event. The alarm in the VJOURNAL is dropped too, as a journal isn't a NestingComponent.
    const { components } = build(
      ...block('VEVENT', ...block('VALARM', ...block('X-DEEP', 'SUMMARY:lost')), 'SUMMARY:kept'),
      ...block('VTODO', ...block('VALARM')),
      ...block('VJOURNAL', ...block('VALARM')),
      ...block('VTIMEZONE', ...block('STANDARD'), ...block('DAYLIGHT')),
      ...block('VAVAILABILITY', ...block('AVAILABLE')),
    );
    expect(tree(components)).toEqual([
      ['VEVENT', 'VALARM'],
      ['VTODO', 'VALARM'],
      'VJOURNAL',
      ['VTIMEZONE', 'STANDARD', 'DAYLIGHT'],
      ['VAVAILABILITY', 'AVAILABLE'],
    ]);
    expect(components.get(0).getProperty('SUMMARY')?.value).toBe('kept');
  });

  test.each([
    ['an unknown component', ['BEGIN:vevent'], 2, 'Illegal component [vevent]'],
    ['a TZID on a text property', ['SUMMARY;TZID=Europe/Paris:x'], 2, 'Error parsing parameter'],
    ['a TZID on a UTC property', ['CREATED;TZID=Europe/Paris:x'], 2, 'Cannot set timezone for UTC properties'],
    ["a date that doesn't exist", ['DTSTART:20250230T100000'], 2, '[DTSTART] ParserException: '],
    ['too deep nesting', Array.from({ length: 101 }, () => 'BEGIN:X-A'), 102, 'Components are nested too deep'],
  ])('fails to build with %s', (_, lines, lineNo, detail) => {
    expect(() => build(...lines)).toThrow(`Error at line ${lineNo}:${detail}`);
  });
});

describe('a date', () => {
  const start = 'DTSTART;TZID=Somewhere:20250404T100000';
  const zone = ['BEGIN:VTIMEZONE', 'TZID:Somewhere', 'END:VTIMEZONE'];
  const dateIn = (component: Component | null) => component?.getProperty('DTSTART') as DateProperty;

  test('is read in the zone that its calendar declares', () => {
    const builder = new CalendarBuilder();
    const calendar = builder.build(calendarOf(...zone, 'BEGIN:VEVENT', start, 'END:VEVENT'));
    const declared = calendar.getComponent('VTIMEZONE');
    expect(dateIn(calendar.getComponent('VEVENT')).getTimeZone()?.vTimeZone).toBe(declared);
    // This calendar declares no zone. The date still resolves to the earlier declaration because
    // the builder keeps its registry between builds.
    const next = builder.build(calendarOf('BEGIN:VEVENT', start, 'END:VEVENT'));
    expect(dateIn(next.getComponent('VEVENT')).getTimeZone()?.vTimeZone).toBe(declared);
  });

  test('is reparsed when its zone is declared later', () => {
    const zones = new Map<string | null, ICalTimeZone>();
    // Swaps the declared zone for one backed by America/New_York, so that the resulting instant
    // reveals whether the date was read through the registry.
    const registry = {
      register: (declared: ICalTimeZone) =>
        zones.set(declared.id, new ICalTimeZone(declared.vTimeZone, 'America/New_York')),
      getTimeZone: (id: string) => zones.get(id) ?? null,
      clear() {},
    };
    // The event comes before its zone, so DTSTART is first read while the ID is unknown and must
    // be read again after registration. SUMMARY carries the same TZID without being a date, and
    // the build must still succeed.
    const calendar = new CalendarBuilder(registry).build(
      calendarOf('BEGIN:VEVENT', start, 'SUMMARY;TZID=Somewhere:x', 'END:VEVENT', ...zone),
    );
    // 10:00 in New York is 14:00 UTC on this day. Read in the user's zone, Berlin, it would be
    // 08:00 UTC.
    expect(dateIn(calendar.getComponent('VEVENT')).getDate()?.getTimeInMillis()).toBe(Date.parse('2025-04-04T14:00Z'));
  });
});
