import { IllegalArgumentException } from '#core/errors.ts';
import { Math } from '#task/Math.ts';
import type { Numerals } from './Numerals.ts';

const ONES = '፩፪፫፬፭፮፯፰፱';
const TENS = '፲፳፴፵፶፷፸፹፺';
const HUNDRED = '፻';
const TEN_THOUSAND = '፼';

/** Pairs of digits, with a sign for hundred or ten thousand after each but the last: there is no zero. */
export const ethiopicNumerals: Numerals = {
  digits: ONES + TENS + HUNDRED + TEN_THOUSAND,

  write(number) {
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
      // "Hundred", not "one hundred".
      const isUnsaid = tens === 0 && ones === 1 && (separator === HUNDRED || (i === 0 && place > 0));
      numeral += (TENS[tens - 1] ?? '') + (isUnsaid ? '' : (ONES[ones - 1] ?? '')) + separator;
    }
    return numeral;
  },

  /** From the end, so that each sign says what the digits before it are worth. */
  read(numeral) {
    let [total, sum, factor] = [0, 0, 1];
    let last = '';
    const addSum = (isOneUnsaid: boolean) => {
      total = Math.addExact(total, Math.multiplyExact(sum === 0 && isOneUnsaid ? 1 : sum, factor));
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
