import { IllegalStateException } from '#core/errors.ts';
import { Log } from '#task/util/Log.ts';
import type { Property } from './Property.ts';
import { Query } from './Query.ts';
import { type ConditionValue, StringCondition, type WhereCondition } from './WhereCondition.ts';

/** Collects the conditions on one table and renders them with that table's alias. */
export class WhereCollector {
  readonly whereConditions: WhereCondition[] = [];

  constructor(readonly tablePrefix?: string | null) {}

  add(cond: WhereCondition, ...condMore: WhereCondition[]): void {
    this.whereConditions.push(cond, ...condMore);
  }

  isEmpty(): boolean {
    return this.whereConditions.length === 0;
  }

  /** Joins the conditions into one, in parentheses. `combineOp` must include a space on each side. */
  combineWhereConditions(combineOp: string, ...conditions: WhereCondition[]): StringCondition {
    const values: ConditionValue[] = [];
    const clauses = conditions.map((condition) => this.addCondition('', values, condition));
    return new StringCondition(`(${clauses.join(combineOp)})`, values);
  }

  /** Returns `text` with the condition appended, and pushes the condition's values onto `values`. */
  addCondition(text: string, values: ConditionValue[], condition: WhereCondition): string {
    return render(text, values, condition, this.tablePrefix);
  }

  appendWhereClause(text: string, tableAlias: string | null | undefined, values: ConditionValue[]): string {
    return text + this.whereConditions.map((condition) => render('', values, condition, tableAlias)).join(' AND ');
  }
}

/** One table of the host's query. Conditions added here are rendered with its alias. */
export abstract class QueryTable {
  readonly whereCollector: WhereCollector;

  protected constructor(readonly tablePrefix?: string | null) {
    this.whereCollector = new WhereCollector(tablePrefix);
  }

  where(cond: WhereCondition, ...condMore: WhereCondition[]): this {
    this.whereCollector.add(cond, ...condMore);
    return this;
  }

  whereOr(cond1: WhereCondition, cond2: WhereCondition, ...condMore: WhereCondition[]): this {
    return this.where(this.or(cond1, cond2, ...condMore));
  }

  /** Returns the combined condition without adding it to the query. So does `and`. */
  or(cond1: WhereCondition, cond2: WhereCondition, ...condMore: WhereCondition[]): StringCondition {
    return this.whereCollector.combineWhereConditions(' OR ', cond1, cond2, ...condMore);
  }

  and(cond1: WhereCondition, cond2: WhereCondition, ...condMore: WhereCondition[]): StringCondition {
    return this.whereCollector.combineWhereConditions(' AND ', cond1, cond2, ...condMore);
  }
}

/** A joined table. The builder's SQL omits conditions added here with `where`, and the host writes the JOIN itself. */
export class Join extends QueryTable {
  constructor(
    readonly sourceTablePrefix: string | null | undefined,
    readonly joinPropertySource: Property,
    readonly joinPropertyDestination: Property,
    tablePrefix: string,
  ) {
    super(tablePrefix);
  }
}

/** Collects conditions and renders them as the body of a WHERE clause, without SELECT, JOIN or the WHERE keyword. */
export class QueryBuilder extends QueryTable {
  /** Debug switches that log the SQL and the values of every query that is built. */
  static LOG_SQL = false;
  static LOG_VALUES = false;

  readonly joins: Join[] = [];
  /** The parameter values from the most recent `build`. */
  values: ConditionValue[] = [];
  private limitCount?: number;
  private offsetCount?: number;

  constructor(tablePrefix?: string | null) {
    super(tablePrefix);
  }

  /** Joins get the aliases "J1", "J2" and so on in creation order. `joinTablePrefix` is ignored. */
  join(source: Property, destination: Property, joinTablePrefix?: string): Join;
  join(sourceJoin: Join, source: Property, destination: Property, joinTablePrefix?: string): Join;
  join(first: Join | Property, second: Property, third?: Property | string): Join {
    const [from, source, destination] =
      first instanceof Join ? [first, second, third as Property] : ([this, first, second] as const);
    const join = new Join(from.tablePrefix, source, destination, `J${this.joins.length + 1}`);
    this.joins.push(join);
    return join;
  }

  limit(limit: number): this {
    this.limitCount = limit;
    return this;
  }

  offset(offset: number): this {
    this.offsetCount = offset;
    return this;
  }

  build(): Query {
    this.values = [];
    let sql = this.whereCollector.appendWhereClause('', this.tablePrefix, this.values);
    let [limitPosition, offsetPosition] = [-1, -1];
    if (this.limitCount !== undefined) {
      sql += ' LIMIT ?';
      limitPosition = this.values.push(this.limitCount) - 1;
    }
    if (this.offsetCount !== undefined) {
      if (limitPosition === -1) throw new IllegalStateException('Offset cannot be set without limit');
      sql += ' OFFSET ?';
      offsetPosition = this.values.push(this.offsetCount) - 1;
    }
    if (QueryBuilder.LOG_SQL) Log.d('QueryBuilder', `Built SQL for query: ${sql}`);
    if (QueryBuilder.LOG_VALUES) {
      Log.d('QueryBuilder', `Values for query: [${this.values.map((value) => String(value ?? null)).join(', ')}]`);
    }
    return Query.create(sql, this.values, limitPosition, offsetPosition);
  }

  generateSql(): string {
    return this.build().generateSql();
  }
}

function render(text: string, values: ConditionValue[], condition: WhereCondition, alias?: string | null): string {
  condition.appendValuesTo(values);
  return condition.appendTo(text, alias);
}
