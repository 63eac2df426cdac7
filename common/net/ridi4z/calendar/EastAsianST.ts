import { UnsupportedOperationException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { BasicElement } from '../engine/BasicElement.ts';
import { type ElementRule, given } from '../engine/ElementRule.ts';
import type { EastAsianCalendar } from './EastAsianCalendar.ts';
import { nameIn, SOLAR_TERM_TITLE } from './internal/data/solarTermNames.ts';
import { SolarTerm } from './SolarTerm.ts';

/** The solar-term element of the lunisolar calendars: the term in effect at the end of a day. */
export class EastAsianST extends BasicElement<SolarTerm> {
  private static readonly instance = once(
    () => new EastAsianST('SOLAR_TERM', SolarTerm, SolarTerm.MINOR_01_LICHUN_315, SolarTerm.MAJOR_12_DAHAN_300),
  );

  static get SINGLETON(): EastAsianST {
    return EastAsianST.instance();
  }

  static getInstance(): EastAsianST {
    return EastAsianST.instance();
  }

  /**
   * Setting a term moves the date to the first day on which that term starts, on or after the date's New Year's Day.
   */
  static rule<T extends EastAsianCalendar<T>>(): ElementRule<T, SolarTerm> {
    const termOn = (date: T, day: number) => SolarTerm.of(date.getCalendarSystem().midnight(day + 1));
    const newYear = (date: T) => date.getCalendarSystem().newYear(date.cycle, date.year.number);
    const noChild = () => {
      throw new UnsupportedOperationException();
    };
    return {
      getValue: (date) => termOn(date, date.getDaysSinceEpochUTC()),
      getMinimum: (date) => termOn(date, newYear(date)),
      getMaximum: (date) => termOn(date, newYear(date) + date.lengthOfYear() - 1),
      isValid: (_, term) => term !== null,
      withValue: (date, term) =>
        given(term, 'Missing solar term.').onOrAfter(date.getCalendarSystem().toDate(newYear(date))),
      getChildAtFloor: noChild,
      getChildAtCeiling: noChild,
    };
  }

  override isDateElement(): boolean {
    return true;
  }

  override getDisplayName(language: string | null): string {
    return nameIn(SOLAR_TERM_TITLE, language);
  }
}
