import type { CalendarSystem } from './CalendarSystem.ts';
import { NO_SYMBOL } from './ChronoElement.ts';
import { ElementEnumeration } from './ElementEnumeration.ts';
import { type ElementRule, elementRule, given } from './ElementRule.ts';
import { LONG, type ValueType } from './ValueType.ts';

/** The day numbers of the first and last `PlainDate`, as days since 1972-01-01. */
const FIRST_DAY = -365_243_219_892;
const LAST_DAY = 365_241_779_741;

/** Elements that express a date as a count of days, each with its own day 0. For `UTC`, day 0 is 1972-01-01. */
export class EpochDays extends ElementEnumeration<number> {
  static readonly typeName = 'net.ridi4z.engine.EpochDays';
  static readonly UTC = new EpochDays('UTC', 0, 0);
  /** Day 0 is 1970-01-01. */
  static readonly UNIX = new EpochDays('UNIX', 1, -730);
  /** Day 0 is 1858-11-17. */
  static readonly MODIFIED_JULIAN_DATE = new EpochDays('MODIFIED_JULIAN_DATE', 2, -41_317);
  /** Day 0 is 1899-12-31. */
  static readonly EXCEL = new EpochDays('EXCEL', 3, -26_298);
  /** Day 0 is 1600-12-31. */
  static readonly ANSI = new EpochDays('ANSI', 4, -135_505);
  /** Day 1 is 0001-01-01. */
  static readonly RATA_DIE = new EpochDays('RATA_DIE', 5, -719_893);
  /** The Julian date at noon of the day. */
  static readonly JULIAN_DAY_NUMBER = new EpochDays('JULIAN_DAY_NUMBER', 6, -2_441_318);
  /** Day 0 is 1582-10-14. */
  static readonly LILIAN_DAY_NUMBER = new EpochDays('LILIAN_DAY_NUMBER', 7, -142_158);

  private constructor(
    name: string,
    ordinal: number,
    /** Day 0 of this count, as days since 1972-01-01. */
    private readonly offset: number,
  ) {
    super(name, ordinal);
  }

  /** Converts a day count from `epoch` to this epoch. */
  transform(amount: number, epoch: EpochDays): number {
    return amount + (epoch.offset - this.offset);
  }

  /** Creates the rule of this element for the dates of a calendar system. */
  derive<D>(system: CalendarSystem<D>): ElementRule<D, number> {
    return elementRule({
      getValue: (date) => system.toUtcDays(date) - this.offset,
      getMinimum: () => system.getMinimumSinceUTC() - this.offset,
      getMaximum: () => system.getMaximumSinceUTC() - this.offset,
      withValue: (_date, value) => system.toDate(given(value, 'Missing epoch day value.') + this.offset),
    });
  }

  getType(): ValueType<number> {
    return LONG as ValueType<number>;
  }

  override getSymbol(): string {
    return this === EpochDays.MODIFIED_JULIAN_DATE ? 'g' : NO_SYMBOL;
  }

  getDefaultMinimum(): number {
    return FIRST_DAY - this.offset;
  }

  getDefaultMaximum(): number {
    return LAST_DAY - this.offset;
  }

  override isDateElement(): boolean {
    return true;
  }
}
