/*
 * Checks the character, number, list, replacement, date, JSON and word-count helpers of several
 * utility classes. Most tests are tables of inputs and results, with null among the inputs where a
 * helper accepts it. Two go further: the whitespace test runs through all 65536 code units, and
 * the JSON test compares the text-based null removal with a simple recursive one on random values.
 * Many helpers are passed to map or filter directly, so they must work without their class as the
 * receiver.
 */
import { describe, expect, test } from 'vitest';
import { NumberUtils } from '#task/NumberUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { PlatformUtils } from '#task/platform/PlatformUtils.ts';
import { StringUtils } from '#task/StringUtils.ts';
import { Utils } from '#task/Utils.ts';
import { randomNumbers } from '../../random.ts';

/**
 * One string for each UTF-16 code unit, lone surrogates included.
 */
const codeUnits = Array.from({ length: 0x10000 }, (_, code) => String.fromCharCode(code));

describe('characters', () => {
  // The set differs from that of JavaScript's own trim: it has U+001C to U+001F but not U+FEFF,
  // which therefore survives trimming and isn't blank.
  test('isWhitespace, trim and isBlank agree on what is whitespace', () => {
    const listed = '\t\n\v\f\r\x1c\x1d\x1e\x1f \xa0\u1680\u2028\u2029\u202f\u205f\u3000'.concat(
      ...Array.from({ length: 11 }, (_, i) => String.fromCharCode(0x2000 + i)),
    );
    expect(codeUnits.filter(PlatformUtils.isWhitespace).sort()).toEqual([...listed].sort());
    expect(Utils.trim(`${listed}a b\ufeff${listed}`)).toBe('a b\ufeff');
    expect([listed, '', null, '\ufeff'].map(StringUtils.isBlank)).toEqual([true, true, true, false]);
  });

  // Splitting on an empty string gives single code units, so the lone surrogate is tested as a
  // character of its own.
  test.each([
    ['isControl', '\0\n\x1f\x7f\x9f', ' \xa0a'],
    ['isLetterOrDigit', 'aß中٣ªʰ', ' -\n½²_\ud83d'],
  ] as const)('%s', (test, inside, outside) => {
    expect(inside.split('').filter(PlatformUtils[test])).toEqual(inside.split(''));
    expect(outside.split('').filter(PlatformUtils[test])).toEqual([]);
  });

  test('encodeToUtf8 matches URLSearchParams', () => {
    // The first 0x800 code units take one or two bytes in UTF-8, and the two characters after them
    // take three and four, so each encoded length is covered.
    const text = `${codeUnits.slice(0, 0x800).join('')}中😀`;
    expect(PlatformUtils.encodeToUtf8(text)).toBe(new URLSearchParams({ '': text }).toString().slice(1));
    expect(PlatformUtils.encodeToUtf8('a b+%中\ud83d')).toBe('a+b%2B%25%E4%B8%AD%EF%BF%BD');
    expect(PlatformUtils.encodeToUtf8(null)).toBe('');
  });
});

describe('numbers', () => {
  // Decimal digits of other scripts count, even those that take two code units. 2147483648 is one
  // above the 32-bit range and is refused rather than wrapped.
  test.each([
    ['+12', 12],
    ['-2147483648', -2147483648],
    ['٣٤', 34],
    ['𝟗𝟘', 90],
    ['2147483648', null],
    ['12a', null],
    [' 1', null],
    ['1.0', null],
    ['-', null],
    ['', null],
  ])('%j parses as %s', (text, value) => {
    // No valid row has the value 7, so getting it shows that the fallback was used.
    expect(StringUtils.parseInt(text, 7)).toBe(value ?? 7);
    if (value === null) expect(() => Utils.stringToInt(text)).toThrow(`Invalid number format: '${text}'`);
    else expect(Utils.stringToInt(text)).toBe(value);
  });

  test('stringToInt returns -1 for null', () => {
    expect(Utils.stringToInt(null)).toBe(-1);
  });

  // Numbers are cut towards zero and clamped, while bigints wrap: 4294967297n is 2^32 + 1 and
  // becomes 1. toByte clamps to 32 bits before taking the low byte, so 1e10 becomes 2147483647 and
  // then -1; taking the low byte of 1e10 directly would give 0. toLong may return a number or a
  // bigint.
  test.each([
    ['toInt', [3.9, -3.9, 1e10, Number.NaN, 4294967297n], [3, -3, 2147483647, 0, 1]],
    ['toByte', [200, -129, 1e10], [-56, 127, -1]],
    ['toShort', [40000, 65537n], [-25536, 1]],
    ['toChar', [65, 65601n], ['A', 'A']],
    ['toLong', [-0.5, 2 ** 60, 1e19, -1e19, 5n], [0, 2n ** 60n, 2n ** 63n - 1n, -(2n ** 63n), 5n]],
    ['toFloat', [0.1, 2n ** 60n], [0.1, 2 ** 60]],
  ] as const)('%s narrows a number', (conversion, numbers, results) => {
    expect(numbers.map((number) => NumberUtils[conversion](number))).toEqual(results);
  });

  test.each([
    [5, '05'],
    [10, '10'],
    [-5, '0-5'],
    [7n, '07'],
  ])('formatTwoDigital(%s) is %s', (value, text) => {
    expect(StringUtils.formatTwoDigital(value)).toBe(text);
  });
});

describe('string lists', () => {
  test('are deduplicated in order of first appearance', () => {
    // The separator is literal. The parts are a, b, an empty one, a and another empty one, of
    // which the first of each kind stays.
    expect(StringUtils.stringToUniqueArray('a.b..a.', '.')).toEqual(['a', 'b', '']);
    expect(StringUtils.stringToUniqueArray(null, ',')).toEqual([]);
    expect(StringUtils.arrayUniqueToString(['a', 'b', 'a'])).toBe('a,b');
  });

  // Order doesn't matter but the number of repeats does: the fourth pair has equal lengths and the
  // same distinct items, yet differs. A null list equals only another null.
  test.each([
    [['b', 'a'], ['a', 'b'], true],
    [['null', null], [null, 'null'], true],
    [['a'], ['a', 'a'], false],
    [['a', 'b', 'b'], ['a', 'a', 'b'], false],
    [null, [], false],
    [null, null, true],
  ])('equalLists(%j, %j) is %s', (one, two, equal) => {
    expect(StringUtils.equalLists(one, two)).toBe(equal);
  });
});

describe('replacing', () => {
  // A limit of -1 means no limit, and matches are taken from the left without overlap, so "aaa"
  // becomes "ba". An empty search string, a null replacement or a limit of 0 leaves the text as it
  // is.
  test.each([
    ['aaa', 'a', 'b', 2, 'bba'],
    ['aaa', 'aa', 'b', -1, 'ba'],
    ['a.c', '.', '$&', -1, 'a$&c'],
    ['aaa', '', 'b', -1, 'aaa'],
    ['aaa', 'a', null, -1, 'aaa'],
    ['aaa', 'a', 'b', 0, 'aaa'],
    [null, 'a', 'b', 1, null],
  ])('in %j, %j with %j, at most %i times', (text, old, replacement, max, result) => {
    expect(StringUtils.replace(text, old, replacement, max)).toBe(result);
  });

  test('replaceAll is literal, and regexReplaceAll uses a pattern', () => {
    expect(Utils.replaceAll('a.c', '.', '$&')).toBe('a$&c');
    expect(Utils.regexReplaceAll('a.c', '(.)\\.', '$1-')).toBe('a-c');
  });
});

// Characters are compared one by one, so "ß" doesn't equal "SS" although that is its upper case.
// "ſ" equals "s" because both have the upper case "S".
test.each([
  ['RRULE', 'rrule', true],
  ['ß', 'SS', false],
  ['straße', 'STRAßE', true],
  ['ſ', 's', true],
  ['a', null, false],
  [null, null, true],
])('%j and %j are equal ignoring case: %s', (a, b, equal) => {
  expect(Utils.equals(a, b, true)).toBe(equal);
  // The suffix makes the text longer than the prefix, and the && keeps a null text null.
  expect(StringUtils.startsWithIgnoreCase(a && `${a}:x`, b)).toBe(equal);
});

test('contains returns false for null, and matchResult returns the groups or an empty map', () => {
  expect([Utils.contains('a', ''), Utils.contains('a', null), Utils.contains(null, '')]).toEqual([true, false, false]);
  expect(Utils.matchResult('ab', '(a)(x)?b')).toEqual(
    new Map([
      [0, 'ab'],
      [1, 'a'],
      [2, ''],
    ]),
  );
  expect(Utils.matchResult('ab', 'x').size).toBe(0);
});

test('dates are formatted without leading zeros', () => {
  // The month passed in is zero-based, so 2 is printed as 3.
  expect(StringUtils.formatWithTime(new OVCalendar(2024, 2, 5, 9, 7, 3))).toBe('2024-3-5T9:7:3');
});

// The JSON is edited as text, so spacing elsewhere stays. Null array elements are kept, an object
// that loses all its members stays as {}, text inside strings that looks like a null property is
// left alone, and input with an unclosed object comes back unchanged.
describe('removeNullInJson', () => {
  test.each([
    ['{"a":null,"b":1,"c":null}', '{"b":1}'],
    ['{"a":{"x":null},"b":null}', '{"a":{}}'],
    ['{"a":null,"b":null}', '{}'],
    ['{"a":"null","b":[null,{"c":null}]}', '{"a":"null","b":[null,{}]}'],
    ['{"or":["\\"due\\":null", ",}"],"t":1}', '{"or":["\\"due\\":null", ",}"],"t":1}'],
    ['{ "a" : 1 , "b" : null }', '{ "a" : 1 }'],
    ['{"a":null', '{"a":null'],
  ])('%s becomes %s', (json, result) => {
    expect(StringUtils.removeNullInJson(json)).toBe(result);
  });

  test('removes null properties at any depth and nothing else', () => {
    const random = randomNumbers();
    // These resemble JSON syntax, so that a scanner that loses track of quotes or escapes gives a
    // wrong result.
    const strings = ['', '"', '\\', '\\"', '"a":null,', ',}', '{"x":null}', 'null'];
    const randomValue = (depth: number): unknown => {
      // At depth 0 only nulls, numbers and strings are left to choose from, which ends the
      // recursion.
      const kind = random(depth > 0 ? 5 : 3);
      if (kind === 0) return null;
      if (kind <= 2) return kind === 1 ? random(100) : strings[random(strings.length)];
      // The index at the end of each key keeps the keys of one object distinct.
      const members = Array.from({ length: random(15) }, (_, i) => [
        `${strings[random(strings.length)]}${i}`,
        randomValue(depth - 1),
      ]);
      return kind === 3 ? members.map(([, value]) => value) : Object.fromEntries(members);
    };
    const withoutNulls = (value: unknown): unknown => {
      if (Array.isArray(value)) return value.map(withoutNulls);
      if (value === null || typeof value !== 'object') return value;
      return Object.fromEntries(
        Object.entries(value).flatMap(([key, member]) => (member === null ? [] : [[key, withoutNulls(member)]])),
      );
    };
    for (let i = 0; i < 2000; i++) {
      const value = randomValue(4);
      expect(StringUtils.removeNullInJson(JSON.stringify(value))).toBe(JSON.stringify(withoutNulls(value)));
    }
  });
});

// Each Chinese, Japanese or Korean character counts as a word and also ends a run of other
// letters, so "a中b" has three. Spaces and line breaks only separate.
test.each([
  ['two words', 2],
  ['中文word', 3],
  ['日本語のテキスト', 8],
  ['한국어 word', 4],
  ['a中b', 3],
  ['\u3000 \n', 0],
  [null, 0],
])('%j has %i words', (text, words) => {
  expect(StringUtils.calculateWordCount(text)).toBe(words);
});
