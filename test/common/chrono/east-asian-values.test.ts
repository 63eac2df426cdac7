/*
 * Checks the value types that East Asian dates are built from: months with a leap flag, years
 * counted from several epochs, years of the sexagesimal cycle and names of Chinese eras. The year
 * checks meet in the number of elapsed cyclic years, which is the Gregorian year plus 2636, so
 * 2024 gives 4660. The cases share no mutable state and do not depend on their order.
 */
import { describe, expect, test } from 'vitest';
import { ChineseEra } from '#chrono/calendar/ChineseEra.ts';
import { CyclicYear } from '#chrono/calendar/CyclicYear.ts';
import { EastAsianMonth } from '#chrono/calendar/EastAsianMonth.ts';
import { EastAsianYear } from '#chrono/calendar/EastAsianYear.ts';
import { NumberSystem } from '#chrono/format/NumberSystem.ts';
import { TextWidth } from '#chrono/format/TextWidth.ts';

const { QING_SHUNZHI_1644_1662: SHUNZHI, QING_KANGXI_1662_1723: KANGXI, YELLOW_EMPEROR } = ChineseEra;

describe('EastAsianMonth', () => {
  // The static method is called here without its class, so it must not rely on "this".
  const month = EastAsianMonth.valueOf;

  test('a leap month is a shared instance that sorts right after its ordinary month', () => {
    const leap = month(4).withLeap();
    expect(leap.withLeap()).toBe(leap);
    expect([month(5), leap, month(4)].sort((a, b) => a.compareTo(b)).join()).toBe('4,*4,5');
    // A leap month's hash is 12 above that of its ordinary month: 3 + 12 = 15 for month 4.
    expect([leap.equals(month(4)), leap.hashCode(), month(4).hashCode()]).toEqual([false, 15, 3]);
  });

  test.each([0, 13, 1.5, Number.NaN])('rejects month %d', (number) => {
    expect(() => month(number)).toThrow(`Out of range: ${number}`);
  });

  test('writes numerals from the given zero digit, or in a non-decimal system', () => {
    expect(EastAsianMonth.toNumeral(NumberSystem.THAI, '0', 7)).toBe('7');
    expect(EastAsianMonth.toNumeral(NumberSystem.ARABIC, '\u0660', 12)).toBe('\u0661\u0662');
    expect(EastAsianMonth.toNumeral(NumberSystem.ROMAN, '0', 12)).toBe('XII');
  });
});

describe('EastAsianYear', () => {
  // With 2636 added, 2024 becomes 4660 = 77 * 60 + 40, and both parts count from 1, hence cycle
  // 78, year 41. The division must round down: -2637 becomes -1, which is year 60 of cycle 0.
  test.each([
    [2024, 78, 41],
    [1984, 78, 1],
    [1983, 77, 60],
    [-2636, 1, 1],
    [-2637, 0, 60],
  ])('%d is in cycle %d, year %d', (gregorian, cycle, yearOfCycle) => {
    const year = EastAsianYear.forGregorian(gregorian);
    expect([year.getCycle(), year.getYearOfCycle().number]).toEqual([cycle, yearOfCycle]);
  });

  test.each([
    ['Minguo', EastAsianYear.forMinguo, 113],
    ['Dangi', EastAsianYear.forDangi, 4357],
    ['Juche', EastAsianYear.forJuche, 113],
  ])('counts %s years from 1', (name, factory, in2024) => {
    expect(factory(in2024).getElapsedCyclicYears()).toBe(4660);
    expect(() => factory(0)).toThrow(`${name} year must not be smaller than 1: 0`);
  });

  test('rejects a fraction at once, and an overflow when the year is read', () => {
    expect(() => EastAsianYear.forGregorian(2024.5)).toThrow('Not a whole number: 2024.5');
    // The factory accepts the largest 32-bit integer, because 2636 is added only when the cycle is
    // read.
    const huge = EastAsianYear.forGregorian(2 ** 31 - 1);
    expect(() => huge.getCycle()).toThrow('Integer overflow: (2147483647,2636)');
  });
});

describe('CyclicYear', () => {
  test('each of the sixty years has its own stem and branch', () => {
    for (let number = 1; number <= 60; number++) {
      const year = CyclicYear.of(number);
      expect(CyclicYear.of(year.stem, year.branch)).toBe(year);
    }
    // Stem 1 and branch 2 never share a year, since the steps of 10 and 12 keep their parity
    // equal. The call still returns a year: 26, which has branch 2 but stem 6.
    expect(CyclicYear.of(CyclicYear.Stem.JIA_1_WOOD_YANG, CyclicYear.Branch.CHOU_2_OX).toString()).toBe('ji-chou(26)');
    expect(() => CyclicYear.of(61)).toThrow('Out of range: 61');
  });

  test.each([
    ['', 'jia-chen', 'gui-hai'],
    ['root', 'jia-chen', 'gui-hai'],
    ['zh', '甲辰', '癸亥'],
    ['ja', '甲辰', '癸亥'],
    ['ko', '갑진', '계해'],
    ['vi', 'giáp-thìn', 'quý-hợi'],
    ['ru', 'Цзя-Чэнь', 'Гуй-Хай'],
    ['zh_CN', 'jiǎ-chén', 'guǐ-hài'],
  ])('names years 41 and 60 in locale "%s"', (locale, ...names) => {
    expect([41, 60].map((number) => CyclicYear.of(number).getDisplayName(locale))).toEqual(names);
  });

  test('roll wraps around the cycle', () => {
    // Rolling works on the zero-based number: (59 + 121) % 60 = 0, which is year 1.
    expect([1, -60, 121].map((amount) => CyclicYear.of(60).roll(amount).number)).toEqual([1, 60, 1]);
    expect(() => CyclicYear.of(60).roll(2 ** 31 - 1)).toThrow('Integer overflow: (59,2147483647)');
  });

  test('finds its year in a cycle', () => {
    expect(CyclicYear.of(1).inCycle(78).getElapsedCyclicYears()).toBe(4620);
    expect(() => CyclicYear.of(1).inCycle(0)).toThrow('Cycle number must not be smaller than 1: 0');
  });

  test('finds its year in a Qing era, unless it occurs twice there', () => {
    const yearIn = (era: ChineseEra, number: number) =>
      CyclicYear.of(number).inQingDynasty(era).getElapsedCyclicYears() - 2636;
    // Number 20 has no year between 1644 and 1662, so the result is 1703, which lies after the
    // era.
    expect([21, 22, 20].map((number) => yearIn(SHUNZHI, number))).toEqual([1644, 1645, 1703]);
    expect([40, 38].map((number) => yearIn(KANGXI, number))).toEqual([1663, 1721]);
    // Kangxi spans more than 60 years, so number 39 fits both 1662 and 1722 and no single answer
    // exists.
    expect(() => yearIn(KANGXI, 39)).toThrow('Ambivalent cyclic year in Kangxi-era (1662 or 1722): ren-yin');
    expect(() => yearIn(YELLOW_EMPEROR, 1)).toThrow('Chinese era must be related to a Qing dynasty.');
  });
});

// The width changes the English name of the Yellow Emperor era, and an undefined width leaves the
// choice to the method's default.
test.each([
  [KANGXI, 'zh_TW', TextWidth.NARROW, '康熙'],
  [KANGXI, 'de', TextWidth.NARROW, 'Kāngxī'],
  [KANGXI, '', undefined, 'Kangxi'],
  [YELLOW_EMPEROR, 'zh_CN', TextWidth.NARROW, '黄帝紀年'],
  [YELLOW_EMPEROR, '', undefined, 'Anno Huangdi'],
  [YELLOW_EMPEROR, 'en', TextWidth.SHORT, 'Huángdì'],
  [YELLOW_EMPEROR, 'en', TextWidth.NARROW, 'H'],
])('Chinese era name %#', (era, locale, width, name) => {
  expect(era.getDisplayName(locale, width)).toBe(name);
});
