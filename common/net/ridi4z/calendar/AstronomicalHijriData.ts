/*
 * Converts between Hijri dates and UTC day numbers by looking up month starts instead of
 * calculating them. The constructor picks a table by variant, and `unpack` later turns its month
 * lengths into a list of first days plus one closing entry. Both directions go through a running
 * month index: `toDate` searches the list for a day, while `toUtcDays` and the length methods
 * compute the index from year and month.
 */
import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { HijriAdjustment } from './HijriAdjustment.ts';
import { HijriCalendar } from './HijriCalendar.ts';
import { HIJRI_TABLES, type HijriTable } from './internal/data/hijriTables.ts';
import { HijriSystem } from './internal/hijri/HijriSystem.ts';
import { UMALQURA } from './internal/hijri/hijriVariants.ts';
import { lastIndexAtMost } from './internal/lastIndexAtMost.ts';

/**
 * The calendar system of an Islamic variant whose month lengths come from a table: Umm al-Qura, Diyanet or ICU4J.
 * Most of the Diyanet table is computed, not official, so its months can begin a day off (see `hijriTables.ts`).
 */
export class AstronomicalHijriData extends HijriSystem {
  static readonly typeName = 'net.ridi4z.calendar.AstronomicalHijriData';
  private static readonly umalqura = once(() => new AstronomicalHijriData(UMALQURA));

  readonly version: string;
  private readonly monthCount: number;
  /** The first day of each month, with the adjustment applied, and then the day after the last month. */
  private readonly monthStarts: () => readonly number[];

  /** The name may have a day adjustment: "islamic-umalqura:+1". */
  constructor(variant: string) {
    const { baseVariant, value: adjustment } = HijriAdjustment.from(variant);
    const table = HIJRI_TABLES.find((candidate) => candidate.variant === baseVariant);
    if (!table) throw new GeneralException(`Wrong file format: data/${baseVariant.replaceAll('-', '_')}.data`);
    // The year count is rounded up, so the last year may be incomplete: 30 months give 3 years,
    // the third with only 6 months. `hasMonth` and `daysInYear` deal with that case.
    super(variant, table.minYear, table.minYear + Math.ceil(table.monthCount / 12) - 1);
    this.version = table.version;
    this.monthCount = table.monthCount;
    this.monthStarts = once(() => unpack(table, adjustment));
  }

  static get UMALQURA(): AstronomicalHijriData {
    return AstronomicalHijriData.umalqura();
  }

  create(year: number, month: number, day: number): HijriCalendar {
    return HijriCalendar.of(this.variant, year, month, day);
  }

  toDate(utcDays: number): HijriCalendar {
    const index = lastIndexAtMost(this.monthStarts(), utcDays);
    // The index is negative for a day before the first month. It equals `monthCount` from the
    // closing entry on, which marks the end and is not a month.
    if (index < 0 || index >= this.monthCount) throw new IllegalArgumentException(`Out of range: ${utcDays}`);
    // Index 14, for example, is month 3 of the year after `minYear`, and the first day of a month
    // gives day 1.
    return this.create(this.minYear + Math.floor(index / 12), (index % 12) + 1, utcDays - this.startOf(index) + 1);
  }

  /** A day past the end of its month overflows into the next month. */
  toUtcDays(date: HijriCalendar): number {
    // The same year, month and day can fall on another day under a different table or adjustment,
    // so a date of another variant must not be looked up here.
    if (date.getVariant() !== this.variant) {
      throw new IllegalArgumentException(
        `Given date does not belong to this calendar system: ${date} (calendar variants are different).`,
      );
    }
    const index = this.indexOf(date.year, date.month.value);
    if (index < 0 || index >= this.monthCount) throw new IllegalArgumentException(`Out of supported range: ${date}`);
    return this.startOf(index) + date.dayOfMonth - 1;
  }

  getMinimumSinceUTC(): number {
    return this.startOf(0);
  }

  getMaximumSinceUTC(): number {
    return this.startOf(this.monthCount) - 1;
  }

  protected override hasMonth(year: number, month: number): boolean {
    // Without the check on 12, month 13 would pass as month 1 of the next year.
    return month <= 12 && this.indexOf(year, month) < this.monthCount;
  }

  protected daysInMonth(year: number, month: number): number {
    const index = this.indexOf(year, month);
    return this.startOf(index + 1) - this.startOf(index);
  }

  protected daysInYear(year: number): number {
    // Month 12 must exist because the length is read from the entry 12 places after month 1. For a
    // complete last year that is the closing entry.
    if (!this.hasMonth(year, 12)) {
      throw new IllegalArgumentException(`Year range is not fully covered by underlying data: ${year}`);
    }
    const index = this.indexOf(year, 1);
    return this.startOf(index + 12) - this.startOf(index);
  }

  private indexOf(year: number, month: number): number {
    return (year - this.minYear) * 12 + month - 1;
  }

  private startOf(index: number): number {
    return this.monthStarts()[index] as number;
  }
}

function unpack({ firstDay, monthCount, longMonths }: HijriTable, adjustment: number): number[] {
  const digits = longMonths.replace(/\s/g, '');
  // A positive adjustment makes each month begin earlier, so with +1 a given day gets a day of
  // month one higher than without it, unless a new month begins.
  let day = firstDay - adjustment;
  const starts = [day];
  for (let index = 0; index < monthCount; index++) {
    // Each hex digit holds four months, the earliest in the highest bit, and a set bit means 30
    // days. The digit A (binary 1010) stands for 30, 29, 30 and 29 days.
    const fourMonths = Number.parseInt(digits.charAt(index >> 2), 16);
    day += fourMonths & (8 >> (index & 3)) ? 30 : 29;
    starts.push(day);
  }
  return starts;
}
