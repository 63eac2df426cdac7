import { Regex } from '#task/regex/Regex.ts';
import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** The one letter that the platform doesn't find in its other case: the capital of "İzmir". */
const DOTTED_I = /[iİ]/gi;
const MATCHES_NOTHING = '(?!)';

/** Any one of the keywords is enough, in any letter case. */
export class KeywordLogicFilter implements LogicFilter {
  /** Six times as fast as putting every item's texts in lower case. */
  private readonly pattern: RegExp;

  constructor(readonly expected: readonly string[]) {
    const words = expected.map((keyword) => Regex.escape(keyword).replace(DOTTED_I, '[iİ]'));
    this.pattern = new RegExp(words.join('|') || MATCHES_NOTHING, 'iu');
  }

  filter({ title, content, desc }: FilterData): boolean {
    return this.isIn(title) || this.isIn(content) || this.isIn(desc);
  }

  private isIn(text: string | null): boolean {
    return !!text && this.pattern.test(text);
  }
}
