import { IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import { utcDayOf } from '../../../base/utcDays.ts';
import type { ChronoElement } from '../../../engine/ChronoElement.ts';
import type { ChronoUnit } from '../../../engine/ChronoUnit.ts';
import { type ElementRule, elementRule, given } from '../../../engine/ElementRule.ts';
import type { ChineseCalendar } from '../../ChineseCalendar.ts';
import { ChineseEra } from '../../ChineseEra.ts';
import { EastAsianME } from '../../EastAsianME.ts';
import { numberRule } from '../numberRule.ts';

/** The last emperor abdicated on this day, six days before the new year. All other eras start with a year. */
const END_OF_QING = utcDayOf(1912, 2, 12);

export function chineseEraRule(child: ChronoElement<number>): ElementRule<ChineseCalendar, ChineseEra> {
  return elementRule<ChineseCalendar, ChineseEra>(
    {
      getValue: chineseEra,
      getMinimum: () => ChineseEra.QING_SHUNZHI_1644_1662,
      getMaximum: () => ChineseEra.YELLOW_EMPEROR,
      isValid: (date, era) => era === chineseEra(date),
      withValue: (date, era) => {
        if (given(era, 'Missing Chinese era.') === chineseEra(date)) return date;
        throw new IllegalArgumentException('Chinese era is read-only.');
      },
    },
    child,
  );
}

export function chineseYearRule(years: ChronoUnit): ElementRule<ChineseCalendar, number> {
  const get = (date: ChineseCalendar) => date.relatedGregorianYear - chineseEra(date).startAsGregorianYear + 1;
  return numberRule<ChineseCalendar>({
    get,
    minimum: (date) => chineseEra(date).minYearOfEra,
    maximum: (date) => chineseEra(date).maxYearOfEra,
    set: (date, year) => date.plus(year - get(date), years),
    child: EastAsianME.SINGLETON_EA,
    message: invalidYearOfEra,
  });
}

function chineseEra(date: ChineseCalendar): ChineseEra {
  if (date.getDaysSinceEpochUTC() >= END_OF_QING) return ChineseEra.YELLOW_EMPEROR;
  const hasStarted = (era: ChineseEra) => era.isQingDynasty && era.startAsGregorianYear <= date.relatedGregorianYear;
  return ChineseEra.values().findLast(hasStarted) ?? ChineseEra.QING_SHUNZHI_1644_1662;
}

/** The rule of the only Korean era, for any type of values. */
export function koreanEraRule<T, E>(dangi: E): ElementRule<T, E> {
  return {
    getValue: () => dangi,
    getMinimum: () => dangi,
    getMaximum: () => dangi,
    isValid: (_, era) => era === dangi,
    withValue: (context, era) => {
      if (era === dangi) return context;
      throw new IllegalArgumentException(`Invalid Korean era: ${era}`);
    },
    ...WITHOUT_CHILD,
  };
}

/** Adding this to a Gregorian year gives the Dangi year. */
const DANGI_OFFSET = 2333;

/** The rule of the Dangi year, for values that have a Gregorian or related Gregorian year within the given bounds. */
export function dangiYearRule<T>(
  [minYear, maxYear]: readonly [number, number],
  yearOf: (context: T) => number,
  plusYears: (context: T, amount: number) => T,
): ElementRule<T, number> {
  const get = (context: T) => yearOf(context) + DANGI_OFFSET;
  const rule = numberRule<T>({
    get,
    minimum: () => minYear + DANGI_OFFSET,
    maximum: () => maxYear + DANGI_OFFSET,
    set: (context, year) => plusYears(context, year - get(context)),
    message: invalidYearOfEra,
  });
  return { ...rule, ...WITHOUT_CHILD };
}

/** The Korean era elements don't support the floor and ceiling operators. */
const WITHOUT_CHILD = { getChildAtFloor: neverCalled, getChildAtCeiling: neverCalled };

function neverCalled(): never {
  throw new UnsupportedOperationException('Never called.');
}

function invalidYearOfEra(year: number | null): string {
  return year === null ? 'Missing year of era.' : `Invalid year of era: ${year}`;
}
