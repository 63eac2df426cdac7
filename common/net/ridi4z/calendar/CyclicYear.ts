import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { wholeNumber } from '../base/longs.ts';
import { MathUtils } from '../base/MathUtils.ts';
import { ChineseEra } from './ChineseEra.ts';
import { EastAsianYear } from './EastAsianYear.ts';
import { BRANCH_NAMES, STEM_NAMES } from './internal/data/cyclicNames.ts';
import { yearOfCycleOf } from './internal/eastAsian/cycles.ts';

/** One of the ten heavenly stems. */
class Stem extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.CyclicYear.Stem';
  static readonly JIA_1_WOOD_YANG = new Stem('JIA_1_WOOD_YANG', 0);
  static readonly YI_2_WOOD_YIN = new Stem('YI_2_WOOD_YIN', 1);
  static readonly BING_3_FIRE_YANG = new Stem('BING_3_FIRE_YANG', 2);
  static readonly DING_4_FIRE_YIN = new Stem('DING_4_FIRE_YIN', 3);
  static readonly WU_5_EARTH_YANG = new Stem('WU_5_EARTH_YANG', 4);
  static readonly JI_6_EARTH_YIN = new Stem('JI_6_EARTH_YIN', 5);
  static readonly GENG_7_METAL_YANG = new Stem('GENG_7_METAL_YANG', 6);
  static readonly XIN_8_METAL_YIN = new Stem('XIN_8_METAL_YIN', 7);
  static readonly REN_9_WATER_YANG = new Stem('REN_9_WATER_YANG', 8);
  static readonly GUI_10_WATER_YIN = new Stem('GUI_10_WATER_YIN', 9);

  getDisplayName(locale: string): string {
    return nameOf(this, STEM_NAMES, locale);
  }
}

/** One of the twelve earthly branches. */
class Branch extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.CyclicYear.Branch';
  static readonly ZI_1_RAT = new Branch('ZI_1_RAT', 0);
  static readonly CHOU_2_OX = new Branch('CHOU_2_OX', 1);
  static readonly YIN_3_TIGER = new Branch('YIN_3_TIGER', 2);
  static readonly MAO_4_HARE = new Branch('MAO_4_HARE', 3);
  static readonly CHEN_5_DRAGON = new Branch('CHEN_5_DRAGON', 4);
  static readonly SI_6_SNAKE = new Branch('SI_6_SNAKE', 5);
  static readonly WU_7_HORSE = new Branch('WU_7_HORSE', 6);
  static readonly WEI_8_SHEEP = new Branch('WEI_8_SHEEP', 7);
  static readonly SHEN_9_MONKEY = new Branch('SHEN_9_MONKEY', 8);
  static readonly YOU_10_FOWL = new Branch('YOU_10_FOWL', 9);
  static readonly XU_11_DOG = new Branch('XU_11_DOG', 10);
  static readonly HAI_12_PIG = new Branch('HAI_12_PIG', 11);

  getDisplayName(locale: string): string {
    return nameOf(this, BRANCH_NAMES, locale);
  }

  /** The library has no localized names of the zodiac animals. */
  getZodiac(_locale: string): string {
    return '';
  }
}

/** A year of the sexagesimal cycle: a stem and a branch. There is one instance of each, so `===` compares them. */
export class CyclicYear {
  static readonly typeName = 'net.ridi4z.calendar.CyclicYear';
  static readonly Stem = Stem;
  static readonly Branch = Branch;

  private static readonly instances = once(() => Array.from({ length: 60 }, (_, index) => new CyclicYear(index + 1)));

  private constructor(
    /** 1 (jia-zi) to 60 (gui-hai). */
    readonly number: number,
  ) {}

  static of(yearOfCycle: number): CyclicYear;
  /** The ordinals of stem and branch must be both even or both odd. Otherwise the result has a different stem. */
  static of(stem: Stem, branch: Branch): CyclicYear;
  static of(first: number | Stem, branch?: Branch): CyclicYear {
    const number =
      typeof first === 'number'
        ? first
        : first.ordinal + 1 + MathUtils.floorModulo(25 * ((branch as Branch).ordinal - first.ordinal), 60);
    const found = CyclicYear.instances()[number - 1];
    if (!found) throw new IllegalArgumentException(`Out of range: ${number}`);
    return found;
  }

  get stem(): Stem {
    return Stem.values()[(this.number - 1) % 10] as Stem;
  }

  get branch(): Branch {
    return Branch.values()[(this.number - 1) % 12] as Branch;
  }

  /** "甲子" for "zh", "jia-zi" for the empty locale. The locale has to match exactly: "zh_CN" gives pinyin. */
  getDisplayName(locale: string): string {
    const separator = ['zh', 'ja', 'ko'].includes(locale) ? '' : '-';
    return this.stem.getDisplayName(locale) + separator + this.branch.getDisplayName(locale);
  }

  getZodiac(locale: string): string {
    return this.branch.getZodiac(locale);
  }

  /** The year `amount` positions later; 1 follows 60. */
  roll(amount: number): CyclicYear {
    return CyclicYear.of(MathUtils.floorModulo(MathUtils.safeAdd(this.number - 1, amount), 60) + 1);
  }

  inCycle(cycle: number): EastAsianYear {
    if (wholeNumber(cycle) < 1) throw new IllegalArgumentException(`Cycle number must not be smaller than 1: ${cycle}`);
    return new EastAsianYear(() => (cycle - 1) * 60 + this.number - 1);
  }

  /** The first year with this cyclic name in or after the era's first year. It may be after the end of the era. */
  inQingDynasty(era: ChineseEra): EastAsianYear {
    if (!era.isQingDynasty) throw new IllegalArgumentException('Chinese era must be related to a Qing dynasty.');
    const start = era.startAsGregorianYear;
    const yearsLater = MathUtils.floorModulo(this.number - yearOfCycleOf(start), 60);
    if (era === ChineseEra.QING_KANGXI_1662_1723 && yearsLater === 0) {
      const name = this.getDisplayName('');
      throw new IllegalArgumentException(`Ambivalent cyclic year in Kangxi-era (1662 or 1722): ${name}`);
    }
    return EastAsianYear.forGregorian(start + yearsLater);
  }

  compareTo(other: CyclicYear): number {
    return this.number - other.number;
  }

  equals(other: unknown): boolean {
    return this === other;
  }

  hashCode(): number {
    return this.number;
  }

  /** "jia-zi(1)" */
  toString(): string {
    return `${this.getDisplayName('')}(${this.number})`;
  }
}

const SCRIPTS = new Map<string, keyof typeof STEM_NAMES>([
  ['', 'plain'],
  ['root', 'plain'],
  ['zh', 'chinese'],
  ['ja', 'chinese'],
  ['ko', 'korean'],
  ['vi', 'vietnamese'],
  ['ru', 'russian'],
]);

function nameOf({ ordinal }: Enumeration, names: typeof STEM_NAMES, locale: string): string {
  return names[SCRIPTS.get(locale) ?? 'pinyin'].split(' ')[ordinal] as string;
}
