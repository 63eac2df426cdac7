import { once } from '#core/once.ts';
import { utcDayOf } from '../base/utcDays.ts';
import { JAPANESE_ERAS } from './internal/data/japaneseEras.ts';
import { NengoEntry } from './NengoEntry.ts';

/** The table of Japanese eras. It ends with Heisei, so every day from 1989-01-08 on belongs to that era. */
export class NengoData {
  private constructor() {}

  /** The eras up to the last of the southern court, then those of the northern court, then the rest. */
  static get nengoData(): readonly NengoEntry[] {
    return entries();
  }
}

const entries = once(() => Object.freeze(JAPANESE_ERAS.trim().split('\n').map(readEntry)));

function readEntry(line: string): NengoEntry {
  const [firstYear, firstDay, court, kanji, chinese, korean, russian, ...romaji] = line.split(' ');
  const [year, month, day] = firstDay.split('-').map(Number);
  const start = utcDayOf(year, month, day);
  return new NengoEntry(Number(firstYear), start, kanji, chinese, korean, russian, Number(court), romaji);
}
