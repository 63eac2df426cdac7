/*
 * Renders SQL text from table names, column names and aliases, without binding values or running
 * anything. Names pass through `quoted`, while aliases must pass `validateAlias` because they
 * enter the SQL bare. The `append…` methods change no state, so a caller has to keep the returned
 * string. The statement builders are composed from them and from the functions at the end. Values
 * appear only as "?", so the caller must bind them in the order of the column arrays.
 */
import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import type { Property } from './Property.ts';

type Alias = string | null | undefined;

/**
 * Builds quoted identifiers, placeholder lists and complete statements. Each `append…` method returns its `text`
 * argument with the new fragment appended.
 */
export class SqlUtils {
  static appendProperty(text: string, tablePrefix: Alias, property: Property): string {
    return text + column(tablePrefix, property.columnName);
  }

  static appendColumn(text: string, column: string): string;
  static appendColumn(text: string, tableAlias: Alias, column: string): string;
  static appendColumn(text: string, aliasOrColumn: Alias, name?: string): string {
    // An undefined third argument means the two-argument form, where the second argument is the
    // column itself. The alias T and the column a give T."a", and the column alone gives "a",
    // quotes included.
    return text + (name === undefined ? quoted(aliasOrColumn as string) : column(aliasOrColumn, name));
  }

  static appendColumns(text: string, columns: readonly string[]): string;
  static appendColumns(text: string, tableAlias: Alias, columns: readonly string[]): string;
  static appendColumns(text: string, aliasOrColumns: Alias | readonly string[], names?: readonly string[]): string {
    // The alias-free form has the array in second place. An empty `names` array is still truthy,
    // so it keeps the three-argument reading and appends nothing.
    const [alias, columns] = names ? [aliasOrColumns as Alias, names] : [null, aliasOrColumns as readonly string[]];
    return text + columns.map((name) => column(alias, name)).join();
  }

  static appendPlaceholders(text: string, count: number): string {
    // A count of 3 gives "?,?,?" and 0 gives nothing.
    return text + Array(count).fill('?').join();
  }

  static appendColumnsEqualPlaceholders(text: string, columns: readonly string[]): string {
    return text + columns.map((name) => `${quoted(name)}=?`).join();
  }

  static appendColumnsEqValue(text: string, tableAlias: Alias, columns: readonly string[]): string {
    return text + columns.map((name) => `${column(tableAlias, name)}=?`).join(' AND ');
  }

  /** `insertInto` is the start of the statement, such as "INSERT OR REPLACE INTO ". */
  static createSqlInsert(insertInto: string, tablename: string, columns: readonly string[]): string {
    const names = SqlUtils.appendColumns('', columns);
    return `${insertInto}${quoted(tablename)} (${names}) VALUES (${SqlUtils.appendPlaceholders('', columns.length)})`;
  }

  /** The result ends with a space, so that the host can append joins and conditions. */
  static createSqlSelect(tablename: string, tableAlias: Alias, columns: readonly string[], distinct: boolean): string {
    if (!tableAlias) throw new GeneralException('Table alias required');
    const names = SqlUtils.appendColumns('', tableAlias, columns);
    return `SELECT ${distinct ? 'DISTINCT ' : ''}${names} FROM ${quoted(tablename)} ${validateAlias(tableAlias)} `;
  }

  static createSqlSelectCountStar(tablename: string, tableAliasOrNull?: Alias): string {
    return `SELECT COUNT(*) FROM ${quoted(tablename)} ${tableAliasOrNull ? `${validateAlias(tableAliasOrNull)} ` : ''}`;
  }

  static createSqlDelete(tablename: string, columns?: readonly string[] | null): string {
    // A null, undefined or empty `columns` leaves out the WHERE clause, so the statement deletes
    // every row of the table.
    return `DELETE FROM ${quoted(tablename)}${columns?.length ? ` WHERE ${qualifiedEqValue(tablename, columns)}` : ''}`;
  }

  static createSqlUpdate(tablename: string, updateColumns: readonly string[], whereColumns: readonly string[]): string {
    // Bind the values of `updateColumns` first and those of `whereColumns` after them, since SET
    // precedes WHERE.
    const changes = SqlUtils.appendColumnsEqualPlaceholders('', updateColumns);
    return `UPDATE ${quoted(tablename)} SET ${changes} WHERE ${qualifiedEqValue(tablename, whereColumns)}`;
  }

  static createSqlCount(tablename: string): string {
    return `SELECT COUNT(*) FROM ${quoted(tablename)}`;
  }
}

function quoted(name: string): string {
  // Doubling an embedded quote keeps it inside the identifier: a"b becomes "a""b".
  return `"${name.split('"').join('""')}"`;
}

/** Aliases are inserted into the SQL unquoted, so only word characters are allowed. */
function validateAlias(alias: string): string {
  if (!/^\w+$/.test(alias)) throw new IllegalArgumentException(`Illegal table alias: ${alias}`);
  return alias;
}

function column(alias: Alias, name: string): string {
  return alias ? `${validateAlias(alias)}.${quoted(name)}` : quoted(name);
}

/** Qualifies each column with the quoted table name, for statements that have no alias. */
function qualifiedEqValue(tablename: string, columns: readonly string[]): string {
  return columns.map((name) => `${quoted(tablename)}.${quoted(name)}=?`).join(' AND ');
}
