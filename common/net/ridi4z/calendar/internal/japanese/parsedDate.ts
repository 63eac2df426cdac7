import { IllegalArgumentException } from '#core/errors.ts';
import type { AttributeQuery } from '../../../engine/AttributeQuery.ts';
import { MISSING } from '../../../engine/ChronoDisplay.ts';
import type { ChronoEntity } from '../../../engine/ChronoEntity.ts';
import { ValidationElement } from '../../../engine/ValidationElement.ts';
import { Leniency } from '../../../format/Leniency.ts';
import { JapaneseCalendar } from '../../JapaneseCalendar.ts';
import { relatedYearOf } from './eras.ts';
import { getLengthOfYear, getMonthAndDay, monthOrder } from './years.ts';

const INVALID_DATE = 'Invalid Japanese date.';

/**
 * Builds a date from an era and its year, with a month and its day or with a day of the year.
 * An invalid month or day of month throws; other errors are stored as a message on the entity.
 */
export function parsedJapaneseDate(
  entity: ChronoEntity<unknown>,
  attributes: AttributeQuery,
  lenient: boolean,
): JapaneseCalendar | null {
  const { ERA, YEAR_OF_ERA, MONTH_OF_YEAR, MONTH_AS_ORDINAL, DAY_OF_MONTH, DAY_OF_YEAR } = JapaneseCalendar;
  if (!entity.contains(ERA)) return ValidationElement.flag(entity, 'Missing Japanese nengo/era.');
  const era = entity.get(ERA);
  const year = entity.getInt(YEAR_OF_ERA);
  if (year === MISSING) return ValidationElement.flag(entity, 'Missing Japanese year.');
  // A year below 1 could be outside the tables. `of` rejects it later, so use year 1 for the lookup.
  const relgregyear = relatedYearOf(era, Math.max(year, 1));
  const leniency = lenient ? Leniency.LAX : attributes.get(Leniency.KEY, Leniency.SMART);

  if (entity.contains(MONTH_OF_YEAR) || entity.contains(MONTH_AS_ORDINAL)) {
    const month = entity.contains(MONTH_OF_YEAR)
      ? entity.get(MONTH_OF_YEAR)
      : monthOrder.monthAt(relgregyear, entity.get(MONTH_AS_ORDINAL));
    const day = entity.getInt(DAY_OF_MONTH);
    if (day === MISSING) return ValidationElement.flag(entity, 'Missing Japanese day of month.');
    return JapaneseCalendar.of(era, year, month, day, leniency);
  }

  if (year < 1) return ValidationElement.flag(entity, INVALID_DATE);
  const dayOfYear = entity.getInt(DAY_OF_YEAR);
  if (dayOfYear === MISSING || dayOfYear > getLengthOfYear(relgregyear)) return null;
  try {
    return JapaneseCalendar.of(era, year, ...getMonthAndDay(relgregyear, dayOfYear), leniency);
  } catch (failure) {
    if (!(failure instanceof IllegalArgumentException)) throw failure;
    return ValidationElement.flag(entity, INVALID_DATE);
  }
}
