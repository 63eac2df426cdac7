export * from './Property.ts';
export * from './Query.ts';
export * from './QueryBuilder.ts';
export * from './SqlUtils.ts';
export * from './WhereCondition.ts';
