import { Nengo } from '../../Nengo.ts';
import { LAST_YEAR } from './years.ts';

/** Whether a northern and a southern court each had eras in this year. */
export function isDividedYear(relgregyear: number): boolean {
  return relgregyear >= 1332 && relgregyear < 1394;
}

export function isNorthern(era: Nengo): boolean {
  return era.matches(Nengo.Selector.NORTHERN_COURT);
}

/** The era in effect on a day of the given year. Days of 701 before the first era began are assigned to that era. */
export function findBestNengo(northern: boolean, relgregyear: number, utcDays: number): Nengo {
  const line = northern && isDividedYear(relgregyear) ? Nengo.Selector.NORTHERN_COURT : Nengo.Selector.OFFICIAL;
  let era = Nengo.ofRelatedGregorianYear(relgregyear, line);
  while (era.startAsDaysSinceEpochUTC > utcDays) {
    const previous = era.findPrevious();
    if (!previous) break;
    era = previous;
  }
  return era;
}

export function relatedYearOf(era: Nengo, year: number): number {
  return era.firstRelatedGregorianYear + year - 1;
}

export function yearOfEra(era: Nengo, relgregyear: number): number {
  return relgregyear - era.firstRelatedGregorianYear + 1;
}

/** An era's last year is the one in which the next era begins. The newest era lasts to the end of the calendar. */
export function lastYearOf(era: Nengo): number {
  return yearOfEra(era, era.findNext()?.firstRelatedGregorianYear ?? LAST_YEAR);
}
