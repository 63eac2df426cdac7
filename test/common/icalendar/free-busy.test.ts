/*
 * Checks the replies computed for a free/busy request. A request covers 09:00 to 17:00 on one day;
 * with a duration it asks for free gaps of at least that length, without one for busy times. The
 * reply is built from the request and a list of components, and its FREEBUSY line is compared in
 * shortened form.
 */
import { beforeEach, expect, test } from 'vitest';
import { ComponentList } from '#icalendar/model/ComponentList.ts';
import { VEvent } from '#icalendar/model/component/VEvent.ts';
import { VFreeBusy } from '#icalendar/model/component/VFreeBusy.ts';
import { VToDo } from '#icalendar/model/component/VToDo.ts';
import { Dur } from '#icalendar/model/Dur.ts';
import { DateTime } from '#icalendar/model/dateValues.ts';
import { PropertyList } from '#icalendar/model/PropertyList.ts';
import { DtEnd, DtStart } from '#icalendar/model/property/dates.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));

const at = (time: string) => new DateTime(`20250404T${time.replace(':', '')}00Z`);
const busyAt = (...times: string[]) => {
  const components = new ComponentList();
  for (const [start = '', end = ''] of times.map((time) => time.split('-'))) {
    components.add(new VEvent(at(start), at(end), 'Meeting'));
  }
  // This task fills the whole window, so the expected free times hold only if tasks don't count as
  // busy.
  components.add(new VToDo(at('09:00'), at('17:00'), 'No meeting'));
  return components;
};
/** Asks about 09:00 to 17:00 and returns the reply's FREEBUSY line, shortened. */
const ask = (components: ComponentList, duration?: string) => {
  const request = new VFreeBusy(at('09:00'), at('17:00'), duration ? new Dur(duration) : undefined);
  const answer = new VFreeBusy(request, components);
  const times = answer.getProperty('FREEBUSY')?.toString() ?? '';
  // Strips the date and the seconds: 20250404T100000Z/20250404T120000Z becomes 1000/1200. A reply
  // without the property gives an empty string.
  return times.trimEnd().replaceAll('20250404T', '').replaceAll('00Z', '');
};

// Events that touch are merged into one period. Those that only touch the window's edge are left
// out, but one that crosses it keeps its full length, up to 17:30.
test.each([
  ['no events', [], ''],
  ['adjacent events', ['10:00-11:00', '11:00-12:00'], 'FREEBUSY:1000/1200'],
  ['events at the edges of the window', ['08:00-09:00', '16:30-17:30', '17:00-18:00'], 'FREEBUSY:1630/1730'],
])('busy times with %s', (_, events, times) => {
  expect(ask(busyAt(...events))).toBe(times);
});

// Unlike busy periods, gaps are confined to the window. The duration is a minimum: with PT2H the
// hour from 09:00 drops out, and PT480M just fits the eight hours where PT481M doesn't.
test.each([
  ['no event', [], 'PT1H', '0900/PT8H'],
  ['gaps', ['10:00-11:00', '13:00-14:00'], 'PT1H', '0900/PT1H,1100/PT2H,1400/PT3H'],
  ['longer gaps', ['10:00-11:00', '13:00-14:00'], 'PT2H', '1100/PT2H,1400/PT3H'],
  ['events that overlap', ['10:00-11:00', '10:30-12:00'], 'PT1H', '0900/PT1H,1200/PT5H'],
  ['an event that starts before the window', ['08:00-10:00'], 'PT1H', '1000/PT7H'],
  ['an event that ends after the window', ['16:00-18:00'], 'PT1H', '0900/PT7H'],
  ['no gap', ['08:00-18:00'], 'PT1H', ''],
  ['a duration in other units', [], 'PT480M', '0900/PT8H'],
  ['a duration too long by a minute', [], 'PT481M', ''],
])('free times with %s', (_, events, duration, times) => {
  expect(ask(busyAt(...events), duration)).toBe(times && `FREEBUSY;FBTYPE=FREE:${times}`);
});

// The three failures come in order: no start property, properties present but without dates, and
// dates in reverse.
test('a request needs a valid start and end', () => {
  expect(() => new VFreeBusy(new VFreeBusy(), new ComponentList())).toThrow('There is no DTSTART');
  const empty = new PropertyList();
  for (const date of [new DtStart(), new DtEnd()]) empty.add(date);
  expect(() => new VFreeBusy(new VFreeBusy(empty), new ComponentList())).toThrow('Range start is null');
  const reversed = new VFreeBusy(at('17:00'), at('09:00'));
  expect(() => new VFreeBusy(reversed, new ComponentList())).toThrow('Range start must be before range end');
});
