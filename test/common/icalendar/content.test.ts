/*
 * Tests the text layer below the calendar model: escaping, content lines, the lists of parameters
 * and properties, the validators that count names, and the tokenizer and number parser. Parameter,
 * Line and Block are minimal concrete subclasses that let the shared base classes be tested
 * without real property types. Each of the first two hands its base class a factory for its own
 * class, through which copies are made.
 */
import { describe, expect, test } from 'vitest';
import { AbstractParameter } from '#icalendar/model/AbstractParameter.ts';
import { Component } from '#icalendar/model/Component.ts';
import { ComponentList } from '#icalendar/model/ComponentList.ts';
import { ValidationException } from '#icalendar/model/exceptions.ts';
import { IndexedPropertyList } from '#icalendar/model/IndexedPropertyList.ts';
import { ParameterList } from '#icalendar/model/ParameterList.ts';
import { Property } from '#icalendar/model/Property.ts';
import { PropertyList } from '#icalendar/model/PropertyList.ts';
import { Numbers } from '#icalendar/util/Numbers.ts';
import { Strings } from '#icalendar/util/Strings.ts';
import { StringTokenizer } from '#icalendar/util/StringTokenizer.ts';
import { ComponentValidator, PropertyValidator } from '#icalendar/util/validators.ts';

class Parameter extends AbstractParameter {
  constructor(
    name: string,
    readonly value: string | null,
  ) {
    super(name, { createParameter: (copied, text) => new Parameter(copied, text) });
  }
}

class Line extends Property {
  constructor(
    name: string,
    public value: string | null,
    parameters: AbstractParameter[] = [],
    private readonly isText = false,
  ) {
    super(name, listOf(parameters), {
      createProperty: (copied, list, text = null) => new Line(copied, text, [...(list ?? [])]),
    });
  }

  /**
   * Decides whether commas, semicolons and backslashes are escaped in the output. Line breaks are
   * escaped either way, as the URL case below shows.
   */
  override get isEscapable(): boolean {
    return this.isText;
  }

  override validate(): void {}
}

class Block extends Component {
  constructor(name: string, properties: Property[]) {
    super(name);
    this.properties.addAll(properties);
  }

  override validate(): void {}
}

function listOf(parameters: AbstractParameter[]): ParameterList {
  const list = new ParameterList();
  for (const parameter of parameters) list.add(parameter);
  return list;
}

describe('a text value', () => {
  test('survives escaping and unescaping', () => {
    // Each digit selects one of the ten pieces, so the numbers 0000 to 9999 produce every sequence
    // of four. For example, 0001 gives three backslashes and an n, which must not come back as a
    // line break.
    const pieces = ['\\', 'n', 'N', ',', ';', '"', '\n', ':', 'r', 'é'];
    for (let i = 0; i < 10 ** 4; i++) {
      const text = Array.from(String(i).padStart(4, '0'), (digit) => pieces[Number(digit)]).join('');
      expect(Strings.unescape(Strings.escape(text))).toBe(text);
    }
  });

  test('accepts the non-standard escapes of other programs', () => {
    // An escaped quote loses its backslash and \N is a line break like \n. The doubled backslash
    // is consumed as a pair, so the n of "new" stays a letter, and the unknown escape \x is left
    // as it is.
    expect(Strings.unescape('say \\"hi\\"\\Nto C:\\\\new\\x')).toBe('say "hi"\nto C:\\new\\x');
  });
});

describe('a content line', () => {
  // CRLF and a lone CR each become a single \n. Written raw, the break in the URL would end the
  // line and make ATTACH a property of its own. A parameter with a comma is put in quotes, so the
  // double quotes inside it are turned into single ones.
  test.each([
    ['plain', new Line('DTSTART', '20240105', [new Parameter('VALUE', 'DATE')]), 'DTSTART;VALUE=DATE:20240105\r\n'],
    ['without a value', new Line('X-A', null), 'X-A:\r\n'],
    ['of text', new Line('SUMMARY', 'a,b;c\\d\r\ne\rf', [], true), 'SUMMARY:a\\,b\\;c\\\\d\\ne\\nf\r\n'],
    ['with a line break that would inject a property', new Line('URL', 'x\r\nATTACH:y\rz'), 'URL:x\\nATTACH:y\\nz\r\n'],
    ['with a quoted parameter', new Line('X', '', [new Parameter('CN', 'Doe, "J"\n')]), 'X;CN="Doe, \'J\'\\n":\r\n'],
  ])('%s', (_, line, text) => {
    expect(line.toString()).toBe(text);
  });

  test('is serialised inside its component', () => {
    expect(new Block('VEVENT', [new Line('UID', '1')]).toString()).toBe('BEGIN:VEVENT\r\nUID:1\r\nEND:VEVENT\r\n');
  });

  test('equals a line with the same class, name, value and ordered parameters', () => {
    const [a, b] = [new Parameter('TZID', 'A'), new Parameter('VALUE', 'DATE')];
    const line = new Line('DUE', '1', [a, b]);
    expect(line.equals(line.copy())).toBe(true);
    expect(line.hashCode()).toBe(line.copy().hashCode());
    expect(
      [new Line('DUE', '1', [b, a]), new Line('DUE', '2', [a, b]), null].map((other) => line.equals(other)),
    ).toEqual([false, false, false]);
  });
});

test('parameters are found case-insensitively, and a replacement goes to the end', () => {
  const list = listOf([new Parameter('TZID', 'A'), new Parameter('VALUE', 'DATE'), new Parameter('tzid', 'B')]);
  expect(list.getParameters('TzId').size()).toBe(2);
  // Both TZID and tzid are removed before the new parameter is appended.
  list.replace(new Parameter('TZID', 'C'));
  expect(list.toString()).toBe(';VALUE=DATE;TZID=C');
  expect(() => list.add(null as never)).toThrow('Trying to add null Parameter');
});

test('properties are found by name, or by the value of a parameter', () => {
  const list = new PropertyList();
  for (const zone of ['A', 'B', 'A']) list.add(new Line('DTSTART', zone, [new Parameter('TZID', zone)]));
  expect(list.getProperty('dtstart')?.value).toBe('A');
  expect(list.getProperties('DUE').isEmpty()).toBe(true);
  const index = new IndexedPropertyList(list, 'tzid');
  // The parameter name is matched case-insensitively, but its value is not: "a" finds nothing
  // although "A" is indexed.
  expect([index.getProperties('A').getSize(), index.getProperty('B')?.value, index.getProperty('a')]).toEqual([
    2,
    'B',
    null,
  ]);
  expect(() => list.add(new Parameter('X', '') as never)).toThrow('Argument not a Property');
});

test('validators count properties and components by name', () => {
  const { instance } = PropertyValidator;
  const list = new PropertyList();
  // Property names are counted regardless of case, so DUE and due make two.
  for (const name of ['UID', 'DUE', 'due']) list.add(new Line(name, ''));
  const components = new ComponentList();
  for (const name of ['VALARM', 'VALARM', 'VEVENT']) components.add(new Block(name, []));
  instance.assertOne('uid', list);
  instance.assertOneOrLess('URL', list);
  // Component names are matched case-sensitively, so this passes although a VEVENT is present; the
  // same check in capitals throws below.
  ComponentValidator.assertNone('vevent', components);
  expect(() => instance.assertOne('DUE', list)).toThrow('Property [DUE] must be specified once');
  expect(() => instance.assertOneOrLess('DUE', list)).toThrow('Property [DUE] must only be specified once');
  expect(() => instance.assertOneOrMore('URL', list)).toThrow('Property [URL] must be specified at least once');
  expect(() => instance.assertNone('UID', list)).toThrow('Property [UID] is not applicable');
  expect(() => ComponentValidator.assertNone('VEVENT', components)).toThrow('Component [VEVENT] is not applicable');
  expect(() => ComponentValidator.assertOneOrLess('VALARM', components)).toThrow(
    '[VALARM] must only be specified once',
  );
});

test('a validation message has its placeholders filled', () => {
  expect(new ValidationException('{0} must follow {0}', ['PRODID']).message).toBe('PRODID must follow PRODID');
});

test('StringTokenizer splits at delimiters and can return them', () => {
  const tokens = (tokenizer: StringTokenizer) => {
    // Counting comes before reading and must not consume tokens, or the loop would find fewer than
    // were counted.
    const count = tokenizer.countTokens();
    const found: string[] = [];
    while (tokenizer.hasMoreTokens()) found.push(tokenizer.nextToken());
    expect(found.length).toBe(count);
    return found;
  };
  expect(tokens(new StringTokenizer('a,,b', ','))).toEqual(['a', 'b']);
  expect(tokens(new StringTokenizer('a,,b', ',', true))).toEqual(['a', ',', ',', 'b']);
  expect(tokens(new StringTokenizer(',,', ','))).toEqual([]);
  // The two emoji share their first UTF-16 code unit, so comparing single units would also split
  // at the second one. Delimiters have to be compared as whole code points.
  expect(tokens(new StringTokenizer('a😀b😁c', '😀'))).toEqual(['a', 'b😁c']);
  const tokenizer = new StringTokenizer('a b;c');
  // The first call uses the default delimiters, which include the space. The second replaces them
  // with a semicolon, so the space is no longer skipped and begins the next token.
  expect([tokenizer.nextToken(), tokenizer.nextToken(';')]).toEqual(['a', ' b']);
});

// A null marks text that must be rejected. Surrounding space isn't trimmed, and 2147483648 is one
// more than the largest signed 32-bit integer.
test.each([
  ['+12', 12],
  ['-3', -3],
  ['++1', 1],
  [' 1', null],
  ['2147483648', null],
])('"%s" parses as %s', (text, number) => {
  if (number === null) expect(() => Numbers.parseInt(text)).toThrow('Invalid number format');
  else expect(Numbers.parseInt(text)).toBe(number);
});
