/*
 * Checks which components and calendars pass validation and which message the others raise. Most
 * input is written as content lines, wrapped in a VCALENDAR and parsed by CalendarBuilder, so the
 * tests exercise parsing and validation together. The rules for scheduling methods are tested
 * differently: the library's own count tables are read, and components are made from them with
 * zero, one or two of each property. Relaxed validation is a shared setting, so it is cleared
 * after each test.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { CalendarBuilder } from '#icalendar/data/CalendarBuilder.ts';
import { ComponentFactory } from '#icalendar/model/ComponentFactory.ts';
import type { CalendarComponent } from '#icalendar/model/component/CalendarComponent.ts';
import { methodCounts } from '#icalendar/model/component/methodCounts.ts';
import type { VEvent } from '#icalendar/model/component/VEvent.ts';
import { ValidationException } from '#icalendar/model/exceptions.ts';
import { PropertyFactoryImpl } from '#icalendar/model/PropertyFactoryImpl.ts';
import { PropertyList } from '#icalendar/model/PropertyList.ts';
import { Method } from '#icalendar/model/property/words.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { installHost } from '../../../pages/main/host/index.ts';

// A fixed clock and zone keep the results independent of the machine and day of the run.
beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));
afterEach(() => CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION));

const relax = () => CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION, true);
/**
 * Lines are joined with CRLF, the line ending of iCalendar, and go through the real parser.
 */
const build = (...lines: string[]) =>
  new CalendarBuilder().build(['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n'));
/**
 * Returns lines rather than text, so that blocks can be nested by spreading one into another.
 */
const block = (name: string, ...lines: string[]) => [`BEGIN:${name}`, ...lines, `END:${name}`];
/**
 * The cast only gives access to the validation methods; the component can be of any kind, such as
 * a VALARM.
 */
const componentOf = (name: string, ...lines: string[]) => build(...block(name, ...lines)).components.get(0) as VEvent;

const [UID, STAMP, START, END] = [
  'UID:1',
  'DTSTAMP:20250404T100000Z',
  'DTSTART:20250404T100000Z',
  'DTEND:20250404T110000Z',
];
/**
 * DAY has no property name: it is written after 'DTSTART;' to make a whole line.
 */
const [DAY, LENGTH] = ['VALUE=DATE:20250404', 'DURATION:PT1H'];
const ALARM = ['ACTION:DISPLAY', 'DESCRIPTION:x', 'TRIGGER:-PT5M'];
const once = (name: string) => `Property [${name}] must be specified once`;
const notTwice = (name: string) => `Property [${name}] must only be specified once`;
const never = (name: string) => `Property [${name}] is not applicable`;

describe('a component', () => {
  // The last column is the expected message, or null if the component is valid. The lower-case geo
  // counts as a second GEO. An explicit VALUE=DATE-TIME agrees with a DTEND that has no VALUE, as
  // that is its default. The two VEVENT rows holding only a sub-component lack DTSTAMP too, but
  // expect the sub-component's error, so that check has to come first. In a VFREEBUSY, an end
  // equal to the start is already too early.
  test.each([
    ['VEVENT', [UID, STAMP, START, END, 'STATUS:CONFIRMED', ...block('VALARM', ...ALARM)], null],
    ['VEVENT', [UID], once('DTSTAMP')],
    ['VEVENT', [UID, STAMP, 'GEO:1;1', 'geo:1;2'], notTwice('GEO')],
    ['VEVENT', [UID, STAMP, 'STATUS:COMPLETED'], 'Status property [STATUS:COMPLETED\r\n] is not applicable for VEVENT'],
    ['VEVENT', [UID, STAMP, END, LENGTH], never('DURATION')],
    ['VEVENT', [UID, STAMP, `DTSTART;${DAY}`, END], 'Property [DTEND] must have the same [VALUE] as [DTSTART]'],
    ['VEVENT', [UID, STAMP, 'DTSTART;VALUE=DATE-TIME:20250404T100000Z', END], null],
    ['VEVENT', [UID, STAMP, 'PERCENT-COMPLETE:101'], 'PERCENT-COMPLETE with invalid value: 101'],
    ['VEVENT', block('X-A'), 'Component [X-A] may not occur in VEVENT'],
    ['VEVENT', block('VALARM', ...ALARM, LENGTH), once('REPEAT')],
    ['VTODO', [UID, STAMP, 'STATUS:DRAFT'], 'Status property [STATUS:DRAFT\r\n] may not occur in VTODO'],
    ['VTODO', [UID, STAMP, 'DUE:20250404T100000Z', LENGTH], never('DURATION')],
    ['VJOURNAL', [UID, STAMP, 'STATUS:FINAL'], null],
    ['VFREEBUSY', [UID, STAMP, START, END], null],
    ['VFREEBUSY', [UID, STAMP, 'DTSTART:20250404T100000'], 'DTSTART must be specified in UTC time'],
    [
      'VFREEBUSY',
      [UID, STAMP, START, 'DTEND:20250404T100000Z'],
      'Property [DTEND] must be later in time than [DTSTART]',
    ],
    ['VFREEBUSY', [UID, STAMP, 'RRULE:FREQ=DAILY'], never('RRULE')],
    ['VTIMEZONE', ['TZID:1', ...block('X-A')], 'Sub-components [STANDARD,DAYLIGHT] must be specified at least once'],
    ['VTIMEZONE', ['TZID:1', ...block('STANDARD', START)], once('TZOFFSETFROM')],
    ['VALARM', [...ALARM, 'REPEAT:2'], once('DURATION')],
    [
      'VALARM',
      ['ACTION:EMAIL', 'TRIGGER:-PT5M', 'DESCRIPTION:x', 'SUMMARY:x'],
      'Property [ATTENDEE] must be specified at least once',
    ],
    ['VALARM', ['ACTION:X-PING', 'TRIGGER:-PT5M'], null],
    ['VAVAILABILITY', [UID, STAMP, START, ...block('AVAILABLE')], null],
    ['VAVAILABILITY', [UID, STAMP, `DTSTART;${DAY}`], 'Property [DTSTART] must be a VALUE=DATE-TIME'],
    [
      'VAVAILABILITY',
      [UID, STAMP, START, END, LENGTH],
      'Only one of Property [DTEND] or [DURATION must appear a VAVAILABILITY',
    ],
    ['AVAILABLE', [UID, STAMP, START, END, LENGTH], null],
    ['AVAILABLE', [UID, STAMP, START], once('DURATION')],
    ['VVENUE', [UID, 'NAME:x', 'NAME:y'], notTwice('NAME')],
    ['X-A', ['X-B:1'], null],
  ])('%s with %j is validated', (name, lines, message) => {
    // Building happens inside the function, so an error from the parser would also reach the
    // expectation.
    const validate = () => componentOf(name, ...lines).validate();
    if (message === null) expect(validate).not.toThrow();
    else expect(validate).toThrow(message);
  });

  // Relaxing drops the need for UID and DTSTAMP, but a repeated UID is still refused.
  test('needs fewer properties under relaxed validation', () => {
    relax();
    componentOf('VEVENT', START).validate();
    expect(() => componentOf('VEVENT', UID, UID).validate()).toThrow(notTwice('UID'));
  });

  // The same PERCENT-COMPLETE fails in the table above, where validate recurses into the
  // properties.
  test('skips its properties when validated without recursion', () => {
    expect(() => componentOf('VEVENT', UID, STAMP, 'PERCENT-COMPLETE:101').validate(false)).not.toThrow();
  });
});

describe('validation for a scheduling method', () => {
  // Each key is a component type and a method separated by a space, and each text lists signs
  // followed by the property names they govern. A text like '1 UID DTSTAMP* ? GEO' would give UID
  // and DTSTAMP the sign 1 and GEO the sign ?.
  const rules = Array.from(methodCounts(), ([key, counts]) => {
    const [kind = '', method = ''] = key.split(' ');
    // A name needs at least two capitals or hyphens, and an optional asterisk after it is kept in
    // the group.
    const groups = counts.matchAll(/([1?+0])((?:\s+[A-Z-]{2,}\*?)+)/g);
    const names = Array.from(groups, ([, sign = '', group = '']) =>
      group
        .trim()
        .split(/\s+/)
        .map((name) => [name.replace('*', ''), sign] as const),
    );
    // Splitting at the asterisks gives one part more than there are asterisks, hence the
    // subtraction.
    return { kind, method, names: names.flat(), relaxed: counts.split('*').length - 1 };
  });
  /** For each symbol, whether zero, one and two occurrences are valid. */
  const ALLOWED: Record<string, boolean[]> = {
    '1': [false, true, false],
    '?': [true, true, false],
    '+': [false, true, true],
    '0': [true, false, false],
  };

  test.each(rules)('checks the property counts of a $kind for $method', ({ kind, method, names }) => {
    // Builds a component that meets the rule, with one of each property marked 1 or + and none of
    // the rest, then gives the changed property the requested count instead. Without arguments, no
    // name matches and the plain minimum is tested.
    const isValid = (changed = '', count = 1) => {
      const properties = new PropertyList();
      for (const [name, sign] of names) {
        const needed = sign === '1' || sign === '+' ? 1 : 0;
        for (let i = name === changed ? count : needed; i > 0; i--) {
          // The properties are created without setting a value, as only their number matters here.
          properties.add(PropertyFactoryImpl.instance.createProperty(name));
        }
      }
      const component = ComponentFactory.instance.createComponent(kind, properties) as CalendarComponent;
      try {
        component.validate(new Method(method));
        return true;
      } catch (error) {
        // An expectation that fails here throws out of the catch block, so a crash such as a
        // TypeError isn't mistaken for an invalid count.
        expect(error).toBeInstanceOf(ValidationException);
        return false;
      }
    };
    // The minimum has to be valid first. Otherwise a false below could come from some other
    // property.
    expect(isValid()).toBe(true);
    for (const [name, sign] of names) {
      // The name is part of the comparison so that a failure shows which property it concerns.
      expect([name, [0, 1, 2].map((count) => isValid(name, count))]).toEqual([name, ALLOWED[sign]]);
    }
  });

  // The test above takes its rules from the same tables, so a name lost from a table or missed by
  // the pattern would go unnoticed there. These totals catch that. They are summed over all
  // methods of a type, in the order 1, ?, +, 0: VEVENT has 38 required entries and 54 forbidden
  // ones.
  test('has the expected number of rules for each component type', () => {
    const count = (kind: string) => {
      const signs = rules.flatMap((rule) => (rule.kind === kind ? rule.names.map(([, sign]) => sign) : []));
      return ['1', '?', '+', '0'].map((sign) => signs.filter((one) => one === sign).length);
    };
    expect(['VEVENT', 'VTODO', 'VJOURNAL', 'VFREEBUSY'].map(count)).toEqual([
      [38, 98, 1, 54],
      [36, 113, 4, 31],
      [15, 26, 0, 4],
      [16, 2, 2, 9],
    ]);
    // Counts the names marked with an asterisk across all the tables.
    expect(rules.reduce((sum, { relaxed }) => sum + relaxed, 0)).toBe(7);
  });

  // PUBLISH allows alarms but checks their contents, while CANCEL refuses even an empty one.
  // Method names are case-sensitive, so 'publish' is unknown.
  test.each([
    ['PUBLISH', block('VALARM', 'ACTION:AUDIO'), once('TRIGGER')],
    ['CANCEL', ['SEQUENCE:1', ...block('VALARM')], 'Component [VALARM] is not applicable'],
    ['publish', [], 'Unsupported method: METHOD:publish\r\n'],
  ])('checks the alarms for %s', (method, lines, message) => {
    const event = componentOf('VEVENT', UID, STAMP, START, 'ORGANIZER:x', 'SUMMARY:x', ...lines);
    expect(() => event.validate(new Method(method))).toThrow(message);
  });

  test("rejects a method that the component type doesn't support", () => {
    // These types return a validator even for a made-up method, unlike VJOURNAL and VAVAILABILITY
    // below, which throw for the methods they don't support.
    const known = ['VALARM', 'VTIMEZONE', 'VVENUE', 'X-A'].map((name) =>
      componentOf(name).getValidator(new Method('X')),
    );
    expect(known).not.toContain(null);
    expect(() => componentOf('VJOURNAL').validateRequest()).toThrow('Unsupported method: METHOD:REQUEST\r\n');
    expect(() => componentOf('VAVAILABILITY').validatePublish()).toThrow('Unsupported method: METHOD:PUBLISH\r\n');
  });
});

describe('a calendar', () => {
  const HEAD = ['PRODID:x', 'VERSION:2.0'];
  // Has enough properties to pass the PUBLISH and REPLY checks as well, so each failing row
  // differs by one fault.
  const event = block('VEVENT', UID, STAMP, START, 'ORGANIZER:x', 'SUMMARY:x');
  const zone = block('VTIMEZONE', 'TZID:x', ...block('STANDARD', START, 'TZOFFSETFROM:+0100', 'TZOFFSETTO:+0100'));

  // Without a METHOD, only the general rules apply. With one, the mix of components is checked
  // too: a VTODO may not join an event, and a REPLY may have one zone at most.
  test.each([
    ['an event', [...HEAD, 'X-WR-CALNAME:x', ...event], null],
    ['no PRODID', ['VERSION:2.0', ...event], once('PRODID')],
    ['another version', ['PRODID:x', 'VERSION:1.0', ...event], 'Unsupported Version: 1.0'],
    ['no components', HEAD, 'Calendar must contain at least one component'],
    ['a top-level DTSTART', [...HEAD, START, ...event], 'Invalid property: DTSTART'],
    ['a top-level observance', [...HEAD, ...block('STANDARD')], 'Not a valid calendar component: STANDARD'],
    ['an event and its zone', [...HEAD, 'METHOD:PUBLISH', ...event, ...zone], null],
    [
      'a task beside an event',
      [...HEAD, 'METHOD:PUBLISH', ...event, ...block('VTODO')],
      'Component [VTODO] is not applicable',
    ],
    [
      'two zones',
      [...HEAD, 'METHOD:REPLY', ...event, ...zone, ...zone],
      'Component [VTIMEZONE] must only be specified once',
    ],
    ['an event without a start', [...HEAD, 'METHOD:PUBLISH', ...block('VEVENT', STAMP)], once('DTSTART')],
    ['an unknown method', [...HEAD, 'METHOD:X', ...event], 'Unsupported method: METHOD:X'],
  ])('with %s is validated', (_, lines, message) => {
    // Some rows may fail while being built and others while being validated; both happen inside
    // this function.
    const validate = () => build(...lines).validate();
    if (message === null) expect(validate).not.toThrow();
    else expect(validate).toThrow(message);
  });
});
