/*
 * Lists the eras as a fixed set of constants and gives their names and year ranges. The ordinal
 * ties the parts together: it is the row in `NAMES` and the basis of `getValue`, so constants and
 * rows must keep the same order.
 */
import { TextWidth } from '../format/TextWidth.ts';
import { StdCalendarEra } from './internal/StdCalendarEra.ts';

/** By ordinal: the name in Chinese, in pinyin without tone marks, and in pinyin. */
const NAMES = [
  ['順治', 'Shunzhi', 'Shùnzhì'],
  ['康熙', 'Kangxi', 'Kāngxī'],
  ['雍正', 'Yongzheng', 'Yōngzhèng'],
  ['乾隆', 'Qianlong', 'Qiánlóng'],
  ['嘉慶', 'Jiaqing', 'Jiāqìng'],
  ['道光', 'Daoguang', 'Dàoguāng'],
  ['咸豐', 'Xianfeng', 'Xiánfēng'],
  ['同治', 'Tongzhi', 'Tóngzhì'],
  ['光緒', 'Guangxu', 'Guāngxù'],
  ['宣統', 'Xuantong', 'Xuāntǒng'],
  ['黄帝紀年', 'Huangdi', 'Huángdì'],
] as const;

/** The reigns of the Qing dynasty, and the Yellow Emperor era for the years after them. */
export class ChineseEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.ChineseEra';
  /**
   * The last argument is the number of years up to the next era's start, here 1662 - 1644 = 18.
   */
  static readonly QING_SHUNZHI_1644_1662 = new ChineseEra('QING_SHUNZHI_1644_1662', 0, 1644, 18);
  static readonly QING_KANGXI_1662_1723 = new ChineseEra('QING_KANGXI_1662_1723', 1, 1662, 61);
  static readonly QING_YONGZHENG_1723_1736 = new ChineseEra('QING_YONGZHENG_1723_1736', 2, 1723, 13);
  static readonly QING_QIANLONG_1736_1796 = new ChineseEra('QING_QIANLONG_1736_1796', 3, 1736, 60);
  static readonly QING_JIAQING_1796_1821 = new ChineseEra('QING_JIAQING_1796_1821', 4, 1796, 25);
  static readonly QING_DAOGUANG_1821_1851 = new ChineseEra('QING_DAOGUANG_1821_1851', 5, 1821, 30);
  static readonly QING_XIANFENG_1851_1862 = new ChineseEra('QING_XIANFENG_1851_1862', 6, 1851, 11);
  static readonly QING_TONGZHI_1862_1875 = new ChineseEra('QING_TONGZHI_1862_1875', 7, 1862, 13);
  static readonly QING_GUANGXU_1875_1909 = new ChineseEra('QING_GUANGXU_1875_1909', 8, 1875, 34);
  static readonly QING_XUANTONG_1909_1912 = new ChineseEra('QING_XUANTONG_1909_1912', 9, 1909, 3);
  /**
   * Years 4343 to 5697 correspond to 1645 to 2999, so this era also overlaps the Qing reigns.
   */
  static readonly YELLOW_EMPEROR = new ChineseEra('YELLOW_EMPEROR', 10, -2697, 5697, 4343);

  private constructor(
    name: string,
    ordinal: number,
    /** The related Gregorian year of the era's year 1. */
    readonly startAsGregorianYear: number,
    readonly maxYearOfEra: number,
    readonly minYearOfEra = 1,
  ) {
    super(name, ordinal);
  }

  get isQingDynasty(): boolean {
    // Comparing by identity works because the private constructor keeps other code from creating a
    // second instance.
    return this !== ChineseEra.YELLOW_EMPEROR;
  }

  /** 1 for the current era; each earlier era is one less. */
  override getValue(): number {
    // Ordinal 10 gives 1, Xuantong gives 0 and Shunzhi gives -9.
    return this.ordinal - 9;
  }

  override getDisplayName(locale: string, width = TextWidth.WIDE): string {
    const [chinese, plain, pinyin] = NAMES[this.ordinal] as (typeof NAMES)[number];
    // Chinese locales get the same characters at every width.
    if (locale.startsWith('zh')) return chinese;
    const name = locale === '' ? plain : pinyin;
    // The width matters only for the Yellow Emperor era: "Anno Huángdì" in English when wide, "H"
    // when narrow and the bare name otherwise.
    if (this.isQingDynasty) return name;
    if (width === TextWidth.NARROW) return 'H';
    return width === TextWidth.WIDE ? `Anno ${name}` : name;
  }
}
