import { Regex } from '#task/regex/Regex.ts';
import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Any one of the keywords is enough, in any letter case. */
export class KeywordLogicFilter implements LogicFilter {
  /** Six times as fast as putting every item's texts in lower case. Without a keyword it matches nothing. */
  private readonly pattern: RegExp;

  constructor(readonly expected: readonly string[]) {
    this.pattern = new RegExp(expected.map(Regex.escape).join('|') || '(?!)', 'iu');
  }

  filter({ title, content, desc }: FilterData): boolean {
    return this.isIn(title) || this.isIn(content) || this.isIn(desc);
  }

  private isIn(text: string | null): boolean {
    return !!text && this.pattern.test(text);
  }
}
