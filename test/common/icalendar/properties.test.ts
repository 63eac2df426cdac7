/*
 * Properties are created from content lines or by the factories and then compared with their text,
 * their copies and the shared constants. Most tests use read, which sets the parameters before the
 * value, as their outcome depends on that order. The host is installed once, when the module is
 * loaded, because no test here changes it. The two compatibility hints are global and are cleared
 * after each test.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { NullPointerException } from '#core/errors.ts';
import { ParameterList } from '#icalendar/model/ParameterList.ts';
import { Property } from '#icalendar/model/Property.ts';
import { PropertyFactoryImpl, PropertyFactoryRegistry } from '#icalendar/model/PropertyFactoryImpl.ts';
import { XParameter } from '#icalendar/model/parameter/parameters.ts';
import { Categories, Resources, Summary, Url } from '#icalendar/model/property/texts.ts';
import { BusyType, CalScale, Method, Priority, Status, Transp, Version } from '#icalendar/model/property/words.ts';
import { XProperty } from '#icalendar/model/property/XProperty.ts';
import { TextList } from '#icalendar/model/TextList.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { Constants } from '#icalendar/util/Constants.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { read } from './readProperty.ts';

installHost({ timeZone: 'Asia/Shanghai' });

afterEach(() => {
  CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
  CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY);
});

describe('a content line', () => {
  // Each row holds a line and the value expected from it. Backslashes are resolved in text such as
  // SUMMARY but kept in a URL and in CATEGORIES, whose value is the raw text of the list. For an
  // X- property, the VALUE parameter decides: none or TEXT resolves them, URI doesn't. Unknown
  // words such as "later" are kept as they are.
  test.each([
    ['SUMMARY;LANGUAGE=en:Tea\\, \\"milk\\"\\; C:\\\\new\\nat 5', 'Tea, "milk"; C:\\new\nat 5'],
    ['URL:https://a.b/c?d=e,f\\g', 'https://a.b/c?d=e,f\\g'],
    ['CATEGORIES:a\\,b,,c', 'a\\,b,,c'],
    ['LOCATION-TYPE:HOTEL,BAR', 'HOTEL,BAR'],
    ['X-NOTE:a\\,b', 'a,b'],
    ['X-NOTE;VALUE=TEXT:a\\,b', 'a,b'],
    ['X-NOTE;VALUE=URI:a\\,b', 'a\\,b'],
    ['PRIORITY:5', '5'],
    ['PRIORITY:-1', '-1'],
    ['STATUS:later', 'later'],
    ['VERSION:1.0;2.0', '1.0;2.0'],
    ['BUSYTYPE:BUSY', 'BUSY'],
    ['summary:a', 'a'],
  ])('%s round-trips', (line, value) => {
    const property = read(line);
    expect(property.value).toBe(value);
    // An escaped quote is read as a plain one and written without the backslash, so it is replaced
    // in the expected line. Everything else must come back unchanged.
    expect(String(property)).toBe(`${line.replaceAll('\\"', '"')}\r\n`);
    expect(property.copy().equals(property)).toBe(true);
  });
});

describe('the shared property constants', () => {
  test.each([
    ['TRANSP:TRANSPARENT', Transp.TRANSPARENT],
    ['STATUS:CANCELLED', Status.VEVENT_CANCELLED],
    ['PRIORITY:1', Priority.HIGH],
    ['VERSION:2.0', Version.VERSION_2_0],
    ['METHOD:REQUEST', Method.REQUEST],
  ])('replace %s', (line, constant) => {
    // Identity is checked here: the property that was read is exchanged for the constant itself.
    expect(Constants.forProperty(read(line))).toBe(constant);
    // The constant and a property read from text must be equal in both value and hash code, so
    // that either can stand for the other as a key.
    expect(constant.equals(read(line)) && read(line).hashCode() === constant.hashCode()).toBe(true);
  });

  // A constant replaces a property only if its value has the same case, it has no parameters and
  // its name fits. PUBLISH is the text of a method, but here it belongs to SUMMARY. Otherwise the
  // same object is returned.
  test.each(['TRANSP:transparent', 'METHOD;X-A=1:REQUEST', 'SUMMARY:PUBLISH', 'PRIORITY:2'])(
    "don't replace %s",
    (line) => {
      const property = read(line);
      expect(Constants.forProperty(property)).toBe(property);
    },
  );

  test("are immutable, but their copies aren't", () => {
    // One constant may be part of many calendars, so each way of changing it must throw: its
    // value, the level of a priority and its parameter list.
    expect(() => Object.assign(Method.REQUEST, { value: 'REPLY' })).toThrow(TypeError);
    expect(() => Object.assign(Priority.HIGH, { level: 2 })).toThrow(TypeError);
    expect(() => Method.REQUEST.getParameters().add(new XParameter('X-A', '1'))).toThrow(TypeError);
    const copy = Method.REQUEST.copy();
    // The copy can be changed, and the second string shows that the constant doesn't follow.
    copy.value = 'REPLY';
    expect([String(copy), String(Method.REQUEST)]).toEqual(['METHOD:REPLY\r\n', 'METHOD:REQUEST\r\n']);
  });

  test('are equal if their values are', () => {
    expect(Status.VTODO_CANCELLED.equals(Status.VJOURNAL_CANCELLED)).toBe(true);
    expect(String(BusyType.BUSY_TENTATIVE.copy())).toBe('BUSYTYPE:BUSY-TENTATIVE\r\n');
  });
});

describe('a factory', () => {
  test('has a class for every name except BUSYTYPE', () => {
    // "X-" is a prefix and not a complete name, so it is left out. The type check skips members
    // that aren't strings.
    const names = Object.values(Property).filter((name) => typeof name === 'string' && name !== 'X-');
    const created = names.map((name) => PropertyFactoryImpl.instance.createProperty(name));
    expect(created.map(({ name }) => name)).toEqual(names);
    expect(created.filter((property) => property instanceof XProperty).map(({ name }) => name)).toEqual(['BUSYTYPE']);
    // XProperty, which stands in for BUSYTYPE, is one of these classes. Two names that share a
    // class would lower the number, and a new name with a class of its own raises it.
    expect(new Set(created.map((property) => property.constructor)).size).toBe(57);
  });

  test('keeps the given parameter list and uses the class for the name', () => {
    const parameters = new ParameterList();
    const summary = PropertyFactoryImpl.instance.createProperty('SUMMARY', parameters, 'a');
    expect(summary).toBeInstanceOf(Summary);
    // The list is kept and not copied, so later changes to it by the caller show up in the
    // property.
    expect(summary.getParameters()).toBe(parameters);
    // A factory taken from the registry is tied to its own name and ignores the one it is given.
    expect(PropertyFactoryImpl.instance.getFactory('SUMMARY')?.createProperty('UID').name).toBe('SUMMARY');
  });

  // An explicit null as the value is an error for some properties, while METHOD accepts it and
  // stays without a value. A call with the name alone succeeds for each of the built-in names, as
  // the test of all names shows.
  test.each([
    ['SUMMARY', 'The property SUMMARY needs a value.'],
    ['X-A', 'The property X-A needs a value.'],
    ['METHOD', null],
  ])('creating %s without a value: %s', (name, message) => {
    const create = () => PropertyFactoryImpl.instance.createProperty(name, new ParameterList(), null);
    if (message) expect(create).toThrow(message);
    else expect(create().value).toBeNull();
  });

  test("accepts new names but can't override built-in ones", () => {
    const registry = new PropertyFactoryRegistry();
    // The factory makes a Url whatever it is asked for, so the class of the result shows which
    // factory was used.
    const factory = { createProperty: () => new Url('mine') };
    registry.register('X-MINE', factory);
    registry.register('SUMMARY', factory);
    expect(registry.createProperty('X-MINE')).toBeInstanceOf(Url);
    expect(registry.createProperty('SUMMARY')).toBeInstanceOf(Summary);
    expect(new PropertyFactoryRegistry().createProperty('X-MINE')).toBeInstanceOf(XProperty);
  });

  test('gives a copied XProperty the class for its name', () => {
    // The copy is made according to the name, so its class can differ from that of the original.
    expect(new XProperty('SUMMARY', 'a').copy()).toBeInstanceOf(Summary);
  });
});

test('list properties are created from a string or a list', () => {
  // An escaped comma belongs to its entry and a plain one separates entries, so this text has two.
  // In the other direction, the comma in "d,e" gets its backslash when the list is written.
  const categories = new Categories('a\\,b,c');
  expect([...categories.categories]).toEqual(['a,b', 'c']);
  categories.categories = new TextList(['d,e']);
  expect(categories.value).toBe('d\\,e');
  // The two list properties treat null differently: Resources gets one empty entry, Categories
  // throws.
  expect([...new Resources(new ParameterList(), null).resources]).toEqual(['']);
  expect(() => new Categories(null)).toThrow(NullPointerException);
});

// Number would turn the empty string into 0 and " 1" into 1, so these rows need a stricter check.
// 2147483648 is one more than the largest signed 32-bit integer.
test.each(['high', '', ' 1', '1.5', '2147483648'])('PRIORITY rejects "%s"', (text) => {
  expect(() => new Priority(new ParameterList(), text)).toThrow(`Invalid number format: '${text}'`);
});

// The semicolon is written only if both versions are given. With neither, the value is empty.
test('minimum and maximum version can be given separately', () => {
  expect(
    [new Version('1.0', null), new Version(null, '2.0'), new Version('1', '2'), new Version()].map(String),
  ).toEqual(['VERSION:1.0\r\n', 'VERSION:2.0\r\n', 'VERSION:1;2\r\n', 'VERSION:\r\n']);
});

describe('validation rejects a property', () => {
  // Parameter names are compared without regard to case when duplicates are counted, so "altrep"
  // repeats ALTREP. The first row has two duplicates, and ALTREP is the one reported. For the
  // value of CALSCALE, case does matter.
  test.each([
    ['LOCATION;ALTREP=a;altrep=b;LANGUAGE=a;LANGUAGE=b:x', 'Parameter [ALTREP] must only be specified once'],
    ['TEL;TYPE=a;TYPE=b:x', 'Parameter [TYPE] must only be specified once'],
    ['CATEGORIES;LANGUAGE=a;LANGUAGE=b:x', 'Parameter [LANGUAGE] must only be specified once'],
    ['CALSCALE:gregorian', 'Invalid value [gregorian]'],
    ['FOO:x', 'Invalid name [FOO]. Experimental properties must have the following prefix: X-'],
  ])('%s', (line, message) => {
    expect(() => read(line).validate()).toThrow(message);
  });

  test('less often when it is relaxed', () => {
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION, true);
    // These lines break the rules for values, names and repeated parameters, and the test fails if
    // one of the calls throws.
    for (const line of ['CALSCALE:gregorian', 'FOO:x', 'UID;A=1;A=1:x', 'STATUS:later']) read(line).validate();
    // The relaxed mode lets a wrong value pass, but not a missing one.
    expect(() => new CalScale().validate()).toThrow('Invalid value [null]');
  });
});

test('angle brackets are removed from a cid: URI under the compatibility hint', () => {
  // The hint must be set before the line is read, since the brackets go when the value is set. The
  // scheme is recognised in capitals and keeps them.
  CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_NOTES_COMPATIBILITY, true);
  expect(read('URL:CID:<a@b>').value).toBe('CID:a@b');
});
