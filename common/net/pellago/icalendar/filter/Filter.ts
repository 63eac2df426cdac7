import { required } from '#core/required.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import type { Rule } from './rules.ts';

/** Keeps the elements that match all rules (`MATCH_ALL`) or at least one. Without rules it keeps everything. */
export class Filter {
  static readonly MATCH_ANY = 1;
  static readonly MATCH_ALL = 2;
  private rules: readonly Rule[];
  private readonly type: number;

  constructor(rules: readonly Rule[], type: number);
  constructor(rule: Rule);
  constructor(rules: readonly Rule[] | Rule, type = Filter.MATCH_ANY) {
    this.rules = 'match' in rules ? [rules] : [...rules];
    this.type = type;
  }

  getRules(): Rule[] {
    return [...this.rules];
  }

  setRules(rules: readonly Rule[]): void {
    this.rules = [...rules];
  }

  /** Returns a new array or list, except that a list is returned as it is if there are no rules. */
  filter<E>(array: readonly E[]): E[];
  filter<E>(list: CustomArrayList<E>): CustomArrayList<E>;
  filter<E>(given: readonly E[] | CustomArrayList<E>): E[] | CustomArrayList<E> {
    if (!(given instanceof CustomArrayList)) return this.select(given);
    return this.rules.length === 0 ? given : new CustomArrayList(this.select(given.toArrayList()));
  }

  private select<E>(elements: readonly E[]): E[] {
    const { rules, type } = this;
    if (rules.length === 0) return [...elements];
    return elements.filter((element) => {
      const present = required(element, 'There is nothing to filter.');
      const matches = (rule: Rule) => rule.match(present);
      return type === Filter.MATCH_ALL ? rules.every(matches) : rules.some(matches);
    });
  }
}
