import type { AttributeQuery } from '../../../engine/AttributeQuery.ts';
import type { ChronoDisplay } from '../../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../../engine/ChronoElement.ts';
import type { ChronoEntity } from '../../../engine/ChronoEntity.ts';
import { ElementEnumeration } from '../../../engine/ElementEnumeration.ts';
import { INTEGER, type ValueType } from '../../../engine/ValueType.ts';
import { HebrewMonth } from '../../HebrewMonth.ts';
import { StdEnumDateElement } from '../../service/StdEnumDateElement.ts';
import { isLeapYear } from './hebrewYears.ts';

/** Holds a parsed month number until the year is known, since the month that it means depends on the year. */
class ParsedMonthElement extends ElementEnumeration<number> {
  static readonly typeName = 'net.ridi4z.calendar.HebrewCalendar.ParsedMonthElement';
  static readonly INSTANCE = new ParsedMonthElement('INSTANCE', 0);

  getType(): ValueType<number> {
    return INTEGER;
  }

  getDefaultMinimum(): number {
    return 1;
  }

  getDefaultMaximum(): number {
    return 13;
  }

  override isDateElement(): boolean {
    return true;
  }
}

/** The Hebrew `MONTH_OF_YEAR`. The number of a month depends on the year and on the `HebrewMonth.order()` attribute. */
export class HebrewMonthElement extends StdEnumDateElement<HebrewMonth> {
  constructor(
    chronoType: ValueType<unknown>,
    private readonly yearElement: ChronoElement<number>,
  ) {
    super('MONTH_OF_YEAR', chronoType, HebrewMonth, 'M');
  }

  /** Without a date, months are numbered as in a leap year. */
  override printToInt(month: HebrewMonth, context: ChronoDisplay | null, attributes: AttributeQuery): number {
    const order = attributes.get(HebrewMonth.order(), HebrewMonth.Order.CIVIL);
    if (order === HebrewMonth.Order.ENUM) return month.value;
    const leapYear = context === null || isLeapYear(context.get(this.yearElement));
    return order === HebrewMonth.Order.CIVIL ? month.getCivilValue(leapYear) : month.getBiblicalValue(leapYear);
  }

  override parseFromInt(entity: ChronoEntity<unknown>, value: number): boolean {
    if (!Number.isInteger(value) || value < 1 || value > 13) return false;
    entity.with(ParsedMonthElement.INSTANCE, value);
    return true;
  }

  /** The month whose number `parseFromInt` has stored, or null if it has stored none. */
  parsedMonth(entity: ChronoEntity<unknown>, year: number, attributes: AttributeQuery): HebrewMonth | null {
    if (!entity.contains(ParsedMonthElement.INSTANCE)) return null;
    const number = entity.get(ParsedMonthElement.INSTANCE);
    const order = attributes.get(HebrewMonth.order(), HebrewMonth.Order.CIVIL);
    if (order === HebrewMonth.Order.ENUM) return HebrewMonth.valueOf(number);
    if (order === HebrewMonth.Order.CIVIL) return HebrewMonth.valueOfCivil(number, isLeapYear(year));
    return HebrewMonth.valueOfBiblical(number, isLeapYear(year));
  }
}
