/*
 * Tags a value with its kind, so that code walking a flattened rule can tell an operator from a
 * name or a list. The constructor is private, so tokens come from the static factories, which pair
 * each tag with a fitting value. The tag is then fixed, but `value` stays writable, and the
 * getters test its current content.
 */
import { CategoryType, LogicType } from '../../vocabulary.ts';

const TYPE_LOGIC = 0;
const TYPE_CATEGORY = 1;
const TYPE_VALUE_LIST = 2;

/** One token of a flattened rule: a logical operator, a condition name or an array of values. */
export class Token {
  private constructor(
    private readonly type: number,
    public value: number | string | string[] | number[],
  ) {}

  static and(): Token {
    return new Token(TYPE_LOGIC, LogicType.AND);
  }

  static or(): Token {
    return new Token(TYPE_LOGIC, LogicType.OR);
  }

  static not(): Token {
    return new Token(TYPE_LOGIC, LogicType.NOT);
  }

  static buildCategory(name: string): Token {
    return new Token(TYPE_CATEGORY, name);
  }

  /**
   * Keeps the given array itself, so later changes to the caller's array show up in the token.
   */
  static buildValueList(values: string[]): Token {
    return new Token(TYPE_VALUE_LIST, values);
  }

  static buildIntValueList(values: number[]): Token {
    return new Token(TYPE_VALUE_LIST, values);
  }

  get isCategory(): boolean {
    return this.type === TYPE_CATEGORY;
  }

  get isValueList(): boolean {
    return this.type === TYPE_VALUE_LIST;
  }

  get isLogic(): boolean {
    // Depends on the value as well as the tag: an operator token whose `value` is replaced by
    // something else stops counting as logic.
    return this.isAnd || this.isOr || this.isNot;
  }

  get isAnd(): boolean {
    return this.type === TYPE_LOGIC && this.value === LogicType.AND;
  }

  get isOr(): boolean {
    return this.type === TYPE_LOGIC && this.value === LogicType.OR;
  }

  get isNot(): boolean {
    return this.type === TYPE_LOGIC && this.value === LogicType.NOT;
  }

  get isListCategory(): boolean {
    return this.isCategory && this.value === CategoryType.CATEGORY_LIST;
  }

  get isGroupCategory(): boolean {
    return this.isCategory && this.value === CategoryType.CATEGORY_GROUP;
  }

  get isTeamCategory(): boolean {
    return this.isCategory && this.value === CategoryType.CATEGORY_TEAM;
  }

  get isPriorityCategory(): boolean {
    return this.isCategory && this.value === CategoryType.CATEGORY_PRIORITY;
  }

  /**
   * A value list of a and b prints as "[a, b]", and an operator token with an unknown value as an
   * empty string.
   */
  toString(): string {
    if (this.type === TYPE_LOGIC) return this.isAnd ? 'and' : this.isOr ? 'or' : this.isNot ? 'not' : '';
    return Array.isArray(this.value) ? `[${this.value.join(', ')}]` : String(this.value);
  }
}
