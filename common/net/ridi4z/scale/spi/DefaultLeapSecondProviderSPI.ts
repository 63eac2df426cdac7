/*
 * Parses the leap second text once, in the constructor, into a map from day to shift and an expiry
 * date, which the getters then hand out. The map keeps the order of the rows, and `LeapSeconds`
 * depends on it because it sums the shifts in that order. A duplicate day or an unknown sign makes
 * construction fail.
 */
import { IllegalStateException } from '#core/errors.ts';
import { PlainDate } from '../../PlainDate.ts';
import type { LeapSecondProvider } from './LeapSecondProvider.ts';
import { DATA_TO_LEAPSECONDS } from './leapSecondData.ts';

const EXPIRES = '@expires=';
const SHIFTS = new Map([
  ['+', 1],
  ['-', -1],
]);

/** Provides the leap second table that is built into the library. */
export class DefaultLeapSecondProviderSPI implements LeapSecondProvider {
  private readonly table = new Map<PlainDate, number>();
  /**
   * Stays at this minimum if the data has no expiry line.
   */
  private expires = PlainDate.MIN;

  constructor(data = DATA_TO_LEAPSECONDS) {
    for (const line of data.split(/[\r\n]+/)) {
      if (line.startsWith(EXPIRES)) this.expires = parseDate(line.slice(EXPIRES.length));
      else if (line !== '' && !line.startsWith('#')) this.addRow(line);
    }
  }

  getLeapSecondTable(): ReadonlyMap<PlainDate, number> {
    return this.table;
  }

  supportsNegativeLS(): boolean {
    return true;
  }

  getDateOfEvent(year: number, month: number, dayOfMonth: number): PlainDate {
    return PlainDate.of(year, month, dayOfMonth);
  }

  getDateOfExpiration(): PlainDate {
    return this.expires;
  }

  toString(): string {
    return 'leapseconds.data';
  }

  private addRow(row: string): void {
    const comma = row.indexOf(',');
    // For "1972-06-30, +" the trimmed text after the comma is "+", so the shift is 1. Unknown
    // signs give undefined and are rejected below.
    const shift = comma < 0 ? 1 : SHIFTS.get(row.slice(comma + 1).trim());
    if (!shift) throw new IllegalStateException('Missing leap second sign.');
    const date = parseDate(comma < 0 ? row : row.slice(0, comma));
    // A Map compares object keys by identity, so equal dates held in separate objects need
    // `equals`.
    if (Array.from(this.table.keys()).some((known) => known.equals(date))) {
      throw new IllegalStateException('Duplicate leap second event found.');
    }
    this.table.set(date, shift);
  }
}

/** Parses a date such as "2016-12-31". */
function parseDate(text: string): PlainDate {
  const date = text.trim();
  try {
    return PlainDate.of(Number(date.slice(0, 4)), Number(date.slice(5, 7)), Number(date.slice(8, 10)));
  } catch (cause) {
    throw new IllegalStateException(String(cause), { cause });
  }
}
