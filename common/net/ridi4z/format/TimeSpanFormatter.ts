import type { Int64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import { Exception } from '../custom/Exception.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';
import type { ValueType } from '../engine/ValueType.ts';
import { type Alternatives, compile, type PrintableSpan, SIGN } from './internal/spanPattern.ts';

/**
 * Formats and parses time spans with a pattern such as `hh[:mm[:ss]]`. A repeated letter is the amount of a unit,
 * padded to that many digits, and each `#` before it allows one more digit. Repeated `f` is the fraction of a second.
 * `[…]` is optional, `|` separates alternatives, `+` and `-` stand for the sign, and `'…'` is a literal. `{` is
 * ignored.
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

  /** Parses the string from `offset` to its end. Throws if it doesn't match or has trailing characters. */
  parse(text: string, offset = 0): S {
    const { matches, parsed, end } = this.items.parse(text, offset, 0);
    if (!matches) throw Exception(`Cannot parse: ${text}`, end);
    if (end < text.length) {
      throw Exception(`Unparsed trailing characters found: "${text.slice(end)}" in "${text}`, end);
    }
    const isNegative = parsed.get(SIGN) === -1;
    parsed.delete(SIGN);
    const amounts = new Map<U, Int64>();
    for (const [unit, amount] of parsed) {
      if (!(unit instanceof this.type)) {
        const entries = Array.from(parsed, ([key, value]) => `${String(key)}=${value}`).join(', ');
        throw Exception(`Duration type mismatched: {${entries}}`, end);
      }
      amounts.set(unit as U, amount);
    }
    return this.convert(amounts, isNegative);
  }

  /** Returns the unit of a pattern letter. The constructor calls it, so a subclass's fields are not yet initialized. */
  abstract getUnit(symbol: string): U;
  abstract convert(amounts: ReadonlyMap<U, Int64>, negative: boolean): S;
}
