import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import type { Property } from './Property.ts';

type Alias = string | null | undefined;

/**
 * Quoted names and placeholder lists, and for the host whole statements made of them.
 * The append operations return the text that they were given with their part behind it.
 */
export class SqlUtils {
  static appendProperty(text: string, tablePrefix: Alias, property: Property): string {
    return text + column(tablePrefix, property.columnName);
  }

  static appendColumn(text: string, column: string): string;
  static appendColumn(text: string, tableAlias: Alias, column: string): string;
  static appendColumn(text: string, aliasOrColumn: Alias, name?: string): string {
    return text + (name === undefined ? quoted(aliasOrColumn as string) : column(aliasOrColumn, name));
  }

  static appendColumns(text: string, columns: readonly string[]): string;
  static appendColumns(text: string, tableAlias: Alias, columns: readonly string[]): string;
  static appendColumns(text: string, aliasOrColumns: Alias | readonly string[], names?: readonly string[]): string {
    const [alias, columns] = names ? [aliasOrColumns as Alias, names] : [null, aliasOrColumns as readonly string[]];
    return text + columns.map((name) => column(alias, name)).join();
  }

  static appendPlaceholders(text: string, count: number): string {
    return text + Array(count).fill('?').join();
  }

  static appendColumnsEqualPlaceholders(text: string, columns: readonly string[]): string {
    return text + columns.map((name) => `${quoted(name)}=?`).join();
  }

  static appendColumnsEqValue(text: string, tableAlias: Alias, columns: readonly string[]): string {
    return text + columns.map((name) => `${column(tableAlias, name)}=?`).join(' AND ');
  }

  /** `insertInto` holds the statement's opening words, such as "INSERT OR REPLACE INTO ". */
  static createSqlInsert(insertInto: string, tablename: string, columns: readonly string[]): string {
    const names = SqlUtils.appendColumns('', columns);
    return `${insertInto}${quoted(tablename)} (${names}) VALUES (${SqlUtils.appendPlaceholders('', columns.length)})`;
  }

  /** Ends with a blank, ready for the host's joins and conditions. */
  static createSqlSelect(tablename: string, tableAlias: Alias, columns: readonly string[], distinct: boolean): string {
    if (!tableAlias) throw new GeneralException('Table alias required');
    const names = SqlUtils.appendColumns('', tableAlias, columns);
    return `SELECT ${distinct ? 'DISTINCT ' : ''}${names} FROM ${quoted(tablename)} ${checked(tableAlias)} `;
  }

  static createSqlSelectCountStar(tablename: string, tableAliasOrNull?: Alias): string {
    return `SELECT COUNT(*) FROM ${quoted(tablename)} ${tableAliasOrNull ? `${checked(tableAliasOrNull)} ` : ''}`;
  }

  static createSqlDelete(tablename: string, columns?: readonly string[] | null): string {
    return `DELETE FROM ${quoted(tablename)}${columns?.length ? ` WHERE ${ownColumnsEqValue(tablename, columns)}` : ''}`;
  }

  static createSqlUpdate(tablename: string, updateColumns: readonly string[], whereColumns: readonly string[]): string {
    const changes = SqlUtils.appendColumnsEqualPlaceholders('', updateColumns);
    return `UPDATE ${quoted(tablename)} SET ${changes} WHERE ${ownColumnsEqValue(tablename, whereColumns)}`;
  }

  static createSqlCount(tablename: string): string {
    return `SELECT COUNT(*) FROM ${quoted(tablename)}`;
  }
}

function quoted(name: string): string {
  return `"${name.split('"').join('""')}"`;
}

/** An alias stands in the text without quotation marks, so nothing but a plain word may pass. */
function checked(alias: string): string {
  if (!/^\w+$/.test(alias)) throw new IllegalArgumentException(`Illegal table alias: ${alias}`);
  return alias;
}

function column(alias: Alias, name: string): string {
  return alias ? `${checked(alias)}.${quoted(name)}` : quoted(name);
}

/** In statements without an alias the table's own quoted name stands before the column. */
function ownColumnsEqValue(tablename: string, columns: readonly string[]): string {
  return columns.map((name) => `${quoted(tablename)}.${quoted(name)}=?`).join(' AND ');
}
