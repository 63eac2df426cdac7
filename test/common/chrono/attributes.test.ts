/*
 * Checks how format and parse attributes are collected in a builder and read back through typed
 * keys. A builder takes key and value pairs, some of which set further attributes as well, and
 * build() yields an object that later builder calls leave alone. The zone test installs its own
 * host first, so its result does not depend on the machine. The tests after the attributes group
 * cover texts looked up by a constant, the receiver of raw parsed values and the equality of keys.
 */
import { describe, expect, test } from 'vitest';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { BOOLEAN, INTEGER, TEXT } from '#chrono/engine/ValueType.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { Leniency } from '#chrono/format/Leniency.ts';
import { NumberSystem } from '#chrono/format/NumberSystem.ts';
import { RawValues } from '#chrono/format/RawValues.ts';
import { TextAccessor } from '#chrono/format/TextAccessor.ts';
import { TextWidth } from '#chrono/format/TextWidth.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { ClassCastException, NoSuchElementException } from '#core/errors.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const { LENIENCY, PARSE_CASE_INSENSITIVE, PARSE_PARTIAL_COMPARE, TRAILING_CHARACTERS, PARSE_MULTIPLE_CONTEXT } =
  Attributes;
const { TIMEZONE_ID, NUMBER_SYSTEM, ZERO_DIGIT, PIVOT_YEAR, CALENDAR_TYPE, START_OF_DAY } = Attributes;
const newBuilder = () => new Attributes.Builder();

describe('attributes', () => {
  test.each([
    [Leniency.STRICT, [false, false, false, false]],
    [Leniency.SMART, [true, false, false, true]],
    [Leniency.LAX, [true, true, true, true]],
  ])('set the parsing flags that go with %s leniency', (leniency, flags) => {
    // Case-insensitive parsing starts as the opposite of the expected flag, so a row passes only
    // if setting the leniency afterwards overwrites it. For STRICT it goes from true to false.
    const attributes = newBuilder().set(PARSE_CASE_INSENSITIVE, !flags[0]).set(LENIENCY, leniency).build();
    const keys = [PARSE_CASE_INSENSITIVE, PARSE_PARTIAL_COMPARE, TRAILING_CHARACTERS, PARSE_MULTIPLE_CONTEXT];
    expect(keys.map((key) => attributes.get(key))).toEqual(flags);
  });

  test('take the zero digit only from a decimal number system', () => {
    // ARABIC_INDIC brings the zero digit '٠' with it. ROMAN is not a decimal system, so setting it
    // second must leave that digit in place.
    const builder = newBuilder().set(NUMBER_SYSTEM, NumberSystem.ARABIC_INDIC).set(NUMBER_SYSTEM, NumberSystem.ROMAN);
    expect(builder.build().get(ZERO_DIGIT)).toBe('٠');
  });

  test('accept a zone as a string or a TZID', () => {
    // setStdTimezone() takes the host's zone, so the host has to be installed before the builders
    // run.
    installHost({ timeZone: 'Asia/Shanghai' });
    const zones = [
      newBuilder().setTimezone('GMT+8'),
      newBuilder().setTimezone(ZonalOffset.UTC),
      newBuilder().setStdTimezone(),
    ].map((builder) => builder.build().get(TIMEZONE_ID).canonical());
    expect(zones).toEqual(['UTC+08:00', 'Z', 'Asia/Shanghai']);
    expect(() => newBuilder().setTimezone('')).toThrow('Timezone key is empty.');
  });

  test('are looked up by name and checked against the key’s type', () => {
    const attributes = newBuilder().set(LENIENCY, Leniency.LAX).build();
    // Shares its name with LENIENCY but has another value type. contains() looks at the name alone
    // and finds it, while get() also checks the stored value against the key's type and throws.
    const sameName = Attributes.createKey('LENIENCY', BOOLEAN);
    expect(attributes.contains(sameName)).toBe(true);
    expect(() => attributes.get(sameName)).toThrow(ClassCastException);
    expect(attributes.get(Attributes.createKey('LENIENCY', Leniency))).toBe(Leniency.LAX);
    expect(() => attributes.get(TIMEZONE_ID)).toThrow(new NoSuchElementException('TIMEZONE_ID'));
    expect(attributes.get(START_OF_DAY, StartOfDay.EVENING)).toBe(StartOfDay.EVENING);
  });

  test('are immutable once built, and compare by value', () => {
    const key = Attributes.createKey('OWN', INTEGER);
    const builder = new Attributes.Builder(PlainDate.axis()).set(key, 5);
    const first = builder.build();
    // Reuses the builder after build(). The removal must show up in the second result and not in
    // the first, which still returns 5 for the key.
    const second = builder.remove(key).setCalendarVariant('islamic').build();
    expect([first.get(key), first.get(CALENDAR_TYPE), second.contains(key)]).toEqual([5, '', false]);
    const copy = newBuilder().set(key, 5).set(CALENDAR_TYPE, '').build();
    expect([copy.equals(first), copy.hashCode() === first.hashCode(), copy.equals(second)]).toEqual([
      true,
      true,
      false,
    ]);
    expect(newBuilder().setAll(first).build().equals(first)).toBe(true);
    expect(`${first}`).toBe('Attributes[{CALENDAR_TYPE=, OWN=5}]');
  });

  test('reject a pivot year below 100', () => {
    const builder = newBuilder();
    expect(() => builder.set(PIVOT_YEAR, 99)).toThrow('Pivot year in far past not supported: 99');
    // The rejected value must not have reached the builder, so what it builds still equals the
    // empty attributes.
    expect(builder.build().equals(Attributes.empty())).toBe(true);
    expect(builder.set(PIVOT_YEAR, 100).set(Attributes.PROTECTED_CHARACTERS, -5).build().get(PIVOT_YEAR)).toBe(100);
  });
});

test('TextAccessor falls back to the constant’s name', () => {
  // Two texts serve the first two widths: ABBREVIATED finds 'b' at index 1, and SHORT has no text
  // of its own, so its name is printed.
  const words = new TextAccessor(['a', 'b']);
  expect([words.print(TextWidth.ABBREVIATED), words.print(TextWidth.SHORT), `${words}`]).toEqual([
    'b',
    'SHORT',
    '{a,b}',
  ]);
});

test('RawValues is empty until it receives parsed values', () => {
  const raw = new RawValues();
  // For a missing element getInt() returns the smallest 32-bit integer as a marker, whereas get()
  // throws.
  expect([`${raw.get()}`, raw.get().getInt(PlainDate.YEAR)]).toEqual(['raw-values={}', -(2 ** 31)]);
  expect(() => raw.get().get(PlainDate.YEAR)).toThrow('Not supported:YEAR');
  const seen = new RawValues();
  raw.andThen(seen).accept(PlainDate.MIN);
  expect([raw.get(), seen.get()]).toEqual([PlainDate.MIN, PlainDate.MIN]);
});

test('attribute keys with different types are not equal', () => {
  expect(CALENDAR_TYPE.equals(Attributes.createKey('CALENDAR_TYPE', TEXT))).toBe(true);
  expect(CALENDAR_TYPE.equals(Attributes.createKey('CALENDAR_TYPE', BOOLEAN))).toBe(false);
});
