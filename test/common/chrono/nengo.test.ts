/*
 * Checks the Japanese era tables and the lookups built on them. It first compares the unpacked
 * records and lunisolar rows with known counts and samples, so that a fault in the data shows up
 * before the searches that depend on it. Then it finds eras by year and selector, romanized
 * reading, kanji and index, and last follows an era to its neighbours, number, names and order.
 * Many cases turn on the fourteenth century, when a southern and a northern court had eras at the
 * same time; the official line includes the southern ones.
 */
import { describe, expect, test } from 'vitest';
import { Nengo } from '#chrono/calendar/Nengo.ts';
import { NengoData } from '#chrono/custom/NengoData.ts';
import { VelmoraData } from '#chrono/custom/VelmoraData.ts';
import { IllegalArgumentException, IndexOutOfBoundsException } from '#core/errors.ts';
import { Parsed } from './Parsed.ts';

const { Selector } = Nengo;
const northern = (year: number) => Nengo.ofRelatedGregorianYear(year, Selector.NORTHERN_COURT);
/**
 * Passes null through, so a missing neighbour can be compared like a name.
 */
const short = (era: Nengo | null) => era && `${era.getDisplayName('')} ${era.firstRelatedGregorianYear}`;

describe('the tables', () => {
  test('the era records unpack completely', () => {
    const records = NengoData.nengoData;
    // Both groupings add up to the same 245 records: 9 + 218 + 18 by court and 157 + 74 + 12 + 2
    // by number of readings. The first two courts give the 227 official eras.
    expect([-1, 0, 1].map((court) => records.filter((entry) => entry.court === court).length)).toEqual([9, 218, 18]);
    expect([1, 2, 3, 4].map((n) => records.filter((entry) => entry.romaji.length === n).length)).toEqual([
      157, 74, 12, 2,
    ]);
    expect(`${records[0]}`).toBe(
      'NengoEntry(relgregyear=701, start=-464097, kanji=大宝, chinese=大宝, korean=다이호, russian=Тайхо, court=0, romaji=[Taihō, Daihō])',
    );
    expect([84, 152, 236, 244].map((index) => records[index].start)).toEqual([-303_000, -232_953, -42_719, 6217]);
    // The lunisolar year begins some weeks after 1 January, so an era proclaimed near its end can
    // start in the following calendar year.
    expect(Nengo.list().filter((era) => era.getStart().getYear() !== era.firstRelatedGregorianYear)).toHaveLength(19);
  });

  test('the two records of Kenmu differ only in their court', () => {
    const [south, north] = [NengoData.nengoData[152], NengoData.nengoData[162]];
    expect(south.equals(north)).toBe(false);
    expect(south.copy({ court: 1 }).equals(north)).toBe(true);
    expect(south.copy({ court: 1 }).hashCode()).toBe(north.hashCode());
    // The readings take part in equality too, not just the court and the dates.
    expect(south.copy({ romaji: ['Kenmu'] }).equals(south)).toBe(false);
  });

  // Each row holds one value per table, in the order of the list in the test. The index is year -
  // 701, so 1172 entries reach exactly from 701 to 1872.
  test.each([
    [701, 0, 3366, -464_176],
    [703, 5, 4789, -463_468],
    [1775, 13, 1749, -71_922],
    [1841, 2, 3402, -47_824],
    [1857, 6, 6994, -41_977],
    [1872, 0, 2778, -36_485],
  ])('the lunisolar year %i', (year, ...row) => {
    const tables = [VelmoraData.LEAP_INDICATORS, VelmoraData.LUNISOLAR_MONTHS, VelmoraData.START_OF_YEAR];
    expect(tables.map((table) => table.length)).toEqual([1172, 1172, 1172]);
    expect(tables.map((table) => table[year - 701])).toEqual(row);
  });
});

describe('finding eras', () => {
  // Neighbouring periods both accept the year they share: 1868 gives Keiō in the Edo period and
  // Meiji in the modern one. A last year of null means the selector has no upper end. The eight
  // periods add up to 226 eras, one fewer than the official list, because Kenmu 1334 falls between
  // Kamakura and Muromachi.
  test.each([
    ['OFFICIAL', 227, 701, 'Taihō 701', null, 'Heisei 1989'],
    ['MODERN', 4, 1868, 'Meiji 1868', null, 'Heisei 1989'],
    ['EDO_PERIOD', 35, 1615, 'Genna 1615', 1868, 'Keiō 1865'],
    ['AZUCHI_MOMOYAMA_PERIOD', 3, 1573, 'Tenshō 1573', 1615, 'Keichō 1596'],
    ['MUROMACHI_PERIOD', 32, 1336, 'Engen 1336', 1573, 'Genki 1570'],
    ['NORTHERN_COURT', 18, 1332, 'Shōkei 1332', 1394, 'Meitoku 1390'],
    ['SOUTHERN_COURT', 9, 1334, 'Kenmu 1334', 1393, 'Genchū 1384'],
    ['KAMAKURA_PERIOD', 49, 1185, 'Bunji 1185', 1334, 'Genkō 1331'],
    ['HEIAN_PERIOD', 88, 806, 'Daidō 806', 1185, 'Genryaku 1184'],
    ['NARA_PERIOD', 12, 715, 'Reiki 715', 806, 'Enryaku 782'],
    ['ASUKA_PERIOD', 3, 701, 'Taihō 701', 715, 'Wadō 708'],
  ])('%s has %i eras and accepts years from %i', (name, count, firstYear, first, lastYear, last) => {
    const selector = Selector.valueOf(name);
    const eras = Nengo.list(selector);
    expect([eras.length, short(eras[0]), short(eras[count - 1])]).toEqual([count, first, last]);
    expect(short(Nengo.ofRelatedGregorianYear(firstYear, selector))).toBe(first);
    expect(short(Nengo.ofRelatedGregorianYear(lastYear ?? 9999, selector))).toBe(last);
    // An open end gives Infinity here, which must be rejected even though 9999 is accepted.
    for (const year of [firstYear - 1, firstYear + 0.5, Number.NaN, (lastYear ?? Number.POSITIVE_INFINITY) + 1]) {
      expect(() => Nengo.ofRelatedGregorianYear(year, selector)).toThrow(
        new IllegalArgumentException(`Could not find nengo for year=${year}, selector=${name}.`),
      );
    }
  });

  test('a year in which two eras begin gives the later one', () => {
    expect(short(Nengo.ofRelatedGregorianYear(749))).toBe('Tenpyō-shōhō 749');
  });

  test('returned arrays are copies', () => {
    // Setting the length to 0 empties the returned array; if it were shared, the later calls would
    // come back empty.
    Nengo.list().length = 0;
    Nengo.parseRomaji('Heisei').length = 0;
    expect([Nengo.list().length, Nengo.parseRomaji('Heisei').length]).toEqual([227, 1]);
  });

  // Case is ignored, a circumflex counts as a macron and a space as a hyphen, but a missing length
  // mark finds nothing. The longest reading at the start of the text wins and the rest is ignored,
  // so "Tenpyō-kan" falls back to Tenpyō. "constructor" makes sure that names inherited by plain
  // objects are not taken for eras.
  test.each([
    ['shôwa', ['Jōwa 834', 'Shōwa 1312', 'Shōwa 1926']],
    ['Showa', []],
    ['tenpyô kanpô', ['Tenpyō-kanpō 749']],
    ['Tenpyō-kanpōxyz', ['Tenpyō-kanpō 749']],
    ['Tenpyō-kan', ['Tenpyō 729']],
    ['KENMU', ['Kenmu 1334']],
    ['bunna', ['Bunna 1352']],
    ["ten'an", ['Tennan 857']],
    ['ÔEI', ['Ōei 1394']],
    ['constructor', []],
    ['', []],
  ])('parseRomaji(%j)', (text, eras) => {
    expect(Nengo.parseRomaji(text).map(short)).toEqual(eras);
  });

  test('parseRomaji finds every era by each of its readings', () => {
    for (const { romaji, kanji } of NengoData.nengoData) {
      // Two records share the kanji of Kenmu, and both lead to the southern era here.
      for (const reading of romaji) expect(Nengo.parseRomaji(reading)).toContain(Nengo.ofKanji(kanji));
    }
  });

  test('hepburn reads 32 code units from the offset and preserves the length', () => {
    // Only the first letter from the offset is upper case: one "Ū" and 31 "ū" make the 32 units.
    expect(Nengo.hepburn(`12û${'Û'.repeat(40)}`, 2)).toBe(`Ū${'ū'.repeat(31)}`);
    // The usual case conversion would turn "ß" into "SS" and "İ" into two code units, so such
    // letters need care to keep offsets into the text valid.
    expect(Nengo.hepburn('ßİ', 0)).toBe('ßi');
  });

  test('by kanji and by index', () => {
    expect(`${Nengo.ofKanji('建武')}`).toBe('Kenmu 建武 1334-1336 (S)');
    expect(() => Nengo.ofKanji('constructor')).toThrow('Could not find any nengo for Japanese kanji: constructor');
    expect(Nengo.ofIndexOfficial(226)).toBe(Nengo.NEWEST);
    for (const index of [-1, 227, 0.5]) expect(() => Nengo.ofIndexOfficial(index)).toThrow(IndexOutOfBoundsException);
  });
});

describe('an era', () => {
  test('the northern line branches off the official one and rejoins it', () => {
    const oei = Nengo.ofKanji('応永');
    // The links are not symmetric: Meitoku, the last northern era, leads to Ōei, but Ōei leads
    // back to the southern Genchū.
    expect(short(northern(1332).findPrevious())).toBe('Genkō 1331');
    expect(northern(1390).findNext()).toBe(oei);
    expect(short(oei.findPrevious())).toBe('Genchū 1384');
    expect([Nengo.ofIndexOfficial(0).findPrevious(), Nengo.HEISEI.findNext()]).toEqual([null, null]);
  });

  test('numbers count from Shōwa', () => {
    const eras = [Nengo.HEISEI, Nengo.SHOWA, Nengo.TAISHO, Nengo.MEIJI, Nengo.ofIndexOfficial(0)];
    // For the official eras shown the number is the index minus 224, so Heisei at 226 gives 2. The
    // 18 northern eras run from -81 to -64, inside the official span.
    expect([...eras, northern(1332), northern(1390)].map((era) => era.getValue())).toEqual([
      2, 1, 0, -1, -224, -81, -64,
    ]);
  });

  test('names', () => {
    const names = (era: Nengo) => ['ja', 'zh', 'ko', 'ru', 'en', null, ''].map((code) => era.getDisplayName(code));
    expect(names(Nengo.ofKanji('応永'))).toEqual(['応永', '應永', '오에이', 'Период Оэй', 'Ōei', 'Ōei', 'Ōei']);
    expect(names(Nengo.MEIJI)).toEqual(['', '', '', 'Период Мэйдзи', '', '', 'Meiji']);
    expect([Nengo.MEIJI.enumName(), Nengo.HEISEI.enumName()]).toEqual(['Meiji (1868-1912)', 'Heisei (since 1989)']);
    // The northern Kenmu lasts until 1338, the southern one of the same name only until 1336.
    expect([`${northern(1334)}`, `${Nengo.HEISEI}`]).toEqual(['Kenmu 建武 1334-1338 (N)', 'Heisei 平成 since 1989']);
  });

  test('the element orders by first day, then the southern court first', () => {
    const element = Nengo.Element.SINGLETON;
    const order = (a: Nengo, b: Nengo) => element.compare(new Parsed([element, a]), new Parsed([element, b]));
    const kenmu = Nengo.ofKanji('建武');
    // Both Kenmu eras start on the same day, so only the court separates them; Shōkei starts in
    // 1332 and so comes before either.
    expect([order(kenmu, northern(1334)), order(kenmu, northern(1332)), order(kenmu, kenmu)]).toEqual([-1, 1, 0]);
  });
});
