/*
 * Raw parameter text goes through the shared factory instance here, and the resulting objects are
 * checked for value, written form, equality and identity. The later tests build parameters, lists
 * and registries directly, to cover copying and the limits of registration. The compatibility hint
 * is global state, so it is cleared after each test and never leaks into the next one.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { ParameterFactoryImpl, ParameterFactoryRegistry } from '#icalendar/model/ParameterFactoryImpl.ts';
import { ParameterList } from '#icalendar/model/ParameterList.ts';
import { ICalValue } from '#icalendar/model/parameter/ICalValue.ts';
import * as parameters from '#icalendar/model/parameter/parameters.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';

const { DelegatedTo, PartStat, Rsvp, TzId, XParameter } = parameters;
/**
 * The text is passed as it stands in a content line, with its quotes and backslashes, because
 * removing them is part of what is tested.
 */
const create = (name: string, text: string) => ParameterFactoryImpl.instance.createParameter(name, text);

afterEach(() => CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY));

describe('a parameter', () => {
  // Each row holds the name, the raw text, the parsed value and the written form. Quotes around a
  // TZID come back only where the value needs them: "Berlin, Rome" has a comma, "Europe/Berlin"
  // has nothing to protect. Address lists such as MEMBER keep the quotes in their value, since a
  // comma may also occur inside an address. A lone quote as CN leaves an empty value.
  test.each([
    ['CN', '"Doe, John"', 'Doe, John', 'CN="Doe, John"'],
    ['CN', 'Zoë', 'Zoë', 'CN="Zoë"'],
    ['CN', '"', '', 'CN='],
    ['TZID', '"Europe/Berlin"', 'Europe/Berlin', 'TZID=Europe/Berlin'],
    ['TZID', 'Berlin\\, Rome', 'Berlin, Rome', 'TZID="Berlin, Rome"'],
    ['SENT-BY', '"mailto:a@b.c"', 'mailto:a@b.c', 'SENT-BY="mailto:a@b.c"'],
    ['MEMBER', '"mailto:a","mailto:b,c"', '"mailto:a","mailto:b,c"', 'MEMBER="mailto:a","mailto:b,c"'],
    ['DELEGATED-TO', 'mailto:a', '"mailto:a"', 'DELEGATED-TO="mailto:a"'],
    ['RSVP', 'True', 'TRUE', 'RSVP=TRUE'],
    ['RSVP', 'yes', 'FALSE', 'RSVP=FALSE'],
    ['RELATED', '"START"', 'START', 'RELATED=START'],
    ['cutype', 'GROUP', 'GROUP', 'cutype=GROUP'],
    ['X-', 'a"b', 'a"b', 'X-=a"b'],
  ])('%s with the text %s', (name, text, value, line) => {
    const parameter = create(name, text);
    expect(parameter.value).toBe(value);
    expect(String(parameter)).toBe(line);
    expect(parameter.copy().equals(parameter)).toBe(true);
  });

  // A known name in lower case isn't an error. It falls back to XParameter, which is why "cutype"
  // keeps its spelling in the table above.
  test('gets its class from its case-sensitive name', () => {
    expect(create('PARTSTAT', 'x')).toBeInstanceOf(PartStat);
    expect(create('partstat', 'x')).toBeInstanceOf(XParameter);
  });

  test.each([
    ['VALUE', 'DATE', ICalValue.DATE],
    ['PARTSTAT', 'ACCEPTED', PartStat.ACCEPTED],
    ['RSVP', 'true', Rsvp.RSVP_POSITIVE],
    ['ENCODING', 'BASE64', parameters.Encoding.BASE64],
  ])('%s=%s is a shared constant', (name, text, constant) => {
    // The check is for identity, so parsing must return the constant itself and not an equal
    // object.
    expect(create(name, text)).toBe(constant);
    expect(constant.copy()).toBe(constant);
    // The constant is shared by everything that was parsed to it, so a write must fail.
    // Object.assign does an ordinary assignment, which throws a TypeError for a property that
    // can't be written.
    expect(() => Object.assign(constant, { value: 'x' })).toThrow(TypeError);
    expect(create(name, `${text}2`).equals(constant)).toBe(false);
  });

  test.each([
    ['RELATED', 'start'],
    ['RANGE', 'thisandfuture'],
  ])('%s rejects the value %s', (name, text) => {
    expect(() => create(name, text)).toThrow(`Invalid value [${text}]`);
  });

  test('accepts any RANGE under the compatibility hint', () => {
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY, true);
    expect(create('RANGE', 'thisandfuture').value).toBe('thisandfuture');
  });
});

test("a quote in an address can't end the quoted value", () => {
  const delegate = new DelegatedTo(null);
  // The address is added to the list directly, so no parsing has cleaned it. Written as it is, its
  // quote would end the value after "mailto:a", and ":evil" would be read as the property's value.
  // An apostrophe takes its place.
  delegate.delegatees.add('mailto:a":evil');
  expect(String(delegate)).toBe(`DELEGATED-TO="mailto:a':evil"`);
});

test('copying a list copies its parameters, except the constants', () => {
  const list = new ParameterList();
  list.add(ICalValue.DATE);
  list.add(new TzId('a\\,b'));
  const copy = new ParameterList(list);
  expect(copy.equals(list)).toBe(true);
  expect(copy.getParameter('VALUE')).toBe(ICalValue.DATE);
  expect(copy.getParameter('TZID')).not.toBe(list.getParameter('TZID'));
});

test("a registry accepts new names but can't override built-in ones", () => {
  const registry = new ParameterFactoryRegistry();
  // The factory returns a PartStat for whatever name it gets, so the class of a result shows
  // whether this factory or a built-in one was used.
  const factory = { createParameter: () => new PartStat('mine') };
  registry.register('X-MINE', factory);
  registry.register('TZID', factory);
  expect(registry.createParameter('X-MINE', 'x')).toBeInstanceOf(PartStat);
  expect(registry.createParameter('TZID', 'x')).toBeInstanceOf(TzId);
  // Registrations belong to one registry: a new one doesn't know X-MINE and falls back to
  // XParameter.
  expect(new ParameterFactoryRegistry().createParameter('X-MINE', 'x')).toBeInstanceOf(XParameter);
});
