/** `plain` is pinyin without tone marks. */
const COLUMNS = { plain: 0, pinyin: 1, simplified: 2, traditional: 3, korean: 4, vietnamese: 5, japanese: 6 } as const;

/** A name in every script, in the order of `COLUMNS`. */
export type Names = readonly [string, string, string, string, string, string, string];

/** The word "solar term" itself. */
export const SOLAR_TERM_TITLE: Names = ['jieqi', 'jiéqì', '节气', '節氣', '절기', 'tiết khí', '節気'];

/** By the term's ordinal. */
export const SOLAR_TERM_NAMES: readonly Names[] = [
  ['lichun', 'lìchūn', '立春', '立春', '입춘', 'Lập xuân', '立春'],
  ['yushui', 'yǔshuǐ', '雨水', '雨水', '우수', 'Vũ thủy', '雨水'],
  ['jingzhe', 'jīngzhé', '惊蛰', '驚蟄', '경칩', 'Kinh trập', '啓蟄'],
  ['chunfen', 'chūnfēn', '春分', '春分', '춘분', 'Xuân phân', '春分'],
  ['qingming', 'qīngmíng', '清明', '清明', '청명', 'Thanh minh', '清明'],
  ['guyu', 'gǔyǔ', '谷雨', '穀雨', '곡우', 'Cốc vũ', '穀雨'],
  ['lixia', 'lìxià', '立夏', '立夏', '입하', 'Lập hạ', '立夏'],
  ['xiaoman', 'xiǎomǎn', '小满', '小滿', '소만', 'Tiểu mãn', '小満'],
  ['mangzhong', 'mángzhòng', '芒种', '芒種', '망종', 'Mang chủng', '芒種'],
  ['xiazhi', 'xiàzhì', '夏至', '夏至', '하지', 'Hạ chí', '夏至'],
  ['xiaoshu', 'xiǎoshǔ', '小暑', '小暑', '소서', 'Tiểu thử', '小暑'],
  ['dashu', 'dàshǔ', '大暑', '大暑', '대서', 'Đại thử', '大暑'],
  ['liqiu', 'lìqiū', '立秋', '立秋', '입추', 'Lập thu', '立秋'],
  ['chushu', 'chǔshǔ', '处暑', '處暑', '처서', 'Xử thử', '処暑'],
  ['bailu', 'báilù', '白露', '白露', '백로', 'Bạch lộ', '白露'],
  ['qiufen', 'qiūfēn', '秋分', '秋分', '추분', 'Thu phân', '秋分'],
  ['hanlu', 'hánlù', '寒露', '寒露', '한로', 'Hàn lộ', '寒露'],
  ['shuangjiang', 'shuāngjiàng', '霜降', '霜降', '상강', 'Sương giáng', '霜降'],
  ['lidong', 'lìdōng', '立冬', '立冬', '입동', 'Lập đông', '立冬'],
  ['xiaoxue', 'xiǎoxuě', '小雪', '小雪', '소설', 'Tiểu tuyết', '小雪'],
  ['daxue', 'dàxuě', '大雪', '大雪', '대설', 'Đại tuyết', '大雪'],
  ['dongzhi', 'dōngzhì', '冬至', '冬至', '동지', 'Đông chí', '冬至'],
  ['xiaohan', 'xiǎohán', '小寒', '小寒', '소한', 'Tiểu hàn', '小寒'],
  ['dahan', 'dàhán', '大寒', '大寒', '대한', 'Đại hàn', '大寒'],
];

/** Picks the name by the start of the locale, case-sensitively. Other languages get pinyin. */
export function nameIn(names: Names, locale: string | null): string {
  // An empty locale is treated like null. Both give the spelling without tone marks, `lichun`,
  // while an unlisted language such as `en` falls through to the last line and gets `lìchūn`.
  if (!locale) return names[COLUMNS.plain];
  // The script is searched for anywhere in the locale, so `zh-TW` and `zh-Hant-HK` give 驚蟄, while
  // `zh` and `zh-CN` give 惊蛰.
  if (locale.startsWith('zh')) return names[/TW|Hant/.test(locale) ? COLUMNS.traditional : COLUMNS.simplified];
  // Comparing only the start lets `ko` and `ko-KR` give the same name, with no need to split off
  // the region.
  if (locale.startsWith('ko')) return names[COLUMNS.korean];
  if (locale.startsWith('vi')) return names[COLUMNS.vietnamese];
  // Japanese needs its own column, because its characters can differ from both Chinese forms: the
  // third term is 啓蟄, not 惊蛰 or 驚蟄. This line also catches all languages not handled above, so a
  // new language has to be tested before it.
  return names[locale.startsWith('ja') ? COLUMNS.japanese : COLUMNS.pinyin];
}
