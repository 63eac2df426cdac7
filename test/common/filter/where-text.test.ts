/*
 * Checks the layer that turns typed column conditions into SQL text, from single comparisons to
 * joins, limits and complete statements. Conditions are created from column properties, collected
 * by a QueryBuilder and then rendered with their values written into the text as quoted literals.
 * Invalid values fail when the condition is created, while a bad alias or an offset without a
 * limit fails at build. A built Query can still take new parameters, and a new limit or offset if
 * it was built with one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { ChecklistItemDao, ProjectDao, Properties } from '#task/filter/query/Property.ts';
import { Query } from '#task/filter/query/Query.ts';
import { QueryBuilder } from '#task/filter/query/QueryBuilder.ts';
import { SqlUtils } from '#task/filter/query/SqlUtils.ts';
import { PropertyCondition, type WhereCondition } from '#task/filter/query/WhereCondition.ts';
import { CalendarWrapperUtils } from '#task/index.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const { Closed, Id, Sid } = ProjectDao.Properties;
const { Content, DueDate, Priority, ProjectId, RepeatFlag, StartDate, Tags, Title } = Properties;
/**
 * The tuple type requires at least one condition, matching a first argument followed by optional
 * ones.
 */
const toSql = (...conditions: [WhereCondition, ...WhereCondition[]]) =>
  new QueryBuilder('T').where(...conditions).generateSql();

beforeEach(() => installHost({ timeZone: 'UTC' }));

describe('conditions', () => {
  test('are joined with AND, each with its own values', () => {
    const builder = new QueryBuilder('T').where(Priority.in(['5', '3']));
    const project = builder.join(ProjectId, Id, 'ignored');
    builder.where(builder.or(Title.like('%milk%'), Content.isNull()));
    builder.where(DueDate.lt(CalendarWrapperUtils.getInstance(86_400_000)));
    // Conditions created through the join get its alias J1, while those from the builder keep T.
    // The parts appear in the order of the where calls, joined with AND.
    builder.where(project.or(Sid.in(new Set(['a1'])), Closed.eq(false)));
    const expected =
      `T."PRIORITY" IN ('5','3') AND (T."TITLE" LIKE '%milk%' OR T."CONTENT" IS NULL) AND T."DUE_DATE"<'86400000'` +
      ` AND (J1."SID" IN ('a1') OR J1."CLOSED"='0')`;
    expect([builder.generateSql(), builder.generateSql()]).toEqual([expected, expected]);
  });

  // Equality with null is rendered literally, and in SQL such a comparison is never true; isNull
  // is the way to find missing values. The bigint case keeps all its digits, where the same value
  // as a plain number would print as 1152921504606847000. Booleans become 0 or 1 whether given as
  // text or as a number.
  test.each([
    [Tags.eq(null), `T."TAGS"=null`],
    [Priority.notIn([]), `T."PRIORITY" NOT IN ()`],
    [Priority.between(1, 2), `T."PRIORITY" BETWEEN '1' AND '2'`],
    [StartDate.ge(0), `T."START_DATE">='0'`],
    [StartDate.notEq(2n ** 60n), `T."START_DATE"<>'1152921504606846976'`],
    [RepeatFlag.isNotNull(), `T."repeatFlag" IS NOT NULL`],
    [Closed.eq('False'), `T."CLOSED"='0'`],
    [Closed.eq(1), `T."CLOSED"='1'`],
    [ChecklistItemDao.Properties.TaskId.gt(7), `T."TASK_ID">'7'`],
    [new PropertyCondition(Title, ' NOT LIKE ?', 'a%'), `T."TITLE" NOT LIKE 'a%'`],
  ])('%#: renders a column comparison', (condition, expected) => expect(toSql(condition)).toBe(expected));

  // Each case is wrapped in a function because the value is checked as soon as the condition is
  // created; otherwise the error would occur while the table is being built. With a list, every
  // element is checked, so "yes" is reported although "true" before it is valid.
  test.each([
    [() => DueDate.eq(null), 'Illegal date value: expected OVCalendar or Long for value null'],
    [() => DueDate.eq('today'), 'Illegal date value: expected OVCalendar or Long for value today'],
    [() => DueDate.eq(Number.NaN), 'Illegal date value: expected OVCalendar or Long for value NaN'],
    [() => Closed.eq(2), 'Illegal boolean value: numbers must be 0 or 1, but was 2'],
    [
      () => Closed.in(['true', 'yes']),
      'Illegal boolean value: Strings must be "TRUE" or "FALSE" (case insensitive), but was yes',
    ],
    [() => Title.eq(['a'] as never), 'Illegal value: found array, but simple object required'],
    [() => new QueryBuilder('T').offset(5).build(), 'Offset cannot be set without limit'],
  ])('%#: throws on an invalid value', (build, message) => expect(build).toThrow(message));

  test('values are escaped and never interpreted as SQL', () => {
    // The values resemble placeholders, replacement patterns and identifiers. If an inserted
    // question mark were scanned again, the later values would shift, which the second condition
    // would reveal. A single quote is doubled and the NUL character is dropped.
    const values = ['?', "it's", '$& $1', 'SID', '"', 'a\0b'];
    expect(toSql(Title.in(values), Content.eq('?'))).toBe(
      `T."TITLE" IN ('?','it''s','$& $1','SID','"','ab') AND T."CONTENT"='?'`,
    );
  });

  test('joins are aliased in creation order', () => {
    const builder = new QueryBuilder('T');
    const task = builder.join(ChecklistItemDao.Properties.TaskId, Properties.Id);
    const project = builder.join(task, ProjectId, Id);
    // The prefix is that of the table a join starts from, not of the table it adds: the second
    // join starts at J1 and adds J2.
    expect([task.sourceTablePrefix, project.sourceTablePrefix]).toEqual(['T', 'J1']);
    builder.where(project.and(Closed.eq(false), task.or(Priority.eq(1), Priority.eq(3))));
    expect(builder.generateSql()).toBe(`(J2."CLOSED"='0' AND (J1."PRIORITY"='1' OR J1."PRIORITY"='3'))`);
  });
});

describe('a built query', () => {
  test('accepts new parameters, but a new limit only through setLimit', () => {
    const query = new QueryBuilder('T').where(StartDate.ge(5)).limit(10).offset(20).build();
    // Index 0 is the only where value. The limit and offset follow it in the statement but do not
    // count as parameters, so index 1 is rejected below.
    query.setParameter(0, CalendarWrapperUtils.getInstance(7)).setLimit(30);
    query.setOffset(40);
    expect(query.generateSql()).toBe(`T."START_DATE">='7' LIMIT '30' OFFSET '40'`);
    expect(() => query.setParameter(1, 3)).toThrow('Illegal parameter index: 1');
  });

  test('can be logged with its values', () => {
    const log = vi.spyOn(Log, 'd');
    QueryBuilder.LOG_VALUES = true;
    new QueryBuilder('T').where(Priority.in([5, null])).build();
    // The flag is static and shared by all builders, so it has to be switched off again or later
    // builds would log too.
    QueryBuilder.LOG_VALUES = false;
    expect(log.mock.calls).toEqual([['QueryBuilder', 'Values for query: [5, null]']]);
  });

  test('without LIMIT throws from setLimit and setOffset', () => {
    // Three placeholders get only two values, so the last question mark stays in the text.
    // Replacing the first value turns true into '0', and null is written without quotes.
    const query = Query.internalCreate('a=? AND b=? AND c=?', [true, null]);
    expect(query.setParameter(0, false).generateSql()).toBe(`a='0' AND b=null AND c=?`);
    expect(() => query.setLimit(1)).toThrow('Limit must be set with QueryBuilder before it can be used here');
    expect(() => query.setOffset(1)).toThrow('Offset must be set with QueryBuilder before it can be used here');
  });
});

describe('complete statements', () => {
  // These statements keep their question marks for values that are bound later, in column order.
  // An empty column list for a delete gives no WHERE clause, so the statement would remove every
  // row. A double quote inside a name is doubled.
  test.each([
    [SqlUtils.createSqlInsert('INSERT INTO ', 'tbl', ['c1', 'c2']), 'INSERT INTO "tbl" ("c1","c2") VALUES (?,?)'],
    [SqlUtils.createSqlSelect('tbl', 'a', ['c1', 'c2'], true), 'SELECT DISTINCT a."c1",a."c2" FROM "tbl" a '],
    [SqlUtils.createSqlSelectCountStar('tbl', 'a'), 'SELECT COUNT(*) FROM "tbl" a '],
    [SqlUtils.createSqlSelectCountStar('tbl', ''), 'SELECT COUNT(*) FROM "tbl" '],
    [SqlUtils.createSqlDelete('tbl', ['c1', 'c2']), 'DELETE FROM "tbl" WHERE "tbl"."c1"=? AND "tbl"."c2"=?'],
    [SqlUtils.createSqlDelete('tbl', []), 'DELETE FROM "tbl"'],
    [SqlUtils.createSqlUpdate('tbl', ['c1', 'c2'], ['c3']), 'UPDATE "tbl" SET "c1"=?,"c2"=? WHERE "tbl"."c3"=?'],
    [SqlUtils.createSqlCount('a"b'), 'SELECT COUNT(*) FROM "a""b"'],
  ])('%s', (statement, expected) => expect(statement).toBe(expected));

  test('an alias must be a single identifier', () => {
    // A select needs an alias because its columns are prefixed with it, whereas the count
    // statement above accepts an empty one.
    expect(() => SqlUtils.createSqlSelect('tbl', '', ['c'], false)).toThrow('Table alias required');
    expect(() => SqlUtils.createSqlSelect('tbl', 'a, b', ['c'], false)).toThrow('Illegal table alias: a, b');
    expect(() => new QueryBuilder('T; --').where(Title.eq('')).build()).toThrow('Illegal table alias');
  });
});
