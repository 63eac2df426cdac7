import { IllegalArgumentException, IllegalStateException } from '#core/errors.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { ConditionValue } from './WhereCondition.ts';

/** A text with placeholders and the values that go into them. */
export abstract class AbstractQuery {
  protected constructor(
    readonly sql: string,
    readonly parameters: (string | null)[],
  ) {}

  /** The finished text. Placeholders and values are paired by place, so a "?" inside a value is only a character. */
  generateSql(): string {
    const [start, ...rest] = this.sql.split('?');
    return rest.reduce((text, part, index) => {
      const value = this.parameters[index];
      return `${text}${value === undefined ? '?' : literal(value)}${part}`;
    }, start);
  }

  /** Every thread may ask: there is but one. */
  checkThread(): void {}

  setParameter(index: number, parameter: ConditionValue): this {
    if (parameter instanceof OVCalendar) this.parameters[index] = String(parameter.getTimeInMillis());
    else if (typeof parameter === 'boolean') this.parameters[index] = parameter ? '1' : '0';
    else this.parameters[index] = toText(parameter);
    return this;
  }
}

/** A query whose LIMIT and OFFSET have setters of their own; their positions are −1 when there is none. */
export abstract class AbstractQueryWithLimit extends AbstractQuery {
  protected constructor(
    sql: string,
    parameters: (string | null)[],
    readonly limitPosition: number,
    readonly offsetPosition: number,
  ) {
    super(sql, parameters);
  }

  override setParameter(index: number, parameter: ConditionValue): this {
    if (index >= 0 && (index === this.limitPosition || index === this.offsetPosition)) {
      throw new IllegalArgumentException(`Illegal parameter index: ${index}`);
    }
    return super.setParameter(index, parameter);
  }

  setLimit(limit: number): void {
    if (this.limitPosition === -1) {
      throw new IllegalStateException('Limit must be set with QueryBuilder before it can be used here');
    }
    this.parameters[this.limitPosition] = String(limit);
  }

  setOffset(offset: number): void {
    if (this.offsetPosition === -1) {
      throw new IllegalStateException('Offset must be set with QueryBuilder before it can be used here');
    }
    this.parameters[this.offsetPosition] = String(offset);
  }
}

/** What a `QueryBuilder` builds: a snapshot that later changes of the builder don't reach. */
export class Query extends AbstractQueryWithLimit {
  static create(
    sql: string,
    initialValues: readonly ConditionValue[],
    limitPosition: number,
    offsetPosition: number,
  ): Query {
    return new Query(sql, initialValues.map(toText), limitPosition, offsetPosition);
  }

  static internalCreate(sql: string, initialValues: readonly ConditionValue[]): Query {
    return Query.create(sql, initialValues, -1, -1);
  }
}

function toText(value: ConditionValue): string | null {
  return value == null ? null : String(value);
}

/**
 * Single quotes only: between double quotes SQLite looks for a column of that name first.
 * A zero character would end the statement there.
 */
function literal(value: string | null): string {
  return value === null ? 'null' : `'${value.split('\0').join('').split("'").join("''")}'`;
}
