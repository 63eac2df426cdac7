/*
 * Pins down the behaviour of the Regex class in searching, whole-input matching, replacing and
 * splitting. Most cases sit at the edges: empty matches, surrogate pairs, groups that took no
 * part, and arguments that must be refused. Searches return matches with an inclusive range, a
 * value and groups, while replacements are strings with their own syntax or callbacks.
 */
import { describe, expect, test } from 'vitest';
import { Regex, RegexOption } from '#task/regex/Regex.ts';

const { IGNORE_CASE, MULTILINE } = RegexOption;

describe('searching', () => {
  // The range's last index is inclusive, so an empty match at 1 has last 0. No empty match is
  // reported at index 2 of the second input, which lies inside the surrogate pair.
  test.each([
    ['empty matches', 'x*', 'ab', ['0:', '1:', '2:']],
    ['empty matches around a surrogate pair', 'x*', 'a😀', ['0:', '1:', '3:']],
    ['a surrogate pair as one character', '.', '😀b', ['0:😀', '2:b']],
    ['only non-overlapping matches', 'aa', 'aaaa', ['0:aa', '2:aa']],
  ])('finds %s', (_, pattern, input, found) => {
    const matches = [...new Regex(pattern).findAll(input)];
    expect(matches.map(({ range, value }) => `${range.first}:${value}`)).toEqual(found);
    expect(matches.every(({ range, value }) => range.last - range.first + 1 === value.length)).toBe(true);
  });

  // The input's length is still a valid start, since an empty match can occur there. findAll must
  // check its index when called, because nothing iterates the result here. A start inside a
  // surrogate pair doesn't match the pair's second half, and a lookbehind can still see the text
  // before the start.
  test('starts at the given index', () => {
    const regex = new Regex('x*');
    expect(regex.find('ab', 2)?.range).toEqual({ first: 2, last: 1 });
    expect(() => regex.find('ab', 3)).toThrow('out of bounds');
    expect(() => regex.findAll('ab', -1)).toThrow('out of bounds');
    expect(new Regex('.').find('😀b', 1)?.value).toBe('b');
    expect(new Regex('.').matchesAt('😀b', 1)).toBe(false);
    expect(new Regex('(?<=a)b').matchesAt('ab', 1)).toBe(true);
    expect(new Regex('b').matchAt('ab', 0)).toBeNull();
  });

  // A native RegExp can keep its position in lastIndex. If both searches shared one, the failed
  // inner search would reset it to 0 and the loop would find "a" again.
  test('findAll isn’t affected by an interleaved search with the same Regex', () => {
    const regex = new Regex('[a-z]');
    const seen = [];
    for (const match of regex.findAll('abc')) {
      regex.find('x', 1);
      seen.push(match.value);
    }
    expect(seen).toEqual(['a', 'b', 'c']);
  });

  // A group that took no part is an empty string in groupValues but null in groups, and an unknown
  // name gives undefined.
  test('returns groups by number and by name', () => {
    const match = new Regex('(?<day>a)(?<hour>x)?b').find('ab');
    expect(match?.groupValues).toEqual(['ab', 'a', '']);
    expect(['day', 2, 'hour', 'minute'].map((key) => match?.groups.get(key))).toEqual(['a', null, null, undefined]);
  });

  // The match must reach the very end of the input. So the first alternative "a" has to give way
  // to "ab", and a "$" before a line break isn't enough. Back-references must keep their numbers.
  test.each([
    ['a|ab', 'ab', [], true],
    ['a', 'a\n', [], false],
    ['a$', 'a\nb', [MULTILINE], false],
    ['ΟΔΟΣ', 'οδος', IGNORE_CASE, true],
    ['(a)\\1', 'aa', [], true],
  ])('/%s/ matched against the whole of %j', (pattern, input, options, matches) => {
    expect(new Regex(pattern, options).matches(input)).toBe(matches);
  });

  test('throws on an invalid pattern at construction', () => {
    expect(() => new Regex('(')).toThrow(SyntaxError);
  });
});

describe('replacing', () => {
  // A group number takes in a further digit only if such a group exists: with two groups, "$12" is
  // group 1 followed by "2". A backslash makes the next character literal.
  test.each([
    ['(\\w)-(\\w)', 'a-b', '$2$1', 'ba'],
    ['(\\w)-(\\w)', 'a-b', '$12', 'a2'],
    ['(?<first>\\w)-(x)?', 'a-b', `[\${first}$2]`, '[a]b'],
    ['b', 'abc', '\\$0\\\\$0', 'a$0\\bc'],
    ['x*', 'ab', '-', '-a-b-'],
  ])('/%s/ in %s with %s', (pattern, input, replacement, result) => {
    expect(new Regex(pattern).replace(input, replacement)).toBe(result);
  });

  test('supports replaceFirst and a replacement callback', () => {
    expect(new Regex('\\d').replaceFirst('1 2', '<$0>')).toBe('<1> 2');
    // What a callback returns is inserted as it is, so "$2" is no group reference here.
    expect(new Regex('\\d').replace('1 2', ({ value }) => `$${Number(value) * 2}`)).toBe('$2 $4');
  });

  // The pattern has one group and no names, so "$2" and a named reference point to nothing. The
  // input "b" doesn't match, which shows that the replacement is checked before any search result
  // is used.
  test.each(['\\', '$', '$x', `\${`, `\${}`, `\${name`, `\${name}`, '$2'])(
    'rejects the replacement %s, with or without a match',
    (replacement) => {
      const regex = new Regex('(a)');
      expect(() => regex.replace('a', replacement)).toThrow('replacement');
      expect(() => regex.replaceFirst('b', replacement)).toThrow('replacement');
    },
  );

  test('treats escaped patterns and replacements literally', () => {
    const text = 'a\\^$*+?.()|[]{}1/-b😀';
    expect(text.replace(Regex.fromLiteral(text), '')).toBe('');
    expect(new Regex(Regex.escape(text)).replace(text, Regex.escapeReplacement(text))).toBe(text);
  });
});

// A limit of 0 means no limit. Otherwise the last part keeps the rest unsplit, and empty parts are
// kept, even at the end.
test.each([
  ['\\d', 'a1b22c', 0, ['a', 'b', '', 'c']],
  [',', 'a,b,c', 2, ['a', 'b,c']],
  [',', 'a,b,c', 1, ['a,b,c']],
  [',', ',', 0, ['', '']],
  [',', '', 0, ['']],
])('splits at /%s/: %j to at most %i parts', (pattern, input, limit, parts) => {
  expect(new Regex(pattern).split(input, limit)).toEqual(parts);
});

// The error comes from the call itself, not from iterating the sequence.
test('split rejects a negative limit', () => {
  expect(() => new Regex(',').splitToSequence('a', -1)).toThrow('non-negative');
});
