import { MISSING } from '../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import type { ChronoEntity } from '../../engine/ChronoEntity.ts';
import { ValidationElement } from '../../engine/ValidationElement.ts';
import type { EraYearMonthDaySystem } from '../EraYearMonthDaySystem.ts';
import type { NumberedMonth } from './yearMonthRules.ts';

interface ParsedElements {
  readonly YEAR_OF_ERA: ChronoElement<number>;
  readonly MONTH_OF_YEAR: ChronoElement<NumberedMonth>;
  readonly DAY_OF_MONTH: ChronoElement<number>;
  readonly DAY_OF_YEAR: ChronoElement<number>;
}

interface Messages {
  readonly missingYear: string;
  readonly invalidDate: string;
}

export interface ParsedSystem<T>
  extends Pick<EraYearMonthDaySystem<T>, 'era' | 'isValid' | 'getLengthOfMonth' | 'create'> {
  /** The number of the month with which the year begins. The default is 1. */
  firstMonthOf?(year: number): number;
  /**
   * If set, a day of the year is resolved over this many months, even in a year for which `getLengthOfMonth` throws.
   */
  readonly fixedMonthCount?: number;
}

/** The highest month number in any calendar. */
const MAX_MONTH = 13;

/**
 * Builds a date from a parsed year with either month and day or the day of the year. For invalid values, it stores an
 * error message on the entity. `monthIn` is for a calendar whose month numbers depend on the year.
 */
export function parsedDate<T>(
  entity: ChronoEntity<unknown>,
  elements: ParsedElements,
  system: ParsedSystem<T>,
  { missingYear, invalidDate }: Messages,
  monthIn?: (year: number) => NumberedMonth | null,
): T | null {
  const { era, fixedMonthCount } = system;
  const year = entity.getInt(elements.YEAR_OF_ERA);
  if (year === MISSING) return ValidationElement.flag(entity, missingYear);
  const dateOf = (month: number, day: number) =>
    system.isValid(era, year, month, day)
      ? system.create(year, month, day)
      : ValidationElement.flag(entity, invalidDate);

  const { MONTH_OF_YEAR } = elements;
  const parsedMonth = monthIn?.(year) ?? (entity.contains(MONTH_OF_YEAR) ? entity.get(MONTH_OF_YEAR) : null);
  let day = entity.getInt(parsedMonth ? elements.DAY_OF_MONTH : elements.DAY_OF_YEAR);
  if (day === MISSING) return null;
  if (parsedMonth) return dateOf(parsedMonth.value, day);

  const firstMonth = system.firstMonthOf?.(year) ?? 1;
  for (let passed = 0; passed < (fixedMonthCount ?? MAX_MONTH); passed++) {
    const month = ((firstMonth - 1 + passed) % MAX_MONTH) + 1;
    if (!fixedMonthCount && !system.isValid(era, year, month, 1)) continue;
    const length = system.getLengthOfMonth(era, year, month);
    if (day <= length) return dateOf(month, day);
    day -= length;
  }
  return ValidationElement.flag(entity, invalidDate);
}
