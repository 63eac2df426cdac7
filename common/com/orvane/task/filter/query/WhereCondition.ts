import { GeneralException } from '#core/errors.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { Property } from './Property.ts';
import { SqlUtils } from './SqlUtils.ts';

/** A value that a column can be compared with. */
export type ConditionValue = string | number | bigint | boolean | OVCalendar | null | undefined;

/** An SQL condition with a "?" placeholder for each of its values. */
export interface WhereCondition {
  /** Returns `text` with this condition's SQL appended. */
  appendTo(text: string, tableAlias?: string | null): string;
  /** Pushes this condition's values onto the array, in placeholder order. */
  appendValuesTo(values: ConditionValue[]): void;
}

/** The optional last argument of a condition's constructor: one value or an array of values. */
type ValueArguments = [(ConditionValue | readonly ConditionValue[])?];

export abstract class AbstractCondition implements WhereCondition {
  protected constructor(readonly values: readonly ConditionValue[]) {}

  abstract appendTo(text: string, tableAlias?: string | null): string;

  appendValuesTo(values: ConditionValue[]): void {
    values.push(...this.values);
  }
}

/** A condition on one column. `op` must contain one "?" per value. */
export class PropertyCondition extends AbstractCondition {
  constructor(
    readonly property: Property,
    readonly op: string,
    ...values: ValueArguments
  ) {
    super(toValueArray(values).map((value) => checkValueForType(property, value)));
  }

  appendTo(text: string, tableAlias?: string | null): string {
    return SqlUtils.appendProperty(text, tableAlias, this.property) + this.op;
  }
}

/** A condition that is already rendered as SQL. Its table aliases are fixed, wherever it is used later. */
export class StringCondition extends AbstractCondition {
  constructor(
    readonly string: string,
    ...values: ValueArguments
  ) {
    super(toValueArray(values));
  }

  appendTo(text: string): string {
    return text + this.string;
  }
}

function toValueArray(values: ValueArguments): readonly ConditionValue[] {
  const [first] = values;
  return Array.isArray(first) ? first : (values as readonly ConditionValue[]);
}

/**
 * Converts dates and booleans to their stored numbers. Throws on invalid values, which would silently match nothing.
 */
function checkValueForType({ type }: Property, value: ConditionValue): ConditionValue {
  if (Array.isArray(value)) throw new GeneralException('Illegal value: found array, but simple object required');
  if (type === 'calendar') return toInstant(value);
  return type === 'boolean' ? toBit(value) : value;
}

function toInstant(value: ConditionValue): ConditionValue {
  if (value instanceof OVCalendar) return value.getTimeInMillis();
  if (typeof value === 'bigint' || Number.isInteger(value)) return value;
  throw new GeneralException(`Illegal date value: expected OVCalendar or Long for value ${value ?? null}`);
}

function toBit(value: ConditionValue): ConditionValue {
  switch (typeof value) {
    case 'boolean':
      return value ? 1 : 0;
    case 'number':
    case 'bigint':
      if (Number(value) === 0 || Number(value) === 1) return value;
      throw new GeneralException(`Illegal boolean value: numbers must be 0 or 1, but was ${value}`);
    case 'string': {
      const upper = value.toUpperCase();
      if (upper === 'TRUE' || upper === 'FALSE') return upper === 'TRUE' ? 1 : 0;
      throw new GeneralException(
        `Illegal boolean value: Strings must be "TRUE" or "FALSE" (case insensitive), but was ${value}`,
      );
    }
    default:
      return value;
  }
}
