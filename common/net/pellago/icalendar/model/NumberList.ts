/*
 * Parses comma-separated integers and checks each number passed to `add` against limits fixed at
 * construction, throwing on a bad one.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { Numbers } from '../util/Numbers.ts';

/** A list of integers within bounds. The bounds apply to the absolute value. */
export class NumberList extends CustomArrayList<number> {
  private readonly minValue: number;
  private readonly maxValue: number;
  private readonly allowsNegativeValues: boolean;

  constructor(minValue?: number, maxValue?: number, allowsNegativeValues?: boolean);
  constructor(value: string | null, minValue?: number, maxValue?: number, allowsNegativeValues?: boolean);
  constructor(...args: readonly unknown[]) {
    super();
    // Only a string or null counts as the value. With anything else first, all arguments are
    // bounds, so (1, 31) sets minValue 1 and maxValue 31.
    const [value, bounds] = typeof args[0] === 'string' || args[0] === null ? [args[0], args.slice(1)] : [null, args];
    const [minValue = -2_147_483_648, maxValue = 2_147_483_647, allowsNegativeValues = true] = bounds;
    this.minValue = minValue as number;
    this.maxValue = maxValue as number;
    this.allowsNegativeValues = allowsNegativeValues as boolean;
    // Must follow the bounds, which `add` reads. Empty pieces are skipped, so '1,,2' gives 1 and
    // 2.
    for (const word of value?.split(',') ?? []) if (word !== '') this.add(Numbers.parseInt(word));
  }

  override add(number: number): boolean {
    // `| 0` wraps to a signed 32-bit integer, so 1.5, NaN and 2147483648 differ from their result
    // and are refused.
    if (number !== (number | 0)) throw new IllegalArgumentException('Argument not a Int');
    if (number < 0 && !this.allowsNegativeValues) {
      throw new IllegalArgumentException(`Negative value not allowed: ${number}`);
    }
    // With bounds 1 to 31, -5 passes as 5 but 0 fails.
    if (Math.abs(number) < this.minValue || Math.abs(number) > this.maxValue) {
      throw new IllegalArgumentException(`Value not in range [${this.minValue}..${this.maxValue}]: ${number}`);
    }
    return super.add(number);
  }

  override toString(): string {
    return this.toArrayList().join(',');
  }
}
