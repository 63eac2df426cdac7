import { IllegalArgumentException, IllegalStateException, IndexOutOfBoundsException } from '#core/errors.ts';
import { longHash } from '#core/hash.ts';
import { once } from '#core/once.ts';
import { isWithin } from '../base/longs.ts';
import { NengoData } from '../custom/NengoData.ts';
import type { NengoEntry } from '../custom/NengoEntry.ts';
import { BasicElement } from '../engine/BasicElement.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import type { ChronoDisplay } from '../engine/ChronoDisplay.ts';
import { ConditionEnumeration } from '../engine/ConditionEnumeration.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { Attributes } from '../format/Attributes.ts';
import type { PredefinedKey } from '../format/PredefinedKey.ts';
import type { TextWidth } from '../format/TextWidth.ts';
import { PlainDate } from '../PlainDate.ts';
import { hepburn } from './internal/japanese/hepburn.ts';
import { RomajiNode, RomajiTree } from './internal/japanese/RomajiTree.ts';
import { lastIndexAtMost } from './internal/lastIndexAtMost.ts';

const COURT_SOUTHERN = -1;
const COURT_STANDARD = 0;
const COURT_NORTHERN = 1;

/** Positions in the official list. */
const MEIJI_INDEX = 223;
const SHOWA_INDEX = 225;

/** Picks the eras of a court or of a historical period. */
class Selector extends ConditionEnumeration<Nengo> {
  static readonly typeName = 'net.ridi4z.calendar.Nengo.Selector';
  static readonly OFFICIAL = new Selector('OFFICIAL', 0, (era) => era.court !== COURT_NORTHERN);
  static readonly MODERN = new Selector('MODERN', 1, (era) => era.isModern);
  static readonly EDO_PERIOD = new Selector('EDO_PERIOD', 2, period(1603, 1868));
  static readonly AZUCHI_MOMOYAMA_PERIOD = new Selector('AZUCHI_MOMOYAMA_PERIOD', 3, period(1573, 1603));
  static readonly MUROMACHI_PERIOD = new Selector('MUROMACHI_PERIOD', 4, period(1336, 1573));
  static readonly NORTHERN_COURT = new Selector('NORTHERN_COURT', 5, (era) => era.court === COURT_NORTHERN);
  static readonly SOUTHERN_COURT = new Selector('SOUTHERN_COURT', 6, (era) => era.court === COURT_SOUTHERN);
  static readonly KAMAKURA_PERIOD = new Selector('KAMAKURA_PERIOD', 7, period(1185, 1332));
  static readonly HEIAN_PERIOD = new Selector('HEIAN_PERIOD', 8, period(794, 1185));
  static readonly NARA_PERIOD = new Selector('NARA_PERIOD', 9, period(710, 794));
  static readonly ASUKA_PERIOD = new Selector('ASUKA_PERIOD', 10, period(538, 710));

  private constructor(
    name: string,
    ordinal: number,
    private readonly condition: (era: Nengo) => boolean,
  ) {
    super(name, ordinal);
  }

  test(era: Nengo): boolean {
    return this.condition(era);
  }
}

/** Matches the official eras that begin in or after the year `from` and before the year `until`. */
function period(from: number, until: number): (era: Nengo) => boolean {
  return ({ court, firstRelatedGregorianYear: year }) => court !== COURT_NORTHERN && year >= from && year < until;
}

/** The era of a Japanese date. */
class Element extends BasicElement<Nengo> {
  private static readonly instance = once(() => new Element('ERA', Nengo, Nengo.ofIndexOfficial(0), Nengo.NEWEST, 'G'));

  static get SINGLETON(): Element {
    return Element.instance();
  }

  override isDateElement(): boolean {
    return true;
  }

  /** Orders by first day; of two eras that begin together, the northern one comes last. */
  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    const [a, b] = [first.get(this), second.get(this)];
    return (
      Math.sign(a.startAsDaysSinceEpochUTC - b.startAsDaysSinceEpochUTC) ||
      Number(a.court === COURT_NORTHERN) - Number(b.court === COURT_NORTHERN)
    );
  }
}

/**
 * A Japanese era, from Taihō (701) to Heisei (1989). From 1332 to 1393 two courts proclaimed eras: those of the
 * southern court belong to the official line, and those of the northern court form a line of their own.
 */
export class Nengo implements CalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.Nengo';
  static readonly COURT_SOUTHERN = COURT_SOUTHERN;
  static readonly COURT_STANDARD = COURT_STANDARD;
  static readonly COURT_NORTHERN = COURT_NORTHERN;
  static readonly Selector = Selector;
  static readonly Element = Element;
  static readonly TST = RomajiTree;
  static readonly Node = RomajiNode;
  static readonly hepburn = hepburn;

  private static readonly lines = once(() => {
    const official: Nengo[] = [];
    const northern: Nengo[] = [];
    const all = NengoData.nengoData.map((entry) => {
      const line = entry.court === COURT_NORTHERN ? northern : official;
      const era = new Nengo(entry, line.length);
      line.push(era);
      return era;
    });
    // The northern line branches off the official one before Kenmu and rejoins it at Ōei.
    const kenmu = official.findIndex((era) => era.court === COURT_SOUTHERN);
    const oei = official.findLastIndex((era) => era.court === COURT_SOUTHERN) + 1;
    return { all, official, northern, beforeNorthern: official[kenmu - 1], afterNorthern: official[oei] };
  });

  /**
   * Indexed by selector ordinal: its eras, their first years, and the last year that `ofRelatedGregorianYear` accepts.
   */
  private static readonly selections = once(() =>
    Selector.values().map((selector) => {
      const eras = Nengo.lines().all.filter((era) => selector.test(era));
      const nextYear = eras[eras.length - 1].findNext()?.firstRelatedGregorianYear ?? Number.POSITIVE_INFINITY;
      const lastYear = selector === Selector.SOUTHERN_COURT ? nextYear - 1 : nextYear;
      return { eras, firstYears: eras.map((era) => era.firstRelatedGregorianYear), lastYear };
    }),
  );

  private static readonly names = once(() => {
    const byKanji = new Map<string, Nengo>();
    const byRomaji = new RomajiTree();
    const chineseNames = new Set<string>();
    for (const era of Nengo.lines().all) {
      const { relgregyear, kanji, chinese, romaji, court } = era.entry;
      // Both courts used Kenmu. A lookup by name returns the southern one.
      if (court === COURT_NORTHERN && relgregyear === 1334) continue;
      if (chineseNames.has(chinese)) throw new IllegalStateException(`${relgregyear} ${chinese}`);
      chineseNames.add(chinese);
      byKanji.set(kanji, era);
      for (const reading of romaji) byRomaji.insert(reading, era);
    }
    return { byKanji, byRomaji };
  });

  private static readonly selectorKey = once(() => Attributes.createKey('NENGO_SELECTOR', Selector));

  /** The Gregorian year in which the era's first lunisolar year begins. The era itself may begin in the next one. */
  readonly firstRelatedGregorianYear: number;
  readonly startAsDaysSinceEpochUTC: number;
  readonly court: number;
  private readonly romaji: string;

  private constructor(
    private readonly entry: NengoEntry,
    /** The position in the official list or, for an era of the northern court, in the northern list. */
    readonly indexOfficial: number,
  ) {
    if (!entry.kanji) throw new IllegalArgumentException('Missing kanji.');
    if (!entry.romaji[0]) throw new IllegalArgumentException('Missing latin transcription.');
    if (Math.abs(entry.court) > 1) throw new IllegalArgumentException(`Undefined court byte: ${entry.court}`);
    this.firstRelatedGregorianYear = entry.relgregyear;
    this.startAsDaysSinceEpochUTC = entry.start;
    this.court = entry.court;
    this.romaji = entry.romaji[0];
  }

  static get MEIJI(): Nengo {
    return Nengo.ofIndexOfficial(MEIJI_INDEX);
  }
  static get TAISHO(): Nengo {
    return Nengo.ofIndexOfficial(MEIJI_INDEX + 1);
  }
  static get SHOWA(): Nengo {
    return Nengo.ofIndexOfficial(SHOWA_INDEX);
  }
  static get HEISEI(): Nengo {
    return Nengo.ofIndexOfficial(SHOWA_INDEX + 1);
  }
  /** The last era of the table. */
  static get NEWEST(): Nengo {
    return Nengo.ofIndexOfficial(Nengo.lines().official.length - 1);
  }
  /** The format attribute under which callers can pass a selector. */
  static get SELECTOR(): PredefinedKey<Selector> {
    return Nengo.selectorKey();
  }

  /** The last of the selector's eras that begins in or before the year. */
  static ofRelatedGregorianYear(year: number, selector: Selector = Selector.OFFICIAL): Nengo {
    const { eras, firstYears, lastYear } = Nengo.selections()[selector.ordinal];
    if (isWithin(year, firstYears[0], lastYear)) return eras[lastIndexAtMost(firstYears, year)];
    throw new IllegalArgumentException(`Could not find nengo for year=${year}, selector=${selector}.`);
  }

  static ofKanji(kanji: string): Nengo {
    const era = Nengo.names().byKanji.get(kanji);
    if (!era) throw new IllegalArgumentException(`Could not find any nengo for Japanese kanji: ${kanji}`);
    return era;
  }

  static ofIndexOfficial(index: number): Nengo {
    const era = Nengo.lines().official[index];
    if (!era) throw new IndexOutOfBoundsException(`No official era at index: ${index}`);
    return era;
  }

  /** Finds the longest romaji name that is a prefix of the string, ignoring case. Returns its eras, oldest first. */
  static parseRomaji(romaji: string): Nengo[] {
    const { byRomaji } = Nengo.names();
    return byRomaji.find(byRomaji.longestPrefixOf(hepburn(romaji, 0), 0));
  }

  static list(selector: Selector = Selector.OFFICIAL): Nengo[] {
    return [...Nengo.selections()[selector.ordinal].eras];
  }

  /** Whether this is Meiji or a later era. */
  get isModern(): boolean {
    return this.indexOfficial >= MEIJI_INDEX;
  }

  matches(selector: Selector): boolean {
    return selector.test(this);
  }

  getStart(): PlainDate {
    return PlainDate.of(this.startAsDaysSinceEpochUTC, EpochDays.UTC);
  }

  /**
   * The name in "ja", "zh", "ko" or "ru", otherwise the romaji. Modern eras return an empty string unless the language
   * is "ru" or "".
   */
  getDisplayName(language: string | null, _width?: TextWidth): string {
    if (language === 'ru') return `Период ${this.entry.russian}`;
    if (this.isModern && language !== '') return '';
    if (language === 'ja') return this.entry.kanji;
    if (language === 'zh') return this.entry.chinese;
    return language === 'ko' ? this.entry.korean : this.romaji;
  }

  /** The next era of the same line. The last northern era is followed by Ōei, in the official line. */
  findNext(): Nengo | null {
    const { official, northern, afterNorthern } = Nengo.lines();
    const index = this.indexOfficial + 1;
    return this.court === COURT_NORTHERN ? (northern[index] ?? afterNorthern) : (official[index] ?? null);
  }

  findPrevious(): Nengo | null {
    const { official, northern, beforeNorthern } = Nengo.lines();
    const index = this.indexOfficial - 1;
    return this.court === COURT_NORTHERN ? (northern[index] ?? beforeNorthern) : (official[index] ?? null);
  }

  /**
   * The era's number, where Shōwa is 1. Northern eras count back from Ōei, so they share numbers with official eras.
   */
  getValue(): number {
    const { northern, afterNorthern } = Nengo.lines();
    const offset = this.court === COURT_NORTHERN ? afterNorthern.indexOfficial - northern.length : 0;
    return this.indexOfficial + offset - SHOWA_INDEX + 1;
  }

  /** "Taihō (701-704)" */
  enumName(): string {
    return `${this.romaji} (${this.yearsText()})`;
  }

  /** Each record of the table has exactly one era object. */
  equals(other: unknown): boolean {
    return this === other;
  }

  hashCode(): number {
    return longHash(this.startAsDaysSinceEpochUTC);
  }

  /** "Meiji 明治 1868-1912", "Kenmu 建武 1334-1338 (N)" */
  toString(): string {
    const court = this.court === COURT_STANDARD ? '' : this.court === COURT_NORTHERN ? ' (N)' : ' (S)';
    return `${this.romaji} ${this.entry.kanji} ${this.yearsText()}${court}`;
  }

  private yearsText(): string {
    const next = this.findNext();
    const first = this.firstRelatedGregorianYear;
    return next ? `${first}-${next.firstRelatedGregorianYear}` : `since ${first}`;
  }
}
