import { IllegalArgumentException } from '#core/errors.ts';
import { Math } from '#task/Math.ts';
import type { Numerals } from './Numerals.ts';

const ONES = '፩፪፫፬፭፮፯፰፱';
const TENS = '፲፳፴፵፶፷፸፹፺';
const HUNDRED = '፻';
const TEN_THOUSAND = '፼';

/** Ethiopic numerals have no zero. Digits are grouped in pairs, separated by the signs for 100 and 10,000. */
export const ethiopicNumerals: Numerals = {
  digits: ONES + TENS + HUNDRED + TEN_THOUSAND,

  format(number) {
    if (!Number.isInteger(number) || number < 1) {
      throw new IllegalArgumentException(`Can only convert positive numbers: ${number}`);
    }
    const text = String(number);
    const digits = text.length % 2 === 0 ? text : `0${text}`;
    let numeral = '';
    for (let i = 0; i < digits.length; i += 2) {
      const [tens, ones] = [Number(digits[i]), Number(digits[i + 1])];
      const place = digits.length - i - 2;
      const separator = place % 4 === 2 && tens + ones > 0 ? HUNDRED : place % 4 === 0 && place > 0 ? TEN_THOUSAND : '';
      // The digit 1 is omitted: "hundred", not "one hundred".
      const omitsOne = tens === 0 && ones === 1 && (separator === HUNDRED || (i === 0 && place > 0));
      numeral += (TENS[tens - 1] ?? '') + (omitsOne ? '' : (ONES[ones - 1] ?? '')) + separator;
    }
    return numeral;
  },

  /** Parses from right to left, because each separator sets the factor of the digits before it. */
  parse(numeral) {
    let [total, sum, factor] = [0, 0, 1];
    let last = '';
    const addSum = (hasImplicitOne: boolean) => {
      total = Math.addExact(total, Math.multiplyExact(sum === 0 && hasImplicitOne ? 1 : sum, factor));
      sum = 0;
    };
    for (let i = numeral.length - 1; i >= 0; i--) {
      const sign = numeral.charAt(i);
      if (sign === HUNDRED || sign === TEN_THOUSAND) {
        addSum(sign === TEN_THOUSAND && last === HUNDRED);
        factor = Math.multiplyExact(factor, sign === HUNDRED || last === HUNDRED ? 100 : 10_000);
        last = sign;
      } else {
        sum = Math.addExact(sum, ONES.indexOf(sign) + 1 + (TENS.indexOf(sign) + 1) * 10);
      }
    }
    addSum(last !== '');
    return total;
  },
};
