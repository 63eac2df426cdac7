import { MISSING } from '../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import type { ChronoEntity } from '../../engine/ChronoEntity.ts';
import { ValidationElement } from '../../engine/ValidationElement.ts';

/** What a calendar tells for building its dates from parsed values. */
interface ParsedDates<T> {
  readonly elements: {
    readonly YEAR_OF_ERA: ChronoElement<number>;
    readonly MONTH_OF_YEAR: ChronoElement<{ readonly value: number }>;
    readonly DAY_OF_MONTH: ChronoElement<number>;
    readonly DAY_OF_YEAR: ChronoElement<number>;
  };
  readonly missingYear: string;
  readonly invalidDate: string;
  isValid(year: number, month: number, day: number): boolean;
  of(year: number, month: number, day: number): T;
}

/** A year with a month and its day, or with a day of the year. What is wrong leaves a message on the parsed values. */
export function parsedDate<T extends ChronoEntity<T>>(
  entity: ChronoEntity<unknown>,
  { elements, missingYear, invalidDate, isValid, of }: ParsedDates<T>,
): T | null {
  const year = entity.getInt(elements.YEAR_OF_ERA);
  if (year === MISSING) return ValidationElement.flag(entity, missingYear);
  const hasMonth = entity.contains(elements.MONTH_OF_YEAR);
  const day = entity.getInt(hasMonth ? elements.DAY_OF_MONTH : elements.DAY_OF_YEAR);
  if (day === MISSING) return null;
  if (hasMonth) {
    const month = entity.get(elements.MONTH_OF_YEAR).value;
    return isValid(year, month, day) ? of(year, month, day) : ValidationElement.flag(entity, invalidDate);
  }
  const newYear = isValid(year, 1, 1) ? of(year, 1, 1) : null;
  if (newYear?.isValid(elements.DAY_OF_YEAR, day)) return newYear.with(elements.DAY_OF_YEAR, day);
  return ValidationElement.flag(entity, invalidDate);
}
