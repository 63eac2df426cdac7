/*
 * Looks for keywords in an item's text fields. The keywords are lowercased once in the constructor
 * and each text when it is tested, so both sides compare in the same case.
 */
import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import { toLowerCase } from '../../../rules/text.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Matches if any keyword occurs in the title, content or description, ignoring case. */
export class KeywordLogicFilter implements LogicFilter {
  private readonly words: readonly string[];

  constructor(readonly expected: readonly string[]) {
    this.words = expected.map(toLowerCase);
  }

  filter({ title, content, desc }: FilterData): boolean {
    return this.containsKeyword(title) || this.containsKeyword(content) || this.containsKeyword(desc);
  }

  private containsKeyword(text: string | null): boolean {
    // Null or empty text fails here, even against an empty keyword.
    if (!text) return false;
    const lower = toLowerCase(text);
    return this.words.some((word) => lower.includes(word));
  }
}
