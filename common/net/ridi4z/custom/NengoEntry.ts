import { hashOf } from '#core/hash.ts';

const FIELDS = ['relgregyear', 'start', 'kanji', 'chinese', 'korean', 'russian', 'court', 'romaji'] as const;

/** One record of the table of Japanese eras. */
export class NengoEntry {
  readonly romaji: readonly string[];

  constructor(
    /** The Gregorian year in which the era's first lunisolar year begins. */
    readonly relgregyear: number,
    /** The first day, in days since 1972-01-01. */
    readonly start: number,
    readonly kanji: string,
    readonly chinese: string,
    readonly korean: string,
    readonly russian: string,
    /** -1 for the southern court, 0 for the single court, 1 for the northern court. */
    readonly court: number,
    /** The Latin name first, then other readings. */
    romaji: readonly string[],
  ) {
    this.romaji = Object.freeze([...romaji]);
  }

  copy(changes: Partial<Pick<NengoEntry, (typeof FIELDS)[number]>> = {}): NengoEntry {
    const { relgregyear, start, kanji, chinese, korean, russian, court, romaji } = { ...this, ...changes };
    return new NengoEntry(relgregyear, start, kanji, chinese, korean, russian, court, romaji);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof NengoEntry && FIELDS.every((name) => JSON.stringify(this[name]) === JSON.stringify(other[name]))
    );
  }

  hashCode(): number {
    const { relgregyear, start, kanji, chinese, korean, russian, court, romaji } = this;
    return hashOf(relgregyear, start, kanji, chinese, korean, russian, court, hashOf(1, ...romaji));
  }

  toString(): string {
    const fields = FIELDS.map((name) => `${name}=${name === 'romaji' ? `[${this.romaji.join(', ')}]` : this[name]}`);
    return `NengoEntry(${fields.join(', ')})`;
  }
}
