import { IllegalArgumentException } from '#core/errors.ts';
import { wholeNumber } from '../base/longs.ts';
import { MathUtils } from '../base/MathUtils.ts';
import { CyclicYear } from './CyclicYear.ts';
import { cycleOf, EPOCH_YEAR, yearOfCycleOf } from './internal/eastAsian/cycles.ts';

/** A year of the Chinese, Korean or Vietnamese calendar, independent of any era or numbering system. */
export class EastAsianYear {
  /** The year is computed lazily, so an overflow throws when it is read and not in the factory. */
  constructor(private readonly elapsedCyclicYears: () => number) {}

  /** The year whose first day lies in the given Gregorian year. */
  static forGregorian(relatedGregorianYear: number): EastAsianYear {
    return shifted(relatedGregorianYear, 0);
  }

  /** Year 1 of the Republic of China is 1912. */
  static forMinguo(minguoYear: number): EastAsianYear {
    return shifted(atLeastOne('Minguo', minguoYear), 1911);
  }

  /** Year 1 of the Korean Dangi count is 2333 BC. */
  static forDangi(dangiYear: number): EastAsianYear {
    return shifted(atLeastOne('Dangi', dangiYear), -2333);
  }

  /** Year 1 of the Juche count is 1912. */
  static forJuche(jucheYear: number): EastAsianYear {
    return shifted(atLeastOne('Juche', jucheYear), 1911);
  }

  /** The years since year 1 of cycle 1: the related Gregorian year + 2636. */
  getElapsedCyclicYears(): number {
    return this.elapsedCyclicYears();
  }

  getCycle(): number {
    return cycleOf(EPOCH_YEAR + this.getElapsedCyclicYears());
  }

  getYearOfCycle(): CyclicYear {
    return CyclicYear.of(yearOfCycleOf(EPOCH_YEAR + this.getElapsedCyclicYears()));
  }
}

/** The year whose related Gregorian year is the sum of the two numbers. */
function shifted(year: number, toGregorian: number): EastAsianYear {
  wholeNumber(year);
  return new EastAsianYear(() => MathUtils.safeAdd(MathUtils.safeAdd(year, toGregorian), -EPOCH_YEAR));
}

function atLeastOne(count: string, year: number): number {
  if (year < 1) throw new IllegalArgumentException(`${count} year must not be smaller than 1: ${year}`);
  return year;
}
