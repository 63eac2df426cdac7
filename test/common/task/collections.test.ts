/*
 * Checks the list, map and set classes, whose elements are compared with equals, and the array and
 * list helpers. Many tests apply a chain of changes to one collection and compare only the final
 * contents, so each step builds on the one before it. Several also keep a view, sublist or
 * iterator while the collection changes, to show that both work on the same data.
 */
import { describe, expect, test } from 'vitest';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { CustomHashMap } from '#task/CustomHashMap.ts';
import { CustomHashSet } from '#task/CustomHashSet.ts';
import { binarySearch, putIfAbsentCompat } from '#task/collections.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Arrays } from '#task/util/Arrays.ts';
import { ListUtils } from '#task/util/ListUtils.ts';

/**
 * Each call makes a new object, so a lookup with day(1) succeeds only through equals, not through
 * identity.
 */
const day = (number: number) => new OVCalendar(2024, 0, number, 0, 0, 0);
const drain = <E>(iterator: { hasNext(): boolean; next(): E }) => {
  const elements: E[] = [];
  while (iterator.hasNext()) elements.push(iterator.next());
  return elements;
};

describe('CustomArrayList', () => {
  test('finds and removes elements using equals', () => {
    const list = new CustomArrayList([day(1), day(2), day(1), day(3)]);
    expect([list.indexOf(day(1)), list.lastIndexOf(day(1)), list.indexOf(day(4))]).toEqual([0, 2, -1]);
    expect(list.remove(day(1))).toBe(true);
    expect(list.retainAll([day(1), day(2)])).toBe(true);
    expect(list.removeAll([day(4)])).toBe(false);
    expect(list.toList()).toEqual([day(2), day(1)]);
  });

  test('calls a subclass’s add only for add itself', () => {
    class EvenNumbers extends CustomArrayList<number> {
      override add(element: number): boolean {
        if (element % 2) throw new Error('odd');
        return super.add(element);
      }
    }
    // The 2 is not an element: the list starts empty. The odd numbers that follow get in because
    // addAll, addIndex and set do not go through the overridden add.
    const list = new EvenNumbers(2);
    expect(() => list.add(1)).toThrow('odd');
    list.add(2);
    list.addAll([1, 3]);
    list.addIndex(0, 5);
    list.set(1, 7);
    expect(list.toArrayList()).toEqual([5, 7, 1, 3]);
  });

  test('shares its contents with the backing array and with sublists', () => {
    const list = CustomArrayList.CustomArrayListInit([1, 2, 3, 4, 5]);
    const subList = list.subList(1, 4);
    // Clearing the nested sublist removes 2 and 3 from all three lists, leaving 1, 4, 5 in the
    // outermost. The middle sublist has shrunk to the 4, so addAll inserts before the 5, not at
    // the end of the whole list.
    subList.subList(0, 2).clear();
    subList.addAll([6, 7]);
    subList.set(0, 8);
    list.toArrayList().push(9);
    expect(subList.toList()).toEqual([8, 6, 7]);
    expect(drain(subList.iterator())).toEqual([8, 6, 7]);
    expect(list.toList()).toEqual([1, 8, 6, 7, 5, 9]);
  });

  test('can be modified through a list iterator', () => {
    const list = new CustomArrayList([1, 2, 3, 4]);
    const iterator = list.listIteratorIndex(1);
    expect(iterator.next()).toBe(2);
    // Removing 2 moves the cursor back to index 1. A second remove has no returned element to act
    // on and throws, and add puts 5 before the cursor, where previous finds it. After set, remove
    // is still allowed and drops the 6 that replaced 1.
    iterator.remove();
    expect(() => iterator.remove()).toThrow();
    iterator.add(5);
    expect([iterator.previous(), iterator.previous()]).toEqual([5, 1]);
    iterator.set(6);
    iterator.remove();
    expect(drain(iterator)).toEqual([5, 3, 4]);
    expect(() => iterator.next()).toThrow();
  });

  test('throws on out-of-range indexes and stays unchanged', () => {
    const list = new CustomArrayList(['a', 'b']);
    // The calls are wrapped in functions so that expect can catch what they throw. Element access
    // fails at 2, the size; insertions and listIteratorIndex are tried one past it.
    const invalidCalls = [
      () => list.get(2),
      () => list.set(-1, 'c'),
      () => list.removeAt(2),
      () => list.addIndex(3, 'c'),
      () => list.addAllIndex(-1, ['c']),
      () => list.listIteratorIndex(3),
      () => list.subList(1, 3),
      () => list.subList(2, 1),
    ];
    for (const operation of invalidCalls) expect(operation).toThrow('index: ');
    expect(list.toList()).toEqual(['a', 'b']);
  });

  test('can append its own 300,000 elements', () => {
    const list = new CustomArrayList(Array.from({ length: 300_000 }, (_, i) => i));
    // The source is the list's own backing array, so a loop that ran to its current length would
    // never end. Passing this many elements as arguments of a single push could overflow the
    // stack.
    list.addAll(list.toArrayList());
    expect(list.getSize()).toBe(600_000);
    expect(list.get(300_001)).toBe(1);
  });
});

test('CustomHashMap and CustomHashSet compare keys with equals', () => {
  // The later duplicate wins: day(1) ends up with 3 and the size is 2.
  const map = new CustomHashMap<unknown, number>([day(1), 'b', day(1)], [1, 2, 3]);
  expect(map.getSize()).toBe(2);
  expect(map.get(day(1))).toBe(3);
  expect([map.put(day(1), 4), map.put('c', 5), map.remove(day(1)), map.remove(day(1))]).toEqual([3, null, 4, null]);
  expect(map.containsKey(day(1))).toBe(false);

  const set = new CustomHashSet([day(1), day(2), day(1)]);
  expect([set.getSize(), set.add(day(2)), set.add(day(3)), set.remove(day(1))]).toEqual([2, false, true, true]);
  expect([set.removeAll([day(1)]), set.retainAll([day(3), day(4)])]).toEqual([false, true]);
  expect([...set.toHashMap()]).toEqual([day(3)]);
});

test('the key, value and entry views of a map are live', () => {
  const map = new CustomHashMap(['a', 'b', 'c'], [1, 2, 3]);
  const [keys, values, entries] = [map.getKeys(), map.getValues(), map.getEntries()];
  map.put('d', 4);
  // The views were taken before these changes and must show them. Removing through the values
  // iterator then deletes the whole entry of 'b', so its key disappears too.
  map.toMutableMap().delete('a');
  const iterator = values.iterator();
  expect(iterator.next()).toBe(2);
  iterator.remove();
  expect([[...keys], [...values], [...entries]]).toEqual([
    ['c', 'd'],
    [3, 4],
    [
      ['c', 3],
      ['d', 4],
    ],
  ]);
});

test('ListUtils accepts null and out-of-range indexes, and putIfAbsentCompat keeps an existing value', () => {
  expect([ListUtils.getSize(null), ListUtils.get(null, 0), ListUtils.get([1], -1), ListUtils.get([1], 1)]).toEqual([
    0,
    null,
    null,
    null,
  ]);
  const map = new Map();
  // Null reports that the value was stored; otherwise the existing value comes back.
  expect([putIfAbsentCompat(map, 'a', 1), putIfAbsentCompat(map, 'a', 2), map.get('a')]).toEqual([null, 1, 1]);
});

describe('Arrays', () => {
  // The ranges overlap, so the direction of copying matters: going upwards from 0 to 1 would
  // spread the first element and give five 1s. A start equal to the length is valid when nothing
  // is copied.
  test.each([
    [0, 1, 4, [1, 1, 2, 3, 4]],
    [1, 0, 4, [2, 3, 4, 5, 5]],
    [5, 2, 0, [1, 2, 3, 4, 5]],
  ])('arraycopy within one array from %i to %i, %i elements', (from, to, length, result) => {
    const array = [1, 2, 3, 4, 5];
    Arrays.arraycopy(array, from, array, to, length);
    expect(array).toEqual(result);
  });

  test('arraycopy checks its arguments, and copyOf pads or truncates', () => {
    expect(() => Arrays.arraycopy([1, 2, 3, 4, 5], 3, [0, 0, 0, 0, 0], 0, 3)).toThrow(
      /^ArrayIndexOutOfBoundsException src\.length=5 srcPos=3 dst\.length=5 dstPos=0 length=3$/,
    );
    expect(() => Arrays.arraycopy(null, 0, [], 0, 0)).toThrow('src == null');
    expect(() => Arrays.arraycopy([], 0, null, 0, 0)).toThrow('dst == null');
    expect(Arrays.copyOf(['a', 'b', 'c'], 5)).toEqual(['a', 'b', 'c', '\0', '\0']);
    expect(Arrays.copyOf(['a', 'b', 'c'], 2)).toEqual(['a', 'b']);
  });

  test('binarySearch returns the index or the encoded insertion point', () => {
    const sorted = [10, 20, 30];
    // A missing key gives minus the insertion point minus 1: 25 belongs at index 2, hence -3. The
    // 1 keeps an insertion at 0 distinct from a match at 0.
    expect([20, 5, 25, 40].map((key) => Arrays.binarySearch(sorted, key))).toEqual([1, -1, -3, -4]);
    // The end is exclusive, so only 20 is searched and 30 counts as missing, although it stands at
    // index 2.
    expect(Arrays.binarySearch(sorted, 1, 2, 30)).toBe(-3);
    expect(() => Arrays.binarySearch(sorted, 2, 1, 0)).toThrow(/^fromIndex\(2\) > toIndex\(1\)$/);
    expect(() => Arrays.binarySearch(sorted, 0, 4, 0)).toThrow(/^ArrayIndexOutOfBoundsException:4$/);
    const mixed = [30, 2, 16, 5];
    // This function searches a sorted copy and returns an index into that copy: 5 is at 1 in 2, 5,
    // 16, 30 but at 3 in mixed, which keeps its order.
    expect([binarySearch(mixed, 5), binarySearch(mixed, 3), mixed[0]]).toEqual([1, -2, 30]);
  });

  test('toString lists the elements', () => {
    expect([null, [], [1, -2, 3]].map((array) => Arrays.toString(array))).toEqual(['null', '[]', '[1, -2, 3]']);
  });
});
