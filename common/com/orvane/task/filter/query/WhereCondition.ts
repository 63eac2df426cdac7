import { GeneralException } from '#core/errors.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { Property } from './Property.ts';
import { SqlUtils } from './SqlUtils.ts';

/** What a column can be compared with. */
export type ConditionValue = string | number | bigint | boolean | OVCalendar | null | undefined;

/** One condition that can print itself, with "?" in place of each of its values. */
export interface WhereCondition {
  /** The text given, with this condition behind it. */
  appendTo(text: string, tableAlias?: string | null): string;
  /** Adds the values to the list, in the order of their placeholders. */
  appendValuesTo(values: ConditionValue[]): void;
}

/** Nothing, one value or a list of values: what follows the text of a condition when it is made. */
type ValueArguments = [(ConditionValue | readonly ConditionValue[])?];

export abstract class AbstractCondition implements WhereCondition {
  protected constructor(readonly values: readonly ConditionValue[]) {}

  abstract appendTo(text: string, tableAlias?: string | null): string;

  appendValuesTo(values: ConditionValue[]): void {
    values.push(...this.values);
  }
}

/** A condition on one column. The operator text holds one "?" for each value. */
export class PropertyCondition extends AbstractCondition {
  constructor(
    readonly property: Property,
    readonly op: string,
    ...values: ValueArguments
  ) {
    super(listOf(values).map((value) => checkValueForType(property, value)));
  }

  appendTo(text: string, tableAlias?: string | null): string {
    return SqlUtils.appendProperty(text, tableAlias, this.property) + this.op;
  }
}

/** A ready text. It keeps the aliases it was printed with, wherever it is placed later. */
export class StringCondition extends AbstractCondition {
  constructor(
    readonly string: string,
    ...values: ValueArguments
  ) {
    super(listOf(values));
  }

  appendTo(text: string): string {
    return text + this.string;
  }
}

function listOf(values: ValueArguments): readonly ConditionValue[] {
  const [first] = values;
  return Array.isArray(first) ? first : (values as readonly ConditionValue[]);
}

/** Dates and booleans are stored as numbers; a value that can't be one would silently match nothing. */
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
      const word = value.toUpperCase();
      if (word === 'TRUE' || word === 'FALSE') return word === 'TRUE' ? 1 : 0;
      throw new GeneralException(
        `Illegal boolean value: Strings must be "TRUE" or "FALSE" (case insensitive), but was ${value}`,
      );
    }
    default:
      return value;
  }
}
