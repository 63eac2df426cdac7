import { IllegalArgumentException, IllegalStateException } from '#core/errors.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { ConditionValue } from './WhereCondition.ts';

/** An SQL string with "?" placeholders, and its parameters. */
export abstract class AbstractQuery {
  protected constructor(
    readonly sql: string,
    readonly parameters: (string | null)[],
  ) {}

  /** Returns the SQL with its parameters inlined. A "?" inside a value is not treated as a placeholder. */
  generateSql(): string {
    const [start, ...rest] = this.sql.split('?');
    return rest.reduce((text, part, index) => {
      const value = this.parameters[index];
      return `${text}${value === undefined ? '?' : toSqlLiteral(value)}${part}`;
    }, start);
  }

  /** A no-op, because JavaScript is single-threaded. */
  checkThread(): void {}

  setParameter(index: number, parameter: ConditionValue): this {
    if (parameter instanceof OVCalendar) this.parameters[index] = String(parameter.getTimeInMillis());
    else if (typeof parameter === 'boolean') this.parameters[index] = parameter ? '1' : '0';
    else this.parameters[index] = toParameter(parameter);
    return this;
  }
}

/** A query with dedicated setters for LIMIT and OFFSET. Their parameter indexes are −1 if the clause is absent. */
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

/** The result of `QueryBuilder.build`. It is a snapshot, so later changes to the builder don't affect it. */
export class Query extends AbstractQueryWithLimit {
  static create(
    sql: string,
    initialValues: readonly ConditionValue[],
    limitPosition: number,
    offsetPosition: number,
  ): Query {
    return new Query(sql, initialValues.map(toParameter), limitPosition, offsetPosition);
  }

  static internalCreate(sql: string, initialValues: readonly ConditionValue[]): Query {
    return Query.create(sql, initialValues, -1, -1);
  }
}

function toParameter(value: ConditionValue): string | null {
  return value == null ? null : String(value);
}

/**
 * Quotes a value as an SQL string literal. Uses single quotes, because SQLite tries a double-quoted string as a column
 * name first. Strips NUL characters, which would end the statement.
 */
function toSqlLiteral(value: string | null): string {
  return value === null ? 'null' : `'${value.split('\0').join('').split("'").join("''")}'`;
}
