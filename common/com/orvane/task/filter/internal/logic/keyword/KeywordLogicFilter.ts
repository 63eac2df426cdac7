import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { toLowerCase } from '../../../rules/text.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Any one of the keywords is enough, in any letter case. */
export class KeywordLogicFilter implements LogicFilter {
  private readonly words: readonly string[];

  constructor(readonly expected: readonly string[]) {
    this.words = expected.map(toLowerCase);
  }

  filter({ title, content, desc }: FilterData): boolean {
    return this.isIn(title) || this.isIn(content) || this.isIn(desc);
  }

  private isIn(text: string | null): boolean {
    if (!text) return false;
    const lower = toLowerCase(text);
    return this.words.some((word) => lower.includes(word));
  }
}
