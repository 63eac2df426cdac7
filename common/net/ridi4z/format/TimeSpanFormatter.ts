import type { Int64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import { Exception } from '../custom/Exception.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';
import type { ValueType } from '../engine/ValueType.ts';
import { type Alternatives, compile, type PrintableSpan, SIGN } from './internal/spanPattern.ts';

/**
 * Writes and reads time spans by a pattern, such as `hh[:mm[:ss]]`. A run of one letter is the amount of a unit with at
 * least so many digits, and a `#` before it allows one digit more. A run of `f` is the fraction of a second.
 * `[…]` may be missing, `|` separates alternatives, `+` and `-` stand for the sign, and `'…'` is plain text. `{` is
 * skipped.
 */
export abstract class TimeSpanFormatter<U extends ChronoUnit, S extends PrintableSpan> {
  private readonly items: Alternatives;

  protected constructor(
    readonly type: ValueType<U>,
    readonly pattern: string,
  ) {
    required(type, 'Missing unit type.');
    this.items = compile(pattern, (symbol) => this.getUnit(symbol));
  }

  format(span: S): string {
    return this.items.print(span);
  }

  print(span: S, buffer: { append(text: string): unknown }): void {
    buffer.append(this.format(span));
  }

  /** Reads the text from `offset` to its end. */
  parse(text: string, offset = 0): S {
    const { fits, reading, end } = this.items.parse(text, offset, 0);
    if (!fits) throw Exception(`Cannot parse: ${text}`, end);
    if (end < text.length) {
      throw Exception(`Unparsed trailing characters found: "${text.slice(end)}" in "${text}`, end);
    }
    const isNegative = reading.get(SIGN) === -1;
    reading.delete(SIGN);
    const amounts = new Map<U, Int64>();
    for (const [unit, amount] of reading) {
      if (!(unit instanceof this.type)) {
        const list = Array.from(reading, ([key, value]) => `${String(key)}=${value}`).join(', ');
        throw Exception(`Duration type mismatched: {${list}}`, end);
      }
      amounts.set(unit as U, amount);
    }
    return this.convert(amounts, isNegative);
  }

  /** The unit of a letter. It is asked while the formatter is being made, before a subclass has any fields. */
  abstract getUnit(symbol: string): U;
  abstract convert(amounts: ReadonlyMap<U, Int64>, negative: boolean): S;
}
